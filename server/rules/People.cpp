#include "rules/People.h"

#include <fmt/format.h>

#include "Accounts.h"
#include "Rules.h"
#include "data/Texts.h"
#include "protocol/people.h"
#include "rules/City.h"
#include "rules/Companions.h"
#include "rules/Names.h"
#include "rules/Refinery.h"

using namespace ParamNameDefs;

namespace {

struct Stranger {
    std::int64_t id;
    int level, profession;
};
constexpr Stranger strangers[] = {{15, 41, 1}, {16, 38, 1}, {17, 34, 3}, {20, 25, 2}, {21, 22, 1}, {22, 20, 3},
                                  {23, 19, 2}, {24, 17, 1}, {25, 16, 3}, {26, 15, 2}, {27, 14, 1}, {28, 13, 3},
                                  {29, 11, 2}, {30, 10, 1}, {31, 9, 2},  {32, 8, 3},  {33, 6, 1},  {34, 5, 2}};

constexpr EEquipType places[] = {EEquipType::weapon, EEquipType::necklace, EEquipType::armor, EEquipType::wristbands,
                                 EEquipType::belt,   EEquipType::boots,    EEquipType::wing,  EEquipType::fashion};

/// The finer the further he has come.
int GearOf(int level, int profession, EEquipType place) {
    const int tier = std::min(level / 10, 3) + 1;
    if (place == EEquipType::fashion) return 470000 + std::min(tier, 3);
    if (place == EEquipType::wing) return tier > 1 ? 450000 + 100 * profession + tier - 1 : 0;
    return 400000 + 10000 * profession + 1000 * int(place) + 10 * tier + tier;
}

const std::vector<People::Person>& Strangers() {
    static const std::vector<People::Person> all = [] {
        std::vector<People::Person> made;
        for (const auto& [id, level, profession] : strangers) {
            made.push_back(People::Make(id, People::NameOf(id), level, profession));
        }
        return made;
    }();
    return all;
}

GCCheckAvatarParamResult CheckAvatarParam(Player& player, const CGCheckAvatarParamRequest& request) {
    const People::Person other = People::Find(request.avatarID);
    if (other) player.Push(People::ToRecord(*other));
    return {bool(other)};
}

GCCheckEquipResult CheckEquip(Player&, const CGCheckEquipRequest& request) {
    using enum GCCheckEquipResult::EResult;
    const People::Person owner = People::Find(request.avatarID);
    const std::shared_ptr<AEquip> equip = owner ? owner->propContainer.FindEquipByID(request.equipID) : nullptr;
    if (!equip) return {Failed};
    return {Success, request.equipID, equip->GetParamUpdates()};
}

const Rules peopleRules{CheckAvatarParam, CheckEquip};

}  // namespace

std::string People::NameOf(std::int64_t id) { return TemplateLocalText::GetText(fmt::format("npc_{}", id)); }

People::Person People::Make(std::int64_t id, const std::string& name, int level, int profession) {
    constexpr int firstWeapons[] = {1001, 1, 301};
    const auto avatar = std::make_shared<Avatar>(id, name, profession);
    avatar->SetLevel(level);
    avatar->skillComponentClient.OnReceiveSkillUpdate(avatar->NewSkills());
    for (const EEquipType place : places) {
        const int gear = GearOf(level, profession, place);
        if (gear == 0) continue;
        AEquip& piece = avatar->AddEquipment(gear);
        if (place <= EEquipType::boots) piece.SetParamValue(StrengthenLevel, level);
        Refinery::CountStats(piece);
        avatar->Wear(place, &piece);
    }
    avatar->SetParamValue(CurSuit1, firstWeapons[profession - 1] + std::min(level / 10, 4));
    avatar->SetParamValue(TowerMaxCount, std::min(level / 4, 10));
    avatar->SetParamValue(ArenaContinueWinNum, level * 7 % 12);
    avatar->CountStats();
    return avatar;
}

std::vector<People::Person> People::All() {
    std::vector<Person> all = Accounts::All();
    for (const auto& others : {Companions::All(), Strangers()}) all.insert(all.end(), others.begin(), others.end());
    return all;
}

People::Person People::Find(std::int64_t avatarID) {
    const std::vector<Person> all = All();
    const auto found = std::ranges::find(all, avatarID, [](const Person& person) { return person->AvatarID; });
    return found == all.end() ? nullptr : *found;
}

People::Person People::Find(const std::string& name) {
    const std::vector<Person> all = All();
    const auto nameOf = [](const Person& person) { return person->AvatarName(); };
    auto found = std::ranges::find(all, name, nameOf);
    if (found == all.end()) {  // or as somebody writes it who doesn't look closely
        const auto lookOf = [&](const Person& person) { return Names::LookOf(nameOf(person)); };
        found = std::ranges::find(all, Names::LookOf(name), lookOf);
    }
    return found == all.end() ? nullptr : *found;
}

std::vector<People::Person> People::Nearest(const Avatar& avatar, std::size_t count) {
    std::vector<Person> all = Companions::All();
    all.insert(all.end(), Strangers().begin(), Strangers().end());
    std::ranges::sort(all, {}, [&](const Person& each) {
        return std::abs(std::int64_t(each->GetFightPower()) - avatar.GetFightPower());
    });
    all.resize(std::min(all.size(), count));
    return all;
}

bool People::IsHere(std::int64_t avatarID) { return Player::Find(avatarID) || City::Has(avatarID); }

GCCheckAvatarParamNotify People::ToRecord(const Avatar& avatar) {
    const ASuitComponent& suits = avatar.suitComponentClient;
    GCCheckAvatarParamNotify record{.avatarName = avatar.AvatarName(),
                                    .avatarLv = avatar.GetLevel(),
                                    .avatarContentID = avatar.GetContentID(),
                                    .lSuitIDs = {suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3()},
                                    .battlePower = avatar.GetFightPower(),
                                    .phyatt = avatar.GetIntParamValue(PhyAtt),
                                    .phydef = avatar.GetIntParamValue(PhyDef),
                                    .skiatt = avatar.GetIntParamValue(SkillAtt),
                                    .skidef = avatar.GetIntParamValue(SkillDef),
                                    .hp = avatar.GetHp(),
                                    .avatarID = avatar.AvatarID,
                                    .trudam = avatar.GetIntParamValue(TruDam),
                                    .crit = avatar.GetIntParamValue(Crit),
                                    .crires = avatar.GetIntParamValue(CriRes),
                                    .reddam = avatar.GetIntParamValue(RedDam),
                                    .critdam = avatar.GetIntParamValue(CritDamage),
                                    .curhp = avatar.GetHp()};
    for (const EEquipType place : places) {
        const std::shared_ptr<AEquip> equip = avatar.OnGetEquipedItem(place);
        record.lEquips.push_back(equip ? equip->m_iItemID() : 0);
        record.lEquipContents.push_back(equip ? equip->equipContent()->m_iContentID : 0);
    }
    record.skillUpdateData.emplace();
    for (const ASkill& skill : avatar.skillComponentClient.AllSkills()) {
        record.skillUpdateData->skills.push_back(::ToRecord(skill));
    }
    return record;
}
