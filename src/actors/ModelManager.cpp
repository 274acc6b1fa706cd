/*
 * Puts characters together from templates: a body chosen by profession and armour, then weapons
 * and wing as copies hung on named bones. CreatePeople and PreviewArmor make a new body,
 * ChangeArmor swaps it on a living one, ChangeWeapon and AttachWing fill its bones. What was put
 * on is noted in a Data_Worn on the character; Wear compares that with a SuitPack and changes what
 * differs, and ChangeArmor dresses the new body from it. New characters get the components of
 * their profession first, then weapon and wing, and take up their pose last.
 */
#include "actors/ModelManager.h"

#include "actors/NamePlate.h"
#include "actors/Profession_Base.h"
#include "actors/ScreenLevel.h"
#include "actors/States.h"
#include "actors/Tags.h"
#include "actors/Wing.h"
#include "core/typeParser.h"
#include "data/Items.h"
#include "engine/Collider.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIControls.h"

using engine::Ref;
using engine::Vector3;

namespace {

struct Profession {
    int weapon;  // a suit
    const char* armor;
    const char* wingBone;
};
// The row is the occupation less one, so the order has to follow the numbers of Occupation.
constexpr Profession professions[] = {{1001, "player_m_01", "player_m_CB"},
                                      {1, "player_02_C_01", "player_02_CB"},
                                      {301, "player_03_C_01", "player_03_CB"}};

// Occupation 2 gives row 1; 0 or anything above 3 gives null, which callers have to expect.
const Profession* Of(Occupation occupation) {
    const int index = int(occupation) - 1;
    return index >= 0 && index < int(std::size(professions)) ? &professions[index] : nullptr;
}

Vector3 Parse(const std::string& text) {
    const auto parts = typeParser::Split(text, ',');
    if (parts.size() != 3) return {};
    return {typeParser::floatParse(parts[0]), typeParser::floatParse(parts[1]), typeParser::floatParse(parts[2])};
}

/// At the bone, as the mount table places it there.
Ref<engine::Node> Mount(const Ref<engine::Node>& original, engine::Node& bone, const DummyInfo* place) {
    const Ref<engine::Node> mounted = Instantiate(original, bone);
    // Without an entry in the mount table the copy sits right on the bone, unturned and with scale
    // one.
    mounted->localPosition = place ? Parse(place->position) : Vector3();
    mounted->localRotation = engine::Quaternion::Euler(place ? Parse(place->rotation) : Vector3());
    mounted->localScale = place ? Parse(place->scale) : Vector3{1, 1, 1};
    mounted->SetLayerOfAll(bone.layer);
    return mounted;
}

/// On a character: what it shows.
class Data_Worn : public engine::Component {
public:
    // Wear compares these names and not the ids of armours, so two armours with the same model
    // cause no rebuild.
    std::string body;  // a model
    int weapon = 0;    // a suit
    int wing = 0;      // an item
};

// Accepts a null bone, since ClearWing asks for the wing bones of all professions and a character
// needn't have each.
void ClearChildren(const Ref<engine::Node>& bone) {
    if (!bone) return;
    for (const Ref<engine::Node>& child : bone->Children()) engine::Destroy(child);
}

void AttachWeapon(engine::Node& character, int mountID, bool isMain) {
    using Place = Tag_Weapon::Place;
    const MountItem* const item = TemplateMountInfo::Instance().GetMountItemById(mountID);
    const Ref<engine::Node> original = item ? engine::LoadTemplate("Prefabs/Weapons/" + item->modelName) : nullptr;
    if (!original) return;
    // One mount can name several places, and each that the character has gets its own copy.
    for (const DummyInfo& place : item->dummyInfos) {
        const Ref<engine::Node> bone = character.Find(place.dummy);
        if (!bone) continue;
        const Ref<engine::Node> mounted = Mount(original, *bone, &place);
        if (!place.dummy.starts_with("DummyWeapon_")) continue;  // always seen
        const Ref<Tag_Weapon> weapon = mounted->Add<Tag_Weapon>();
        // A main weapon at the left becomes LeftMain, a second one LeftSub; at DummyWeapon_Back
        // the place stays as Tag_Weapon sets it. This comes before IsSub is asked, which decides
        // whether the copy starts hidden.
        if (place.dummy == "DummyWeapon_Left") weapon->place = isMain ? Place::LeftMain : Place::LeftSub;
        if (place.dummy == "DummyWeapon_Right") weapon->place = isMain ? Place::RightMain : Place::RightSub;
        weapon->node.SetActive(!weapon->IsSub());
    }
}

// StandInCity looks for both components, and ChangeArmor later reads the occupation back to find
// the wing's bone.
void AddProfession(engine::Node& character, Occupation occupation) {
    character.Add<Ani_Base>()->TakeOccupation(occupation);
    character.Add<Profession_Base>()->occupation = occupation;
}

/// One that hovers on its wing loses it when it has landed.
void ChangeWing(const Ref<engine::Node>& character, Occupation occupation, std::int64_t wing) {
    const Ref<State_Fly> fly = character->Get<State_Fly>();
    // Nothing is cleared yet, so Data_Worn keeps the old id. The next Wear with wing 0 still sees
    // a difference and comes here again.
    if (wing == 0 && fly && fly->IsFlying()) return fly->StopFly();
    // AttachWing adds to the bone without emptying it, so the old wing has to go first.
    ModelManager::ClearWing(character);
    ModelManager::AttachWing(character, occupation, int(wing));
}

void Dress(const Ref<engine::Node>& character, const SuitPack& suits) {
    ModelManager::ChangeWeapon(character, suits.weaponID);
    ChangeWing(character, suits.occupation, suits.wingId);
}

void StandInCity(engine::Node& character) {
    if (const Ref<Profession_Base> profession = character.Get<Profession_Base>()) profession->CityWeaponShow();
    const Ref<Ani_Base> clips = character.Get<Ani_Base>();
    if (clips) State_Fly::IsFlying(character) ? clips->FlyIdleAnimPlay() : clips->IdleAnimaPlay();
}

Occupation MyOccupation() { return Occupation(AGameClient::myAvatar().GetContentID()); }

std::int64_t WingOf(const AAvatarClient& avatar) {
    const auto wing = avatar.OnGetEquipedItem(EEquipType::wing);
    // Of others only the looks are known.
    return wing && wing->equipContent() ? wing->equipContent()->m_iContentID : avatar.suitComponentClient.curSuitID3();
}

}  // namespace

