#include "console/Gallery.h"

#include <iostream>
#include <set>

#include "core/Factory_UI.h"
#include "data/ItemRules.h"
#include "data/Recipes.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "model/AEquip.h"
#include "model/MyAvatar.h"
#include "tables/TemplateManager.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UISample.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Items.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr int inFront = 10000;

std::set<std::string> AllLayouts() {
    std::set<std::string> names;
    const auto any = engine::ContentFile("Prefabs/UI/Sample", {".xml"});
    if (!any) return names;
    for (const auto& entry : std::filesystem::directory_iterator(any->parent_path())) {
        if (entry.path().extension() == ".xml") names.insert(entry.path().stem());
    }
    return names;
}

void HideScreens(const Node& root) {
    for (const Ref<Node>& screen : root.Children()) screen->SetActive(false);
}

/// A tip says nothing before it is filled, so each is shown with every kind of item.
struct FilledTip {
    const char* name;
    int screen;
    bool (*isWanted)(const AContentBase& item);
    bool isOwn = false;  // a piece with gems and a sculpture
};

template <class Kind>
bool Is(const AContentBase& item) {
    return dynamic_cast<const Kind*>(&item);
}
bool IsMade(const AContentBase& item) {
    return item.m_ePropType == EPropType::CommonProp && item.m_iDetailType == 0 &&
           ACompositeLoader::Instance().OnGetDataByTargetItem(int(item.m_iContentID));
}
bool HasGems(const AContentBase& item) {
    const auto* const equip = dynamic_cast<const AEquipContent*>(&item);
    return equip && equip->m_lDiamonds.size() > 2;
}
bool IsWing(const AContentBase& item) { return Is<AEquipContent>(item) && item.m_iDetailType == int(EEquipType::wing); }
bool IsHoly(const AContentBase& item) { return Is<AEquipContent>(item) && item.m_iDetailType > int(EEquipType::wing); }

constexpr FilledTip filledTips[] = {
    {"made", E_UIITEMTIP, IsMade},
    {"gem", E_UIITEMTIP, Is<ADiamondContent>},
    {"potion", E_UIITEMTIP, Is<AConsumeContent>},
    {"plan", E_UIITEMTIP, StaticFuns::IsReelPaper},
    {"wing", E_UIITEMTIP, IsWing},
    {"reward", E_UIITEMTIP, HasGems},
    {"goods", E_UIEQUIPTIP, HasGems},
    {"piece", E_UIEQUIPTIP, HasGems, true},
    {"own wing", E_UIEQUIPTIP, IsWing, true},
    {"holy", E_UIEQUIPTIP, IsHoly, true},
};

/// The first of the tables; 0 without one.
std::int64_t AnyItem(bool (*isWanted)(const AContentBase& item)) {
    const auto& all = APropDataLoader::Instance().All();
    const auto found = std::ranges::find_if(all, [&](const auto& item) { return isWanted(*item); });
    return found == all.end() ? 0 : (*found)->m_iContentID;
}

/// Gives the player such a piece.
std::int64_t Own(std::int64_t contentID) {
    constexpr std::int64_t id = 1;
    std::vector<ParamUpdate> values;
    const auto set = [&](std::string_view name, std::int64_t value) {
        values.push_back({ParamIndex::getParamIndex(name), std::to_string(value)});
    };
    set("cid", contentID);
    for (const ParamName& name : ParamNameDefs::sBattleParamName) set(name.text, 240);
    for (const char* name : {"DiamondSlot0", "DiamondSlot1", "DiamondSlot2"}) set(name, AnyItem(Is<ADiamondContent>));
    set("StrengthenLevel", 12);
    set("SculptureCurrentLevel", 3);
    set("SculptureAddPercent", 15);
    AEquipmentManagerClient::Instance().UpdateEquipment(id, values, true);
    return id;
}

Ref<Node> ShowFilled(const FilledTip& tip) {
    HideScreens(UI_ParentObj::Instance()->node);
    const Ref<Node> screen = Factory_UI::CreateUI(tip.screen);
    const Ref<Data_Item> item = screen->Add<Data_Item>();
    const std::int64_t contentID = AnyItem(tip.isWanted);
    item->SetContentId(contentID);
    if (tip.isOwn) item->SetItemId(Own(contentID));
    item->Id = item->PosIndex = 1;
    item->NumInBag = 3;
    item->BtnText = BTNTEXT::HECHENG;
    return screen;
}

}  // namespace

Ref<Node> ShowLayout(const std::string& name) {
    const Ref<Node> root = engine::FindNode("UIParent");
    const Ref<Node> layout = root ? engine::LoadTemplate("Prefabs/UI/" + name) : nullptr;
    if (!layout) return {};
    HideScreens(*root);
    const Ref<Node> screen = engine::Instantiate(layout, root);
    screen->SetLayerOfAll(root->layer);
    int depth = inFront;
    for (const Ref<UIPanel>& panel : screen->GetAllBelow<UIPanel>(true)) panel->depth = depth++;
    ShowSamples(*screen);
    return screen;
}

void Gallery::Show(std::filesystem::path into, std::function<void(const std::filesystem::path&)> save) {
    folder = std::move(into);
    savePicture = std::move(save);
    showing = StartRoutine(&Gallery::ShowAll);
}

engine::Routine Gallery::ShowAll() {
    while (!engine::FindNode("UIParent")) co_await engine::NextFrame{};
    co_await engine::Seconds{1};  // the news opens by itself
    std::filesystem::create_directories(folder);
    const std::set<std::string> layouts = AllLayouts();
    for (const std::string& name : layouts) co_await StartRoutine(&Gallery::SaveAndClose, ShowLayout(name), name);
    TemplateManager::LoadAtOnce();
    AGameClient::myAvatar().reinit(1, "Gwen", 1);
    for (const FilledTip& tip : filledTips) {
        const Ref<Node> screen = ShowFilled(tip);
        co_await engine::Seconds{1};  // its texts fade in
        co_await StartRoutine(&Gallery::SaveAndClose, screen, std::string("tip ") + tip.name);
    }
    const Ref<Node> wing = ShowFilled({"wing", E_UIITEMTIP, IsWing});
    for (int frame = 0; frame < 3; ++frame) co_await engine::NextFrame{};
    SendClick(*wing->Find("Buttons_quip", true));
    co_await StartRoutine(&Gallery::SaveAndClose, Factory_UI::GetUI(E_UIPREVIEW), std::string("tip wing tried on"));
    std::cout << layouts.size() << " layouts in " << folder.string() << "\n";
    for (const ScreenKind& screen : Factory_UI::Kinds()) {
        if (!layouts.contains(screen.layout)) std::cout << "missing: " << screen.layout << "\n";
    }
}

engine::Routine Gallery::SaveAndClose(Ref<Node> screen, std::string name) {
    for (int frame = 0; frame < 3; ++frame) co_await engine::NextFrame{};
    savePicture(folder / (name + ".png"));
    co_await engine::NextFrame{};
    engine::Destroy(screen);
    co_await engine::NextFrame{};
}
