#include "ui/screens/character/UI_ItemTip.h"

#include "actors/ModelManager.h"
#include "core/Factory_UI.h"
#include "data/ItemRules.h"
#include "data/Recipes.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "protocol/bag.h"
#include "toolkit/UIControls.h"
#include "ui/hud/TaskPath.h"

using engine::Node;
using engine::Ref;

namespace {

/// With a line of so many hyphens right below it.
std::string Underlined(std::string text, int hyphens = 19) {
    text.erase(text.find_last_not_of('\n') + 1);
    return text + fmt::format("\n[54627e]{:-<{}}[-]\n", "", hyphens);
}

bool IsWing(const AContentBase& item) {
    const auto* const equip = dynamic_cast<const AEquipContent*>(&item);
    return equip && equip->m_eEquipType == EEquipType::wing;
}

}  // namespace

void UI_ItemTip::FirstFrame() {
    OnClick("Buttons_quip", &UI_ItemTip::OnBtnClick);
    const Ref<Data_Item> data = node.Get<Data_Item>();
    const AContentBase* const item = data ? FindItem(data->ContentId()) : nullptr;
    if (!item) return;

    SetSprite("Icon03", item->m_sIconName);
    SetSprite("Icon01", StaticFuns::QualityFrame(StaticFuns::GetFrame(*item)));
    Write("Equip_Name", item->m_sName);
    std::string top = fmt::format("{}    {}\n{}    {}", Text("pinzhidengji"), QualityOf(*item, item->m_ePropQuality),
                                  Text("zuidadiefang"), item->m_iMaxStack);
    if (item->m_ePropType == EPropType::Equip) {
        top += fmt::format("\n{}    {}\n", Text("contentneed"),
                           Text("content" + std::to_string(item->m_iAvatarContentID)));
    }
    Write("TopDes", item->m_ePropType == EPropType::ParamProp ? "" : top);

    std::string text = MainText(*item);
    if (data->NumInBag >= 0) {
        text = Underlined(text, 25) + fmt::format("[{}]{}[-]", data->NumInBag == 0 ? "cccccc" : "00cc00",
                                                  TemplateLocalText::Format("numInBag", data->NumInBag));
    }
    Write("ItemDes", text);
    Write("ItemDesTitle", "");
    ShowButton(*item, *data);
    Fit();
}

std::string UI_ItemTip::MainText(const AContentBase& item) {
    const std::string text =
        TemplateLocalText::WithLines(item.m_sDes, "#n") + ConditionOf(int(item.m_iContentID)) + "\n";
    const std::string price =
        fmt::format("[FFFF00]{}{} {}[-]", Text("chushoujiage"), item.m_iSellPrice, Text("jinqian"));
    if (const auto* const equip = dynamic_cast<const AEquipContent*>(&item)) {
        std::string stats;
        for (const char* name : {"phyatt", "phydef", "skiatt", "skidef", "hp"}) {
            if (const int value = equip->GetParam(name)) stats += fmt::format("{} + {}\n", Text(name), value);
        }
        return Underlined(text) + stats;
    }
    if (item.m_ePropType != EPropType::CommonProp) return text;
    if (item.m_iDetailType == int(EPropDetailType::Common)) return Underlined(text) + Recipe(item) + price;
    return StaticFuns::IsReelPaper(item) ? text + price : text;
}

/// What it is made of, and how much of that the player has.
std::string UI_ItemTip::Recipe(const AContentBase& item) {
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetDataByTargetItem(int(item.m_iContentID));
    if (!recipe) return "";
    compositeID = recipe->contentID;
    std::string text = Text("xuyaocailiao") + "\n";
    for (const auto& [id, needed] : recipe->neededItems) {
        const AContentBase* const material = FindItem(id);
        if (!material) continue;
        const int held = Held(id);
        const std::string row = fmt::format("{}  {}/{}", material->m_sName, held, needed);
        text += held < needed ? row + "\n" : "[00FF00]" + row + "[-]\n";
    }
    return Underlined(text);
}

void UI_ItemTip::ShowButton(const AContentBase& item, const Data_Item& data) {
    struct Caption {
        BTNTEXT button;
        const char* key;
    };
    constexpr Caption captions[] = {{BTNTEXT::USE, "shiyong"},
                                    {BTNTEXT::HECHENG, "hecheng"},
                                    {BTNTEXT::GOTO, "goto"},
                                    {BTNTEXT::PREVIEW, "previewBtnLabel"}};
    bool isShown = false;
    if (item.m_ePropType == EPropType::Consume) {
        mBtnText = BTNTEXT::USE;
        isShown = data.NumInBag >= 1 && data.PosIndex > 0;
    } else if (item.m_ePropType == EPropType::CommonProp) {
        mBtnText = data.BtnText;
        isShown = mBtnText != BTNTEXT::None;
    } else if (IsWing(item)) {
        mBtnText = BTNTEXT::PREVIEW;
        isShown = true;
    }
    Show("Buttons_quip", isShown);
    const auto caption = std::ranges::find(captions, mBtnText, &Caption::button);
    if (caption != std::end(captions)) SetText("Buttons_quip", Text(caption->key));
}

void UI_ItemTip::OnBtnClick() {
    const Ref<Data_Item> data = node.Get<Data_Item>();
    const AContentBase* const item = FindItem(data->ContentId());
    switch (mBtnText) {
        case BTNTEXT::None: return;
        case BTNTEXT::USE:
            if (!Use(*data)) return;
            break;
        case BTNTEXT::HECHENG: {
            const bool isGem = item && StaticFuns::IsDiamondPaper(*item);
            const Ref<Node> screen = Factory_UI::CreateUI(isGem ? E_UIDIAMONDCOMPOSITE : E_UIEMBED);
            if (screen) screen->Send(isGem ? "OnSetDiamondPaper" : "OnSetDiamond", int(data->ItemId()));
            break;
        }
        case BTNTEXT::VALIDATE:
            if (compositeID != 0 && AClientApis::CompositeRequest(compositeID, 1)) compositeID = 0;
            return;
        case BTNTEXT::GOTO: StaticFuns::OpenLevel(data->TargetLevelId); break;
        case BTNTEXT::PREVIEW: {
            const Ref<Node> screen = Factory_UI::CreateUI(E_UIPREVIEW);
            if (!screen) return;
            const AAvatarClient& me = Me();
            screen->Get<UI_Preview>()->model =
                ModelManager::CreatePeople({me.ContentID(), me.suitComponentClient.curSuitID1(),
                                            me.suitComponentClient.curSuitID2(), data->ItemId()});
            return;
        }
    }
    OnCloseUI();
}

/// False when it has to wait for the last one.
bool UI_ItemTip::Use(const Data_Item& data) {
    // The bag may have been sorted since the tip was opened: then something else lies there.
    const ABagCell* const cell = Me().inventoryComponentClient.GetCellByPosition(data.PosIndex);
    return !cell || cell->ContentID != data.ContentId() || AClientApis::UseProp(data.PosIndex, 1);
}

void UI_Preview::FirstFrame() {
    if (!model) return;
    const Ref<Node> place = Find("avatarModel");
    model->SetParent(place);
    model->localPosition = {};
    model->localRotation = {};
    model->localScale = {1, 1, 1};
    model->SetLayerOfAll(place->layer);
    model->GetOrAdd<UISpinWithMouse>();
}
