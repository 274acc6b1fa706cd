/*
 * Makes a tab for each update note and shows the text of one note at a time. The first display and
 * the taps both go through RefreshList.
 */
#include "ui/framework/UI_Update.h"

#include "data/Texts.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIWidget.h"

void UI_Update::FirstFrame() {
    FillList("List_Left", TemplateUpdate::Instance(), [this](const Cell& tab, const UpdateData& note) {
        tab.SetText("Label", GetText(note.name));
        // Must agree with the call of RefreshList(1) below.
        if (const auto toggle = tab.Root().Get<UIToggle>()) toggle->SetValue(note.id == 1);
        OnClick(tab, &UI_Update::RefreshList, note.id);
    });
    RefreshList(1);
}

void UI_Update::RefreshList(int type) {
    // A tap on the open tab leaves the text where it was scrolled to.
    if (type == last) return;
    last = type;
    const UpdateData* const note = TemplateUpdate::Instance().GetUpdateData(type);
    if (!note) return;
    SetText("Label_Title", GetText(note->title));
    SetText("Label_content", GetText(note->content));
    Find<UIScrollBar>("VSB")->SetValue(0);
}