// The parameters hide the members of the same names, hence this->. A weapon of 0 or less becomes
// the profession's own: occupation 3 gets 301, an unknown occupation 0.
SuitPack::SuitPack(int occupation, int weaponID, int armorID, std::int64_t wingId)
    : occupation(Occupation(occupation)), weaponID(weaponID), armorID(std::max(armorID, 0)), wingId(wingId) {
    const Profession* const profession = Of(this->occupation);
    if (weaponID <= 0) this->weaponID = profession ? profession->weapon : 0;
}

SuitPack::SuitPack(const AAvatarClient& avatar)
    : SuitPack(avatar.GetContentID(), avatar.suitComponentClient.curSuitID1(), avatar.suitComponentClient.curSuitID2(),
               WingOf(avatar)) {}

namespace ModelManager {

Node CreatePeople(const SuitPack& suits) {
    const std::string model = GetArmorModelName(suits.occupation, suits.armorID);
    const Node original = engine::LoadTemplate("Prefabs/Player/" + model);
    if (!original) return {};
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    const Node people = Instantiate(original, scene ? Node(scene->node) : nullptr);
    people->Add<engine::CharacterController>();
    // Noted at once, so that a later Wear with the same armour doesn't build the body again.
    people->Add<Data_Worn>()->body = model;
    AddProfession(*people, suits.occupation);
    Dress(people, suits);
    StandInCity(*people);
    return people;
}

// An armour lists one mount for each profession: occupation 2 takes m_lModels[1], and that mount
// names the model. When the armour, the entry or the mount is missing, the profession's plain
// model serves instead.
std::string GetArmorModelName(Occupation occupation, int armorID) {
    const auto* const armor = APropDataLoader::Instance().Find<AEquipContent>(armorID);
    const int index = int(occupation) - 1;
    if (armor && index >= 0 && index < int(armor->m_lModels.size())) {
        const MountItem* const item = TemplateMountInfo::Instance().GetMountItemById(armor->m_lModels[index]);
        if (item) return item->modelName;
    }
    // Occupation 0 is shown as a gunner; other unknown ones get an empty name.
    const Profession* const profession = Of(int(occupation) == 0 ? Occupation::Gunner : occupation);
    return profession ? profession->armor : "";
}

Node PreviewArmor(const Node& parent, const std::string& model, Occupation occupation) {
    const Node original = parent ? engine::LoadTemplate("Prefabs/Player/" + model) : nullptr;
    // Tested before the old model is destroyed, so a name without a template leaves the parent as
    // it was.
    if (!original) return {};
    if (parent->ChildCount() > 0) engine::Destroy(parent->Child(0));
    const Node preview = Instantiate(original, parent);
    preview->localPosition = {};
    // Weapons and wing come later and take this layer from their bones in Mount.
    preview->SetLayerOfAll(parent->layer);
    engine::Destroy(preview->At("Point light"));
    preview->Add<Data_Worn>()->body = model;
    AddProfession(*preview, occupation);
    preview->Add<UISpinWithMouse>();
    preview->Add<engine::CapsuleCollider>();
    return preview;
}

Node InitModelWithSuit(const Node& parent, const SuitPack& suits) {
    const Node model = PreviewArmor(parent, GetArmorModelName(suits.occupation, suits.armorID), suits.occupation);
    if (!model) return {};
    Dress(model, suits);
    StandInCity(*model);
    return model;
}

Node InitMyModel(const Node& parent, const std::string& model) {
    const AAvatarClient& me = AGameClient::myAvatar();
    // A given name tries that armour on, while weapon and wing are still those the player wears.
    const Node mine = PreviewArmor(
        parent, model.empty() ? GetArmorModelName(MyOccupation(), me.suitComponentClient.curSuitID2()) : model,
        MyOccupation());
    if (!mine) return {};
    ResetMyWeapon(mine);
    ResetMyWing(mine);
    StandInCity(*mine);
    return mine;
}

// The armour goes first: ChangeArmor puts the noted weapon and wing on the new body, and the steps
// after it replace them where they differ.
void Wear(const Node& character, const SuitPack& suits) {
    const Ref<Data_Worn> worn = character->GetOrAdd<Data_Worn>();
    const std::string body = GetArmorModelName(suits.occupation, suits.armorID);
    // The new name is stored even if it has no template, so a failing load isn't repeated at each
    // call.
    if (std::exchange(worn->body, body) != body) {
        ASuitData armor;
        armor.modelName = body;
        ChangeArmor(character, armor);
    }
    if (std::exchange(worn->weapon, suits.weaponID) != suits.weaponID) {
        ChangeWeapon(character, suits.weaponID);
        if (const Ref<Profession_Base> profession = character->Get<Profession_Base>()) profession->CityWeaponShow();
    }
    // Compared without storing, unlike the two above: AttachWing and ClearWing write worn->wing
    // themselves, and a wing still needed for landing must stay noted.
    if (suits.wingId == worn->wing) return;
    ChangeWing(character, suits.occupation, suits.wingId);
    NamePlate::FixNameHeadPos(character, suits.wingId != 0);
}

// Takes just the AnimationObj out of the template. Unless character and template both have one,
// nothing changes.
void ChangeArmor(const Node& character, const ASuitData& armor) {
    const Node original = engine::LoadTemplate("Prefabs/Player/" + armor.modelName);
    const Node old = character ? character->At("AnimationObj") : nullptr;
    const Node fresh = original ? original->At("AnimationObj") : nullptr;
    if (!old || !fresh) return;
    // Everything else of the character stays: its place, its name and what it does.
    const Node body = Instantiate(fresh, character);
    // The next change looks for the body by this name, which a copy wouldn't bear by itself.
    body->name = old->name;
    body->localPosition = old->localPosition;
    body->localRotation = old->localRotation;
    body->localScale = old->localScale;
    body->SetLayerOfAll(character->layer);
    // Both bodies can have bones of the same names, and the calls below find bones by name, so the
    // old one goes before they search.
    engine::Destroy(old);
    const Ref<Data_Worn> worn = character->GetOrAdd<Data_Worn>();
    worn->body = armor.modelName;
    ChangeWeapon(character, worn->weapon);
    if (const Ref<Profession_Base> profession = character->Get<Profession_Base>()) {
        AttachWing(character, profession->occupation, worn->wing);
    }
    StandInCity(*character);
    if (character == StaticFuns::GetSelfObject()) StaticFuns::ShowScreenLevel();
}

// An id that belongs to no suit leaves the present weapon in place.
void ChangeWeapon(const Node& character, int suitID) {
    if (const ASuitData* const suit = ASuitDataLoader::Instance().FindSuitDataByContent(suitID)) {
        ChangeWeapon(character, *suit);
    }
}

void ChangeWeapon(const Node& character, const ASuitData& suit) {
    if (!character) return;
    // All three are emptied whatever the new suit uses, or a suit for one hand would leave the old
    // weapon in the other.
    for (const char* bone : {"DummyWeapon_Left", "DummyWeapon_Right", "DummyWeapon_Back"}) {
        ClearChildren(character->Find(bone));
    }
    character->GetOrAdd<Data_Worn>()->weapon = suit.contentID;
    AttachWeapon(*character, suit.mainWeaponId, true);
    AttachWeapon(*character, suit.subWeaponId, false);
}

void AttachWing(const Node& character, Occupation occupation, int wingID) {
    const MountItem* const item = TemplateMountInfo::Instance().GetMountItemById(wingID);
    const Profession* const profession = Of(occupation);
    // Each lookup gives null when an earlier one failed, so a loaded template implies that
    // character, item, profession and bone exist.
    const Node bone = character && item && profession ? character->Find(profession->wingBone) : nullptr;
    const Node original = bone ? engine::LoadTemplate("Prefabs/CB/" + item->modelName) : nullptr;
    if (!original) return;
    const auto place = std::ranges::find(item->dummyInfos, profession->wingBone, &DummyInfo::dummy);
    const Node wing = Mount(original, *bone, place == item->dummyInfos.end() ? nullptr : &*place);
    for (const Ref<engine::Renderer>& part : wing->GetAllBelow<engine::Renderer>()) part->node.tag = "Wing";
    // The control sits on the bone and outlasts the wing, so IsWingHide has to look at the bone's
    // child.
    bone->GetOrAdd<WingCtrl>();
    const Ref<Data_Wing> data = character->GetOrAdd<Data_Wing>();
    data->Id = character->GetOrAdd<Data_Worn>()->wing = wingID;
    data->WingAnim = wing->GetBelow<engine::ClipPlayer>();
    data->Level = item->modelName.find("high") != std::string::npos ? 2 : 1;
}

void ClearWing(const Node& character) {
    // The profession isn't known here, so the bones of all are emptied. Data_Wing stays with Id 0,
    // which HasWing takes as no wing.
    for (const Profession& profession : professions) ClearChildren(character->Find(profession.wingBone));
    if (const Ref<Data_Wing> wing = character->Get<Data_Wing>()) wing->Id = 0;
    character->GetOrAdd<Data_Worn>()->wing = 0;
}

void ResetMyWeapon(const Node& character) {
    const ASuitData* const suit = AGameClient::myAvatar().suitComponentClient.curSuit1();
    // A SuitPack made without a weapon works out the profession's own.
    ChangeWeapon(character, suit ? suit->contentID : SuitPack(int(MyOccupation())).weaponID);
}

void ResetMyWing(const Node& character) { ChangeWing(character, MyOccupation(), WingOf(AGameClient::myAvatar())); }

bool HasWing(const Node& character) {
    const Ref<Data_Wing> wing = character ? character->Get<Data_Wing>() : nullptr;
    const AContentBase* const item = wing && wing->Id > 0 ? FindItem(wing->Id) : nullptr;
    return item && item->m_ePropType == EPropType::Equip && item->m_iDetailType == int(EEquipType::wing);
}

bool IsWingHide(const Node& character) {
    const Ref<WingCtrl> wing = character->GetBelow<WingCtrl>();
    return !wing || wing->node.ChildCount() == 0 || !wing->node.Child(0)->IsActive();
}

void HideWing(const Node& character) {
    if (const Ref<WingCtrl> wing = character->GetBelow<WingCtrl>()) wing->HideWing(character);
}

void StartFly(const Node& character) {
    const Ref<State_Fly> fly = HasWing(character) ? character->Get<State_Fly>() : nullptr;
    if (fly && !fly->IsFlying()) fly->StartFly();
}

void StopFly(const Node& character) {
    if (const Ref<State_Fly> fly = character->GetBelow<State_Fly>()) fly->StopFly();
}

void DoWingOnLoad(const Node& character) {
    if (!HasWing(character)) return;
    // StartFly does nothing without State_Fly, so the wing is worn but can't lift anybody.
    engine::Destroy(character->Get<State_Fly>());
    NamePlate::FixNameHeadPos(character, true);
}

bool IsDefaultSuit(int suitID) {
    const Profession* const profession = Of(MyOccupation());
    return profession && profession->weapon == suitID;
}

}  // namespace ModelManager
