#include "ui/screens/growth/UI_Suit.h"

#include "actors/ModelManager.h"
#include "core/Factory_UI.h"
#include "core/SoundPlayer.h"
#include "data/ItemRules.h"
#include "data/Recipes.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/suits.h"
#include "results/AvatarRequests.h"
#include "results/GrowthEvents.h"
#include "results/Tips.h"
#include "scene/Data_Body.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/hud/TaskPath.h"
#include "ui/screens/growth/UI_Suit_ItemUnlock.h"
#include "ui/screens/growth/UI_Suit_Pages.h"
#include "ui/screens/growth/UI_Suit_RecastCtrl.h"
#include "ui/screens/shops/UI_RandomShop.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr int weapons = 1;  // the kind of suit that this screen is about
constexpr std::size_t mostPieces = 7;

std::vector<int> WeaponsOfMine() {
    std::vector<int> suits;
    for (const ASuitData* const suit : ASuitDataLoader::Instance().GetAllData(weapons)) {
        if (suit->avatarContentID == Me().GetContentID()) suits.push_back(suit->contentID);
    }
    std::ranges::sort(suits);
    if (!suits.empty()) suits.erase(suits.begin());  // everybody begins with that one
    return suits;
}

bool IsOwned(const ASuitData& suit) { return Me().suitComponentClient.TestSuitValid(suit.contentID); }

/// All its parts are in the bag.
bool IsComplete(const ASuitData& suit) {
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetDataByTargetItem(suit.propId);
    const auto isHeld = [](const std::pair<int, int>& piece) { return Held(piece.first) >= piece.second; };
    return recipe && std::ranges::all_of(recipe->neededItems, isHeld);
}

void ShowNameAndStars(const Cell& cell, const ASuitData& suit, int mostStars) {
    const bool isOwned = IsOwned(suit);
    cell.SetText("Equip_Name", fmt::format("{} [{}]({})[-]", suit.suitName, isOwned ? "00ff00" : "ff0000",
                                           GetText(isOwned ? "validated" : "unvalidated")));
    std::string stars;
    for (int star = 0; star < std::min(suit.rarity, mostStars); ++star) stars += "★";
    cell.SetText("Equip_xingji", stars);
}

/// Upright in the middle of its place, whatever its length.
void ShowModel(const Ref<Node>& place, const ASuitData& suit) {
    struct Look {
        float scale, middle;
    };
    constexpr Look looks[] = {{1, 0.62f}, {1.5f, 0.36f}, {0.8f, 0.44f}};
    for (const Ref<Node>& old : place->Children()) engine::Destroy(old);
    const Ref<Node> original = engine::LoadTemplate("Prefabs/Weapons/" + suit.modelName);
    if (!original) return;
    const auto [scale, middle] = looks[std::clamp(suit.avatarContentID, 1, 3) - 1];
    const Ref<Node> model = Instantiate(original, place);
    model->localPosition = {0, -middle * scale, 0};
    model->localScale = {scale, scale, scale};
    model->SetLayerOfAll(place->layer);
}

}  // namespace

void UI_Suit::FirstFrame() {
    suitList = WeaponsOfMine();
    const auto worn = std::ranges::find(suitList, Me().suitComponentClient.curSuitID1());
    if (worn != suitList.end()) centerIdx = int(worn - suitList.begin());
    OnClick("Buttons_arrowleft", &UI_Suit::Turn, -1);
    OnClick("Buttons_arrowright", &UI_Suit::Turn, 1);
    for (const char* const button : {"Table_jihuo", "Table_zhuangbei"}) OnClick(button, &UI_Suit::OnValidateClick);
    OnClick("Table_xilian", &UI_Suit::OnRecastClick);
    Listen(EventDefs::SuitEvent, &UI_Suit::RefreshUI);
    Listen(EventDefs::ValidateEvent, &UI_Suit::ValidateCallback);
    Listen(EventDefs::EquipSuitEvent, &UI_Suit::EquipSuitCB);
    Listen(EventDefs::CompositeEvent, &UI_Suit::CompositeCB);
    Listen(EventDefs::RandomSuitParam, &UI_Suit::RefreshUI);
    // What is worn and held may be told after the answer.
    Listen(EventDefs::ParamUpdateEvent, &UI_Suit::RefreshUI);
    Listen(EventDefs::BagUpdateEvent, &UI_Suit::RefreshUI);
    AClientApis::SuitListRequest();
    RefreshUI();
}

