#include "ui/screens/pvp/UI_PVPLuandou.h"

#include "data/Texts.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "protocol/melee.h"
#include "toolkit/Markup.h"
#include "toolkit/UICamera.h"

void UI_PVPLuandou::FirstFrame() { OnClick("Buttons_01", &UI_PVPLuandou::OnShare); }

void UI_PVPLuandou::Show(const GCRobberRewardInform& result) {
    constexpr std::size_t room = 8;
    std::vector<GCRobberRewardInform::RankCell> first = result.lRankCell;
    first.resize(std::min(first.size(), room));
    FillList("Gridlist", first, [](const Cell& row, const GCRobberRewardInform::RankCell& each) {
        row.SetText("Label_Level", std::to_string(each.rank));
        row.SetText("Label_name", PlainText(each.nickName));
        row.SetText("Label_job", GetText(fmt::format("content{}", each.contentID)));
        row.SetText("Label_cisha", std::to_string(each.killNum));
        row.SetText("Label_top", std::to_string(each.continuousKillNum));
        row.SetText("Label_death", std::to_string(each.loseNum));
    });
    constexpr const char* totals[] = {"Label_yuanbao", "Label_ry", "Label_sw"};
    if (result.lItems.size() < std::size(totals)) return;
    for (std::size_t i = 0; i < std::size(totals); ++i) SetText(totals[i], std::to_string(result.lItems[i].num));
}

void UI_PVPLuandou::OnShare() { StaticFuns::ShareResult(Find("Buttons_01")); }

void StaticFuns::ShareResult(const engine::Ref<engine::Node>& button) {
    const engine::Vector2 screen = engine::ScreenSize();
    engine::Vector2 place{std::floor(screen.x / 2), std::floor(screen.y / 2)};
    const engine::Ref<UICamera> camera = button ? UICamera::ForLayer(button->layer) : nullptr;
    if (camera) place = camera->PlaceOf(*button);
    engine::log::Info("currentResolution:width={} height:{}", screen.x, screen.y);
    engine::log::Info("Vector2:x={} y:{}", place.x, place.y);
    engine::log::Info("Screen Height={}", screen.y);
    engine::log::Info(" to x:{} y:{}", int(place.x), int(screen.y - place.y));
}
