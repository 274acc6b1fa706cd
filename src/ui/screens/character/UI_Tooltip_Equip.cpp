#include "ui/screens/character/UI_Tooltip_Equip.h"

#include "core/ApiDateTime.h"
#include "data/ItemRules.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "model/FightPower.h"
#include "protocol/bag.h"
#include "toolkit/UIWidget.h"
#include "ui/screens/company/UI_Chat.h"

using StaticFuns::GetQualityColor;

namespace {

constexpr int gemSlots = 10;
constexpr int worn = 0, inBag = 1;

std::string Line(const std::string& name, std::int64_t value) { return fmt::format("{}  {}", GetText(name), value); }

/// Each stat on a line of its own, with what sculpture adds to it.
std::string StatsOf(const AEquip& equip) {
    const std::int64_t percent = equip.GetIntParamValue(ParamNameDefs::SculptureAddPercent);
    std::string lines;
    for (const ParamName& name : ParamNameDefs::sBattleParamName) {
        const int value = equip.GetIntParamValue(name);
        if (value == 0) continue;
        if (!lines.empty()) lines += '\n';
        lines += Line(std::string(name.text), value);
        if (percent >= 1) lines += fmt::format("(+{})", value * percent / 100);
    }
    return lines;
}

std::string StatsOf(const AEquipContent& content) {
    std::string lines;
    for (const char* name : {"phyatt", "phydef", "skiatt", "skidef", "hp", "crit", "crires", "trudam", "reddam"}) {
        if (content.GetParam(name) > 0) lines += Line(name, content.GetParam(name)) + "\n";
    }
    return lines;
}

/// The one that he wears may be ahead only because it was strengthened.
std::string ComparedWithWorn(const AEquip& equip) {
    const auto other = Me().OnGetEquipedItem(equip.equipContent()->m_eEquipType);
    const int level = other ? other->GetStrengthenLevel() : 0;
    if (level <= equip.GetStrengthenLevel() || !equip.equipContent()->IsFor(Me().GetContentID())) return "";
    return "\n" + TemplateLocalText::Format("tip_strengthened", level, std::lround(GetFightPower(equip, level)),
                                            std::lround(GetFightPower(*other)));
}

/// How long it will last; nothing for what lasts for ever.
std::string LifeOf(const AEquip& equip, int minutes) {
    if (minutes <= 0) return "";
    if (equip.IsOutOfTime()) return "\n" + GetText("EquipOutOfTime");
    const std::int64_t end = std::int64_t(minutes) * 60 + equip.GetInt64ParamValue(ParamNameDefs::EquipCreateTime);
    const std::int64_t left = std::max<std::int64_t>(end - std::int64_t(ApiDateTime::SecondsFromBegin()), 60);
    return "\n" +
           TemplateLocalText::Format("equipLastMinute", Utils_MoneyFormate::GetFormatedTimeValue(int(left), false));
}

}  // namespace

void UI_Tooltip_Equip::FirstFrame() {
    OnClick("Buttons_quip", &UI_Tooltip_Equip::OnBtnClick);
    OnClick("Buttons_show", &UI_Tooltip_Equip::OnShowEquip);
    const engine::Ref<Data_Item> item = node.Get<Data_Item>();
    if (!item) return;
    const auto equip = AEquipmentManagerClient::Instance().GetEquipByID(item->ItemId());
    const auto* const content = APropDataLoader::Instance().Find<AEquipContent>(item->ContentId());
    // The id of a kind of equipment may also be that of some piece, which isn't meant then.
    if (equip && equip->equipContent() && (!content || equip->equipContent()->m_iContentID == content->m_iContentID)) {
        Init(*equip, item->Id);
    } else if (content) {
        InitWithContent(*content);
    }
    Fit();
}

