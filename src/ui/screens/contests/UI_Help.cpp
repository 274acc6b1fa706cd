/*
 * Fills two lists: the topics on the left and the entries of the chosen topic beside them. A click
 * on a topic leads to RefreshList, which remembers it in `last` and builds each entry through
 * ShowEntry; the entry's button leads to OnGotoClick, which opens the linked screen and closes the
 * active points.
 */
#include "ui/screens/contests/UI_Help.h"

#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "results/Tips.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIScrollView.h"

void UI_Help::FirstFrame() {
    // Has to come before the tabs are filled: it moves `last` from 0 to 1, and the tabs compare
    // themselves with `last` to mark the chosen one.
    RefreshList(1);
    FillList("List_Left", TemplateHelp::Instance().GetHelpTypes(), [this](const Cell& tab, const auto& topic) {
        const auto& [type, name] = topic;
        tab.SetText("Label", name);
        tab.SetChosen(type == last);
        OnClick(tab, &UI_Help::RefreshList, type);
    });
}

void UI_Help::RefreshList(int type) {
    if (type == last) return;
    last = type;
    FillList("Tables_Help", TemplateHelp::Instance().GetHelpDatas(type),
             [this](const Cell& entry, const HelpData* help) { ShowEntry(entry, *help); });
    Find<UIScrollBar>("VSB02")->SetValue(0);
}

void UI_Help::ShowEntry(const Cell& entry, const HelpData& help) {
    entry.SetText("Label_name", help.name);
    entry.SetText("Label_Level", LevelMark(help.level));
    entry.SetText("Label_ncotent", help.desc);
    auto reward = help.rewards.begin();
    for (const Cell& row : entry.Rows("Tables001", help.rewards.size())) {
        row.SetText("Label", reward->rewardName + ":");
        int star = 0;
        // Lights as many stars as the amount says: with 3, the children 0, 1 and 2 are on and the
        // rest off.
        for (const auto& each : row.Find("Star")->Children()) each->SetActive(star++ < reward->amount);
        ++reward;
    }
    OnClick(entry, "Table_Goto", &UI_Help::OnGotoClick, help.id);
}

void UI_Help::OnGotoClick(int id) {
    const HelpData* const help = TemplateHelp::Instance().Find(id);
    if (!help) return;
    const bool isAlwaysOpen = help->linkUI == E_UITASK || help->linkUI == E_UISHOP;
    if (!isAlwaysOpen && Me().GetLevel() < help->level) return OnlineSubsystem::lowLevelTip(help->level);
    Factory_UI::CreateUI(help->linkUI);
    Factory_UI::CloseUI(E_UIActivePoint);
}
