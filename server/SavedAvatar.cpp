// How an avatar is kept in the file, and how it comes back. It outlives its tables: what they don't know any more waits
// in the file until they do again. What is damaged is left out, and costs only itself.
#include <fmt/format.h>

#include "Avatar.h"
#include "Seals.h"
#include "core/InitValueDefs.h"
#include "data/Missions.h"
#include "data/Suits.h"
#include "rules/Astral.h"
#include "rules/Refinery.h"
#include "rules/Suits.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

using Bytes = std::vector<std::uint8_t>;

constexpr int highestLevel = 1000;  // far beyond what anybody has reached

/// The lists of a stored avatar, each followed by what was unknown of it so far.
class StoredLists {
public:
    StoredLists(const json& stored, json& unknown, bool& isDamaged)
        : unknownSoFar(stored.value("unknown", json::object())), unknown(unknown), isDamaged(isDamaged) {}

    /// `take` gives false for what has no row, or no room, and throws at what is damaged.
    template <class Entry, class Take>
    void Each(const json& parent, const char* name, Take&& take) {
        for (const json* const from : {&parent, &unknownSoFar}) {
            const auto list = from->find(name);
            if (list == from->end()) continue;
            isDamaged |= !list->is_array();
            for (const json& each : list->is_array() ? *list : json::array()) {
                Try([&] {
                    if (!take(each.get<Entry>())) unknown[name].push_back(each);
                });
            }
        }
    }

    template <class Step>
    void Try(Step&& step) {
        try {
            step();
        } catch (const std::exception&) {
            isDamaged = true;
        }
    }

private:
    const json unknownSoFar;
    json& unknown;
    bool& isDamaged;
};

void Expect(bool isWhole) {
    if (!isWhole) throw std::invalid_argument("damaged");
}

/// Where a cell of the bag can stand: in its own place, or in the first that is free; 0 without any.
int PlaceIn(const GCBagCellUpdateData& bag, int wanted) {
    const auto isFree = [&](int position) {
        return position >= 1 && position <= bag.iTotalCellNum &&
               std::ranges::find(bag.cells, position, &GCBagCellUpdateData::GCCell::iPosition) == bag.cells.end();
    };
    if (isFree(wanted)) return wanted;
    for (int position = 1; position <= bag.iTotalCellNum; ++position) {
        if (isFree(position)) return position;
    }
    return 0;
}

}  // namespace

DBByteStream Avatar::OnWrite() const {
    AGameObj params = *this;
    params.SetParamValue(SuitData, "");
    return params.OnWrite();
}

void Avatar::OnRead(DBByteStream& stream) {
    const std::string suits = GetStringParamValue(SuitData);
    AGameObj::OnRead(stream);
    if (GetStringParamValue(SuitData).empty()) SetParamValue(SuitData, suits);
}

json Avatar::ToJson() const {
    json lists = unknown.is_object() ? unknown : json::object();
    json cells = json::array(), skills = json::array(), missions = json::array(), equips = json::array();
    for (const ABagCell* const cell : inventoryComponentClient.AllCells()) cells.push_back(cell->ToDBString());
    for (const ASkill& skill : skillComponentClient.AllSkills()) skills.push_back(skill.ToDBString());
    for (const auto& mission : missionComponentClient.GetAcceptedMissions()) missions.push_back(mission->ToString());
    for (const auto& [item, equip] : propContainer.Items()) equips.push_back(equip->OnWrite().Data());
    return {{"id", AvatarID},
            {"params", OnWrite().Data()},
            {"suits", suitComponentClient.curSuits()},
            {"equipment", equips},
            {"cellCount", inventoryComponentClient.CurrentCellCount},
            {"cells", cells},
            {"skills", skills},
            {"astral", Astral::ToJson(astralComponentClient)},
            {"missions", missions},
            {"finishedMissions", finishedMissions},
            {"notes", notes},
            {"seals", Seals::Of(notes)},
            {"unknown", std::move(lists)}};
}

