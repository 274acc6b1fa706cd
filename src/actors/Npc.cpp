/*
 * Makes the characters that the player can talk to or pass by, and lets them react. CreateNpc
 * chooses by the type in the table which component a model gets: Npc_Task opens a window or a talk
 * when clicked and shows the state of a mission beside its name, Npc_Send opens the choice of
 * levels. Both read their ids from the Data_Base that CreateNpc adds first. Npc_AutoPath is
 * independent of these and makes its node stroll about.
 */
#include "actors/Npc.h"

#include "actors/Action_Base.h"
#include "actors/Ani_Base.h"
#include "actors/Input_Ctr.h"
#include "actors/NamePlate.h"
#include "core/ApiRandom.h"
#include "core/Factory_UI.h"
#include "data/Maps.h"
#include "engine/Collider.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float reach = 5, wanders = 50;  // units

/// Whether somebody stands so near that nobody else has room there.
bool IsTaken(Vector3 place, const Node& by) {
    // Bodies with an Ani_Base count as somebody; walls and the one who asks don't.
    return std::ranges::any_of(engine::OverlapSphere(place, 1), [&](const Ref<engine::Collider>& body) {
        return &body->node != &by && body->node.Get<Ani_Base>();
    });
}

/// Tells how wide it is on the screen.
float ShowName(const Ref<Node>& npc) {
    const Ref<Data_Base> data = npc->Get<Data_Base>();
    const ANpcData* const known = data ? ANpcDataLoader::Instance().OnFindNpcByNpcID(int(data->instanceId)) : nullptr;
    const Ref<Node> plate = known ? NamePlate::CreateNameObj(npc, "NpcName") : nullptr;
    // The width 0 puts a mark in the middle when there is no name beside which it could stand.
    if (!plate) return 0;
    const Ref<UILabel> name = plate->At("Name")->Get<UILabel>();
    name->text = known->npcName;
    plate->At("NpcName_01")->Get<UILabel>()->text = known->sNpcTitle;
    return name->PrintedSize().x;
}

}  // namespace

void Npc_Task::FirstFrame() {
    // The name is measured first, as TaskStateUpdate needs its width to place the mark, which
    // stays hidden until then.
    nameWidth = ShowName(node);
    const Ref<Node> mark = NamePlate::CreateNameObj(node, "NpcTaskState");
    if (mark) SpritTaskState = mark->At("Mark")->Get<UISprite>();
    HideTaskState();
}

bool Npc_Task::IsNear(const Node& player) const { return Distance(player.Position(), node.Position()) < reach; }

void Npc_Task::OnClick() {
    const Ref<Node> player = StaticFuns::GetSelfObject();
    if (!player) return;
    // From farther than reach a click just sends the player here; no window opens yet.
    if (!IsNear(*player)) return player->Get<Input_Ctr_City>()->GoTo(*this);
    const Ref<Data_Base> data = node.Get<Data_Base>();
    const struct_npc* const row = TemplateNpc::Instance().GetNpc(data->Id);
    if (row && row->UIId != -1) {
        Factory_UI::CreateUI(row->UIId);
    } else if (const Ref<Node> talk = Factory_UI::CreateUI(E_UINPCTALKPARENT)) {
        // The talk window learns from these two ids whom it is about. It also serves when the
        // table has no row for the character.
        const Ref<Data_Base> about = talk->Add<Data_Base>();
        about->Id = data->Id;
        about->instanceId = data->instanceId;
    }
}

void Npc_Task::TriggerEnter(engine::Collider& other) {
    if (other.node.tag == "Player") other.node.LookAt(node.Position());
}