const ASuitData* UI_Suit::Suit(int away) const {
    const int count = int(suitList.size());
    if (count == 0) return nullptr;
    return ASuitDataLoader::Instance().FindSuitDataByContent(suitList[std::size_t((centerIdx + away + count) % count)]);
}

// ---- the ring

void UI_Suit::Turn(int by) {
    const Ref<UIPageManager> pages = Find<UIPageManager>("Pages");
    if (suitList.empty() || pages->IsTurning()) return;
    const int count = int(suitList.size());
    centerIdx = (centerIdx + by + count) % count;
    pages->onEnter = {*this, &UI_Suit::ShowEntering, by};
    pages->Turn(by);
    RefreshUI();
}

void UI_Suit::ShowEntering(int by, Node& page) { ShowPage(page, *Suit(by)); }

void UI_Suit::ShowPage(Node& page, const ASuitData& suit) {
    const Cell cell(page);
    cell.Show("Icon01_E", Me().suitComponentClient.curSuitID1() == suit.contentID);
    cell.Find<UISprite>("Icon01")->color = IsOwned(suit) ? engine::Color{} : engine::Color{0, 0, 0, 0.5f};
    const bool isHighEnough = Me().GetLevel() >= suit.avatarLevel;
    cell.SetText("Label", fmt::format("[{}]{}[-]", isHighEnough ? "00ff00" : "ff0000",
                                      TemplateLocalText::Format("equipneedlevel", suit.avatarLevel)));
    const Ref<Data_Base> shown = page.GetOrAdd<Data_Base>();
    if (std::exchange(shown->Id, suit.contentID) != suit.contentID) ShowModel(cell.Find("Avatar"), suit);
}

void UI_Suit::InitWeaponList() {
    FillList("01Table_Equip", suitList, [this](const Cell& row, int suitID) {
        const ASuitData& suit = *ASuitDataLoader::Instance().FindSuitDataByContent(suitID);
        row.SetSprite("Icon03", suit.suitIcon);
        ShowNameAndStars(row, suit, 8);
        OnClick(row, &UI_Suit::Choose, suitID);
    });
}

void UI_Suit::Choose(int suitID) {
    if (Find<UIPageManager>("Pages")->IsTurning()) return;
    centerIdx = int(std::ranges::find(suitList, suitID) - suitList.begin());
    RefreshUI();
}

// ---- the one in the middle

void UI_Suit::RefreshUI() {
    const Ref<UIPageManager> pages = Find<UIPageManager>("Pages");
    const ASuitData* const suit = Suit();
    pages->node.SetActive(suit);
    for (const char* const button : {"Table_jihuo", "Table_zhuangbei", "Table_xilian"}) Show(button, suit);
    if (!suit) return;
    for (int place = -1; place <= 1; ++place) {
        Node& page = *pages->Pages()[std::size_t(place + 1)];
        const Ref<Data_Base> shown = page.Get<Data_Base>();
        const ASuitData* const itsSuit =
            pages->IsTurning() ? ASuitDataLoader::Instance().FindSuitDataByContent(int(shown->Id)) : Suit(place);
        if (itsSuit) ShowPage(page, *itsSuit);
    }
    const bool isOwned = IsOwned(*suit);
    ShowNameAndStars(Cell(node), *suit, 5);
    SetText("Label_tips", GetText(isOwned ? "weapons_tips_unlocked" : "weapons_tips_locked"));
    Show("Table_jihuo", !isOwned);
    Show("Table_zhuangbei", isOwned);
    StaticFuns::EnableObject(Find("Table_jihuo"), IsComplete(*suit));
    StaticFuns::EnableObject(Find("Table_zhuangbei"), Me().suitComponentClient.curSuitID1() != suit->contentID);
    ShowStats(*suit);
    ShowPieces(*suit, isOwned);
}

