#include "ui/screens/pvp/UI_PVPLuandou.h"

#include "data/Texts.h"
#include "toolkit/Markup.h"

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
    for (std::size_t i = 0; i < std::size(totals); ++i) {
        SetText(totals[i], std::to_string(i < result.lItems.size() ? result.lItems[i].num : 0));
    }
}