Avatar::Avatar(const json& stored) {
    StoredLists lists(stored, unknown, isDamaged);
    lists.Try([&] { AvatarID = stored.at("id"); });
    Bytes bytes;
    for (const json& each : stored.at("params")) {
        const bool isByte = each.is_number_integer() && each >= 0 && each <= 255;
        bytes.push_back(isByte ? each.get<std::uint8_t>() : 0);
        isDamaged |= !isByte;
    }
    DBByteStream params(bytes);
    OnRead(params);
    Expect(!AvatarName().empty() && GetContentID() >= 1 && GetContentID() <= 3);

    std::vector<int> suits;
    lists.Each<int>(stored, "suits", [&](int suitID) {
        if (!ASuitDataLoader::Instance().FindSuitDataByContent(suitID)) return false;
        suits.push_back(suitID);
        return true;
    });
    Suits::Restore(*this, suits);
    levelComponentClient.Init(GetStringParamValue(LevelDatas));

    lists.Each<Bytes>(stored, "equipment", [&](const Bytes& bytes) {
        DBByteStream values(bytes);
        const auto equip = std::make_shared<AEquip>(0);
        equip->OnRead(values);
        equip->UpdateByParamUpdates(
            {{ParamNameDefs::ContentID.index, equip->GetStringParamValue(ParamNameDefs::ContentID)}});
        if (!equip->equipContent()) return false;
        Refinery::CountStats(*equip);
        Expect(propContainer.AddItemBase(equip));
        return true;
    });
    GCBagCellUpdateData bag{InitValueDefs::BagInitCellNum};
    lists.Try([&] {
        const int count = stored.at("cellCount");
        Expect(count >= InitValueDefs::BagInitCellNum && count <= InitValueDefs::BagMaxCellNum);
        bag.iTotalCellNum = count;
    });
    lists.Each<std::string>(stored, "cells", [&](const std::string& text) {
        GCBagCellUpdateData::GCCell cell = ToRecord(ABagCell::FromDBString(text));
        if (!FindItem(cell.iContentID)) return false;
        const bool isEquipment = APropDataLoader::Instance().Find<AEquipContent>(cell.iContentID);
        Expect(cell.iCount > 0 &&
               (isEquipment ? bool(propContainer.FindEquipByID(cell.iItemID)) : cell.iItemID == cell.iContentID));
        cell.iPosition = PlaceIn(bag, cell.iPosition);
        if (cell.iPosition == 0) return false;
        bag.cells.push_back(cell);
        return true;
    });
    inventoryComponentClient.OnReceiveInventoryUpdate(bag);
    // What was worn and is unknown comes back into the bag.
    for (int place = 0; place < int(EEquipType::num); ++place) {
        const std::string slot = AEquip::GetSlotNameByEquipType(EEquipType(place));
        const std::int64_t item = GetInt64ParamValue(slot);
        if (item == 0 || propContainer.FindEquipByID(item)) continue;
        const int content = GetIntParamValue(slot + std::string(Slot_Suffix.text));
        unknown["cells"].push_back(ABagCell{item, content, 1}.ToDBString());
        Wear(EEquipType(place), nullptr);
    }

    GCSkillUpdateData skills;
    lists.Each<std::string>(stored, "skills", [&](const std::string& text) {
        ASkill skill;
        Expect(skill.InitFromDBString(text));
        if (skill.data) skills.skills.push_back(ToRecord(skill));
        return bool(skill.data);
    });
    skillComponentClient.OnReceiveSkillUpdate(skills);
    Astral::OpenPlaces(astralComponentClient, GetLevel());
    const json astral = stored.value("astral", json::object());
    lists.Try([&] { Astral::Read(astralComponentClient, astral); });
    lists.Each<std::string>(astral, "stones",
                            [&](const std::string& text) { return Astral::ReadStone(astralComponentClient, text); });

    lists.Each<std::string>(stored, "missions", [&](const std::string& text) {
        const std::shared_ptr<AMission> mission = AMission::FromDB(text);
        Expect(bool(mission));
        if (!mission->data()) return false;
        // It may ask for fewer monsters by now, and only exactly as many complete it.
        const int target = mission->data()->targetNum;
        if (target > 0 && mission->GetIntParamValue(Args0) > target) mission->SetParamValue(Args0, target);
        missionComponentClient.Accept(mission);
        return true;
    });
    lists.Each<int>(stored, "finishedMissions", [&](int mission) {
        finishedMissions.insert(mission);
        return true;
    });
    notes = stored.value("notes", json());
    isDamaged |= !Seals::Check(notes, stored.value("seals", json::object()));
    SetLevel(std::clamp(GetLevel(), 1, highestLevel));  // as strong as today's rules have it
}
