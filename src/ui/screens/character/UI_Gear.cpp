#include "ui/screens/character/UI_Gear.h"

#include "actors/ModelManager.h"
#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "data/Honours.h"
#include "data/ItemRules.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "model/MyAvatar.h"
#include "results/Tips.h"
#include "toolkit/UIControls.h"
#include "ui/screens/shops/UI_RandomShop.h"

using engine::Node;
using engine::Ref;

namespace {

using enum EEquipType;
constexpr EEquipType wornPlaces[] = {weapon, necklace, armor, wristbands, belt, boots, wing, fashion};
constexpr EEquipType holyPlaces[] = {wing, God1, God2, God3, God4, God5};

struct Number {
    const char* label;
    int (AAvatarClient::*value)() const;
};
constexpr Number numbers[] = {{"Label_level", &AAvatarClient::GetLevel},
                              {"Label_Vip", &AAvatarClient::GetVipLevel},
                              {"Label_PTGJ", &AAvatarClient::GetPhyAtt},
                              {"Label_PTFY", &AAvatarClient::GetPhyDef},
                              {"Label_JNGJ", &AAvatarClient::GetSkillAtt},
                              {"Label_JNFY", &AAvatarClient::GetSkillDef},
                              {"Label_SMZ", &AAvatarClient::GetHp},
                              {"Label_BJ", &AAvatarClient::GetCrit},
                              {"Label_BJSH", &AAvatarClient::GetCritDamage},
                              {"Label_BJDK", &AAvatarClient::GetCriRes},
                              {"Label_PJSH", &AAvatarClient::GetTruDam},
                              {"Label_JMSH", &AAvatarClient::GetRedDam},
                              {"Label_prestige", &AAvatarClient::GetPrestige},
                              {"Label_FightPoint", &AAvatarClient::GetFightPower},
                              {"Label_Jinengdian", &AAvatarClient::GetSkillPoint}};

std::int64_t ContentOf(const std::shared_ptr<AEquip>& equip) {
    return equip && equip->equipContent() ? equip->equipContent()->m_iContentID : 0;
}

const ATitleData* WornTitle() {
    return ATitleDataLoader::Instance().GetDataByID(Me().GetIntParamValue(ParamNameDefs::CurTitleID));
}

}  // namespace

void UI_Gear::FirstFrame() {
    OnClick("01Table_tianshu", &UI_Gear::ShowHoly, true);
    for (const char* const name : {"01Table_juese", "Button_CloseShenqi"}) OnClick(name, &UI_Gear::ShowHoly, false);
    for (const char* const name : {"01Table_bshenqi", "01Table_qianghua"}) OnClick(name, &UI_Gear::OnShenqiStren);
    OnClick("Button_CloseShuxing", &UI_Gear::OnCloseUI);
    OnClick("Button_02Chenghao", &UI_Gear::OnShowChenghao);
    OnClick("Label_base01", &UI_Gear::OnShowTitles);
    Listen(EventDefs::ParamUpdateEvent, &UI_Gear::Refresh);
    Listen(EventDefs::EquipParamUpdateEvent, &UI_Gear::Refresh);
    Listen(EventDefs::ChangeTitleEvent, &UI_Gear::ShowTitle);

    SetText("Label_name", Me().AvatarName());
    SetText("Label_job", GetText(fmt::format("content{}", Me().GetContentID())));
    SetText("Label_ID", fmt::format("ID {}", Me().DisplayAvatarID()));
    ModelManager::InitMyModel(Find("Avatar"));
    shownWing = ContentOf(Me().OnGetEquipedItem(wing));
    shownFashion = ContentOf(Me().OnGetEquipedItem(fashion));
    Refresh();
}

void UI_Gear::Refresh() {
    for (const auto& [label, value] : numbers) SetText(label, std::to_string((Me().*value)()));
    SetText("Label_pvphv", std::to_string(Me().PVPComponentClient.GetHonorValue()));
    SetText("Label_exp", fmt::format("{}/{}", Me().GetCurExp(), Me().GetNeededExp()));
    SetText("Label_Tili", fmt::format("{}/{}", StaticFuns::GetColoredCurEnergy(), Me().GetFullEnergy()));
    const std::vector<Ref<Node>> cells = Find("Grid_zhuangbei")->Children();
    for (std::size_t i = 0; i < std::min(cells.size(), std::size(wornPlaces)); ++i) ShowWorn(*cells[i], wornPlaces[i]);
    ShowHolyGear();
    Dress();
}

// ---- what he wears