void UI_Tooltip_Equip::Init(const AEquip& equip, int source) {
    const AEquipContent& content = *equip.equipContent();
    const EPropQuality quality = equip.GetQuality();
    const engine::Color color = GetQualityColor(quality, !StaticFuns::IsShenqi(content));
    ShowHead(content, quality, StaticFuns::GetFrame(content, quality), equip.GetStrengthenLevel(), color, color);
    Write("Tips01_jichu", StatsOf(equip) + (source == inBag ? ComparedWithWorn(equip) : ""));
    ShowGems(equip);

    const int level = equip.GetIntParamValue(ParamNameDefs::SculptureCurrentLevel);
    Show("Tips03_diaoke", level != 0 || equip.GetIntParamValue(ParamNameDefs::SculptureCurrentExp) != 0);
    Write("jichu_add", Text("diaoke") + TemplateLocalText::Format("jibie", level) + "\n" +
                           Line("diaokejiacheng", equip.GetIntParamValue(ParamNameDefs::SculptureAddPercent)) + "%");

    SetText("Buttons_quip", Text(source == inBag ? "zhuangbei" : "xiexia"));
    if (!equip.bMine || (source != inBag && source != worn)) ShowBtn(false);
    Write("Tips04_miaoshu", fmt::format("{}\n\n{}    {} {}{}", content.m_sDes, Text("shoujia"), content.m_iSellPrice,
                                        Text("jinqian"), LifeOf(equip, content.m_iValidTime)));
}

/// One that nobody has yet, such as a reward or goods of a shop.
void UI_Tooltip_Equip::InitWithContent(const AEquipContent& content) {
    const EPropQuality quality = content.m_ePropQuality;
    const engine::Color color = GetQualityColor(quality, !StaticFuns::IsShenqi(content));
    ShowHead(content, quality, StaticFuns::GetFrame(content), 0, color, color);
    Write("Tips01_jichu", StatsOf(content));
    Hide("Tips02_baoshi");
    Hide("Tips03_diaoke");
    ShowBtn(false);
    Write("Tips04_miaoshu", content.m_sDes);
}

void UI_Tooltip_Equip::ShowHead(const AEquipContent& content, EPropQuality quality, int frame, int strengthenLevel,
                                engine::Color name, engine::Color top) {
    SetSprite("Icon03", content.m_sIconName);
    SetSprite("Icon01", StaticFuns::QualityFrame(frame));
    Write("Equip_Name", content.m_sName, name);
    Write("EquipTopDes",
          fmt::format("{}  {}    {}\n{}\n{}  {}\n", Text("pinzhidengji"), QualityOf(content, quality),
                      LevelMark(content.m_iLevel), Line("qianghua", strengthenLevel), Text("contentneed"),
                      Text("content" + std::to_string(content.m_iAvatarContentID))),
          top);
}

void UI_Tooltip_Equip::ShowGems(const AEquip& equip) {
    std::vector<const ADiamondContent*> gems;
    for (int slot = 0; slot < gemSlots; ++slot) {
        const int id = equip.GetIntParamValue(fmt::format("DiamondSlot{}", slot));
        if (const auto* const gem = APropDataLoader::Instance().Find<ADiamondContent>(id)) gems.push_back(gem);
    }
    Show("Tips02_baoshi", !gems.empty());
    FillList("0Tips_Base", gems, [this](const Cell& row, const ADiamondContent* gem) {
        row.SetSprite("Icon03", gem->m_sIconName);
        row.SetText("Tips_01", fmt::format("{} {}", Text(gem->m_sParamName), gem->m_iParamNum));
        row.SetText("Label_skilllevel", LevelMark(gem->m_iLevel));
    });
}

void UI_Tooltip_Equip::OnBtnClick() {
    const engine::Ref<Data_Item> item = node.Get<Data_Item>();
    const bool isSent =
        item->Id == inBag ? AClientApis::EquipRequest(item->ItemId()) : AClientApis::UnequipRequest(item->ItemId());
    if (isSent) OnCloseUI();
}

/// To everybody, in the chat.
void UI_Tooltip_Equip::OnShowEquip() {
    const auto equip = AEquipmentManagerClient::Instance().GetEquipByID(node.Get<Data_Item>()->ItemId());
    if (!equip || !equip->equipContent()) return;
    UI_Chat::SendEquipInfo(*equip);
    OnCloseUI();
}
