#include "ui/framework/UI_Update.h"

#include "data/Texts.h"
#include "engine/World.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

void UI_Update::FirstFrame() {
    const Ref<Node> list = Find("List_Left"), original = Find("table0001");
    for (const UpdateData& note : TemplateUpdate::Instance()) {
        const Ref<Node> tab = Instantiate(original, list);
        tab->GetBelow<UILabel>()->text = note.name;
        OnClick(*tab, &UI_Update::RefreshList, note.id);
    }
    original->SetActive(false);
    RefreshList(1);
}

void UI_Update::RefreshList(int type) {
    if (type == last) return;
    last = type;
    const UpdateData* const note = TemplateUpdate::Instance().GetUpdateData(type);
    if (!note) return;
    SetText("Label_Title", note->title);
    SetText("Label_content", note->content);
    Find<UIScrollBar>("VSB")->SetValue(0);
}