void UI_Gear::ShowPiece(const Cell& cell, std::int64_t itemID, const AContentBase& item, int count) {
    ItemLook look{count > 0 ? std::to_string(count) : "", LevelOf(item)};
    const auto equip = AEquipmentManagerClient::Instance().GetEquipByID(itemID);
    if (equip && equip->equipContent()) look.frame = StaticFuns::GetFrame(*equip->equipContent(), equip->GetQuality());
    DrawItem(cell, item, look);
}

void UI_Gear::ShowWorn(const Cell& cell, EEquipType place, bool isOpen) {
    const auto equip = Me().OnGetEquipedItem(place);
    if (isOpen && ContentOf(equip) != 0) {
        ShowPiece(cell, equip->m_iItemID(), *equip->equipContent());
    } else {
        ShowNoItem(cell);
    }
    if (isOpen) OnClick(cell, &UI_Gear::OnWorn, place);
}

void UI_Gear::OnWorn(EEquipType place) {
    const auto equip = Me().OnGetEquipedItem(place);
    if (ContentOf(equip) != 0) {
        OpenTip(equip->m_iItemID(), *equip->equipContent(), 0);
    } else if (const auto held = StaticFuns::BetterGearFor(place)) {
        OpenTip(held->m_iItemID(), *held->equipContent(), 1);  // from where he can put it on
    } else if (place == wing) {
        UI_RandomShop::Open(EShopType::Wing);
    }
}

Ref<Data_Item> UI_Gear::OpenTip(std::int64_t itemID, const AContentBase& item, int source) {
    const bool isEquipment = item.m_ePropType == EPropType::Equip;
    const Ref<Data_Item> data = OpenItemTip(isEquipment ? E_UIEQUIPTIP : E_UIITEMTIP, item.m_iContentID, itemID);
    data->Id = source;
    return data;
}

/// The figure follows what he wears.
void UI_Gear::Dress() {
    const std::int64_t newWing = ContentOf(Me().OnGetEquipedItem(wing));
    const std::int64_t newFashion = ContentOf(Me().OnGetEquipedItem(fashion));
    const Ref<Node> place = Find("Avatar");
    if (newFashion != std::exchange(shownFashion, newFashion)) {
        const int profession = Me().GetContentID();
        const auto* const clothes = APropDataLoader::Instance().Find<AEquipContent>(newFashion);
        if (clothes && int(clothes->m_lModels.size()) < profession) {
            CommonTip("nofashionid");
        } else {
            ModelManager::InitMyModel(place, ModelManager::GetArmorModelName(Occupation(profession), int(newFashion)));
        }
    }
    if (newWing != std::exchange(shownWing, newWing) && place->ChildCount() > 0) {
        ModelManager::ResetMyWing(place->Child(0));
    }
}

// ---- holy equipment

void UI_Gear::ShowHoly(bool isShown) {
    Show("Child_Player", !isShown);
    Show("Child_Shenqi", isShown);
    Find<UIToggle>("01Table_juese")->SetValue(!isShown);
}

void UI_Gear::ShowHolyGear() {
    std::vector<std::pair<std::string, int>> stats;
    const std::vector<Ref<Node>> cells = Find("Grid_shenqi")->Children();
    for (std::size_t i = 0; i < std::min(cells.size(), std::size(holyPlaces)); ++i) {
        const Cell cell(*cells[i]);
        const EEquipType place = holyPlaces[i];
        const int level = StaticFuns::GetSlotLevel(place);
        const bool isOpen = Me().GetLevel() >= level;
        if (place != wing) {
            cell.Show("chi", !isOpen);
            cell.SetText("open_lv", isOpen ? "" : TemplateLocalText::Format("njikaifang", level));
        }
        ShowWorn(cell, place, isOpen);
        const auto equip = isOpen && place != wing ? Me().OnGetEquipedItem(place) : nullptr;
        if (!equip) continue;
        for (const ParamName& stat : ParamNameDefs::sBattleParamName) {
            stats.emplace_back(stat.text, equip->GetIntParamValue(stat));
        }
    }
    SetText("Label_power", std::to_string(StaticFuns::CalcPower(stats)));
}

void UI_Gear::OnShenqiStren() {
    constexpr int mission = 31;  // opens it
    const bool isOpen = Me().HasReached(mission);
    const AMissionData* const opener = AMissionDataLoader::Instance().OnFindMissionDataByContentID(mission);
    if (!isOpen && opener) return CommonTip("mission_first", {opener->missionName});
    if (!isOpen) return CommonTip("tobeopen");
    Factory_UI::CreateUI(E_UIHallow);
}

// ---- titles

void UI_Gear::OnShowChenghao() { WornTitle() ? ShowTitle() : CommonTip("role_title_none"); }

void UI_Gear::ShowTitle() { SetText("Label_curTitle", WornTitle() ? WornTitle()->sName : ""); }

void UI_Gear::OnShowTitles() { Factory_UI::CreateUI(E_UIChenghao); }
