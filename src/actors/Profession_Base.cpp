/*
 * Shows one of three sets of weapons at a time, and an arrow that is attached on first need and
 * afterwards only switched on and off.
 */
#include "actors/Profession_Base.h"

#include "actors/Tags.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;

void Profession_Base::ShowWeapons(On where) {
    if (occupation == Occupation::Wizard) return;
    for (const Ref<Tag_Weapon>& weapon : node.GetAllBelow<Tag_Weapon>(true)) {
        // The back is asked first, so a second weapon worn there counts as Back, not as HandsSub.
        const On place = weapon->place == Tag_Weapon::Place::Back ? On::Back
                         : weapon->IsSub()                        ? On::HandsSub
                                                                  : On::Hands;
        weapon->node.SetActive(place == where);
    }
}

void Profession_Base::ShowDirection(engine::Vector3 to) {
    if (!Arrows) Arrows = engine::Attach("Prefabs/Effect/monter_jineng/jiantou", node);
    if (!Arrows) return;
    Arrows->SetActive(true);
    Arrows->GetOrAdd<::ShowDirection>()->aim = to;
}

void Profession_Base::HideDirection() {
    if (Arrows) Arrows->SetActive(false);
}

void ShowDirection::PerFrame() {
    // Without a player the point keeps the height it last had.
    if (const Ref<Node> player = StaticFuns::GetSelfObject()) aim.y = player->Position().y;
    node.LookAt(aim);
}