void UI_Suit::ShowStats(const ASuitData& suit) {
    const ASuitComponent::Stats* const drawn = Me().suitComponentClient.OnGetParamData(suit.contentID);
    std::string names, values;
    for (const auto& [name, value] : drawn ? *drawn : TemplateSuit::Instance().GetSuitParamList(suit.contentID)) {
        names += GetText(name) + ":\n";
        values += fmt::format("+{}\n", value);
    }
    SetText("TopDes", names);
    SetText("TopDes_Value", values);
}

void UI_Suit::ShowPieces(const ASuitData& suit, bool isOwned) {
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetDataByTargetItem(suit.propId);
    auto pieces = recipe ? recipe->neededItems : std::vector<std::pair<int, int>>();
    // What everybody begins with shows that nothing is missing.
    pieces.resize(ModelManager::IsDefaultSuit(suit.contentID) ? mostPieces : std::min(pieces.size(), mostPieces));
    FillList("Grid_TZRight", pieces, [&](const Cell& row, const std::pair<int, int>& needed) {
        const auto& [itemID, count] = needed;
        const AContentBase* const item = FindItem(itemID);
        if (!item) {
            for (const char* const button : {"Count", "BtnCollect"}) row.Hide(button);
            return ShowNoItem(Cell(*row.Find("Icon")), "stop");
        }
        row.Root().name = std::to_string(itemID);
        ShowItem(Cell(*row.Find("Icon")), *item);
        row.Find("Count")->GetBelow<UILabel>(true)->text = HaveNeed(Held(itemID), count);
        for (const char* const button : {"Count", "BtnCollect"}) row.Show(button, !isOwned);
        OnClick(row, "Count", &UI_Suit::OnPiece, itemID);
        OnClick(row, "BtnCollect", &UI_Suit::OnGoTo, itemID);
    });
    SetText("Label_price", std::to_string(recipe ? recipe->neededGold : 0));
}

// ---- what can be done

void UI_Suit::OnValidateClick() {
    const ASuitData* const suit = Suit();
    if (!suit) return;
    if (IsOwned(*suit)) {
        AClientApis::EquipSuitRequest(suit->contentID);
    } else if (IsComplete(*suit)) {
        AClientApis::ValidateSuitRequest(suit->contentID);
    }
}

void UI_Suit::OnRecastClick() {
    const Ref<Node> screen = Factory_UI::CreateUI(E_UISUITRECAST);
    if (screen && Suit()) screen->Get<UI_Suit_RecastCtrl>()->SuitId = Suit()->contentID;
}

void UI_Suit::OnPiece(int itemID) {
    const Ref<Node> screen = Factory_UI::CreateUI(E_UISUITITEMUNLOCK);
    if (!screen || !Suit()) return;
    screen->Get<UI_Suit_ItemUnlock>()->ItemId = itemID;
    screen->Get<UI_Suit_ItemUnlock>()->SuitId = Suit()->contentID;
}

bool UI_Suit::GoTo(int itemID) {
    const AContentBase* const item = FindItem(itemID);
    if (!item) return false;
    if (StaticFuns::IsReelPaper(*item)) {
        UI_RandomShop::Open(EShopType::Prestige);
        return true;
    }
    return StaticFuns::OpenLevel(item->m_targetLevelID);
}

void UI_Suit::OnGoTo(int itemID) {
    if (GoTo(itemID)) OnCloseUI();
}

// ---- answers

void UI_Suit::ValidateCallback() {
    CommonTip("eaResultSuccess");
    RefreshUI();
}

void UI_Suit::EquipSuitCB() {
    CommonTip("facadesuccess");
    Find<TweenAlpha>("Effect")->Replay();
    SoundPlayer::PlaySound("Music/UI/taobao");
    RefreshUI();
}

void UI_Suit::CompositeCB(GCCompositeResult::EResult result) {
    if (result == GCCompositeResult::EResult::Success) RefreshUI();
}