void Npc_Task::TaskStateUpdate(bool bAccetp, bool bEveryDay, bool bComplete) {
    struct Mark {
        const char* sprite;
        float width;
    };
    constexpr Mark marks[2][3] = {{{"Task03", 43}, {"Task05", 99}, {"Task04", 99}},
                                  {{"Task01", 43}, {"Task05", 99}, {"Task02", 99}}};
    if (!SpritTaskState) return;
    // bComplete counts only once the mission is accepted. A daily one that is accepted and
    // complete takes marks[1][2], which is Task02 with width 99.
    const Mark& mark = marks[bEveryDay][!bAccetp ? 0 : bComplete ? 2 : 1];
    SpritTaskState->node.SetActive(true);
    SpritTaskState->spriteName = mark.sprite;
    SpritTaskState->width = mark.width;
    // Beside the name, since above it there is often no room. The wide ones are drawn as high as they are wide.
    SpritTaskState->node.localPosition.x = -(nameWidth + SpritTaskState->height) / 2;
}

void Npc_Task::HideTaskState() {
    if (SpritTaskState) SpritTaskState->node.SetActive(false);
}

Ref<Node> Npc_Task::Mark() const {
    return SpritTaskState && SpritTaskState->node.IsActiveInScene() ? Ref<Node>(SpritTaskState->node) : nullptr;
}

int Npc_Send::npcid() const { return node.Get<Data_Base>()->Id; }
void Npc_Send::FirstFrame() { ShowName(node); }
void Npc_Send::OnClick() {
    if (npcid() >= 101 && npcid() <= 103) Factory_UI::CreateUI(E_UILEVEL_NORMAL);
}

void Npc_Send::TriggerEnter(engine::Collider& other) {
    const Ref<Action_Base> action = other.node.tag == "Player" ? other.node.Get<Action_Base>() : nullptr;
    // Touching the trigger isn't enough; the player must have just moved, too.
    if (action && action->HasJustMoved()) OnClick();
}

Ref<Node> Factory_Npc::CreateNpc(int contentID, int instanceID) {
    constexpr int hasMissions = 0, keepsGate = 2;
    const struct_npc* const row = TemplateNpc::Instance().GetNpc(contentID);
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    const Ref<Node> npc = row && scene ? engine::Attach("Prefabs/Npc/" + row->ModelName, scene->node) : nullptr;
    if (!npc) return {};
    if (row->NpcType == keepsGate) {
        // For a gate Id holds the instance, which npcid compares with 101 to 103; for missions it
        // holds the content. Other types get neither component.
        npc->Add<Data_Base>()->Id = instanceID;
        npc->Add<Npc_Send>();
    } else if (row->NpcType == hasMissions) {
        const Ref<Data_Base> data = npc->Add<Data_Base>();
        data->Id = contentID;
        data->instanceId = instanceID;
        npc->Add<Npc_Task>();
    }
    return npc;
}

engine::Routine Npc_AutoPath::AutoPath() {
    const Ref<engine::NavigationAgent> agent = node.GetOrAdd<engine::NavigationAgent>();
    agent->speed = 1.5f;
    agent->acceleration = 2;
    const Ref<Ani_Base> clips = node.GetOrAdd<Ani_Base>();
    const auto anywhere = [] { return ApiRandom::Instance().Range(-wanders, wanders); };
    while (true) {
        const Vector3 from = node.Position();
        std::vector<Vector3> way = engine::FindPath(from, from + Vector3{anywhere(), 0, anywhere()});
        if (way.size() < 2 || IsTaken(way.back(), node)) {
            // The wait also keeps a failed search from repeating endlessly within one frame.
            co_await engine::Seconds{0.1f};
            continue;
        }
        // Undoes the Stop with which the previous walk ended.
        agent->Resume();
        agent->SetDestination(way.back());
        // The height is left out: at (3, 1.2, 4) the goal (3.3, 0, 4) is 0.3 away and counts as
        // reached, though with the height it would be over 1.2.
        while (Distance({node.Position().x, way.back().y, node.Position().z}, way.back()) > 0.5f) {
            clips->WalkAnimaPlay();
            co_await engine::Seconds{0.1f};
        }
        agent->Stop();
        clips->IdleAnimaPlay();
        co_await engine::Seconds{2};
    }
}
