#include "ui/screens/character/UI_Title.h"

#include "core/EventDefs.h"
#include "data/Honours.h"
#include "model/AAvatarClient.h"
#include "protocol/people.h"

void UI_Title::FirstFrame() {
    Listen(EventDefs::ChangeTitleEvent, &UI_Title::Refresh);
    Refresh();
}

void UI_Title::Refresh() {
    const AAvatarClient& me = Me();
    const int worn = me.GetIntParamValue(ParamNameDefs::CurTitleID);
    std::vector<int> owned;
    for (const ATitleData& title : ATitleDataLoader::Instance().allData()) {
        if (me.TestTitleValid(title.id)) owned.push_back(title.id);
    }
    FillList("Titles", owned, [&](const Cell& row, int id) {
        const bool isWorn = id == worn;
        row.SetText("Label_name", ATitleDataLoader::Instance().GetDataByID(id)->sName);
        row.Show("Worn", isWorn);
        row.Show("Table_Goto", !isWorn);
        OnClick(row, "Table_Goto", &UI_Title::ChangeTitle, id);
        OnClick(row, &UI_Title::ToggleTitle, id);
        row.SetChosen(isWorn);
        if (isWorn) ToggleTitle(id);
    });
}

void UI_Title::ToggleTitle(int id) {
    const ATitleData& title = *ATitleDataLoader::Instance().GetDataByID(id);
    Show("Hint", false);
    SetText("Preview", title.sName);
    SetText("Des0", title.sDes);
    SetText("Des1", title.sDetailDes);
}

void UI_Title::ChangeTitle(int id) { AClientApis::ChangeTitleRequest(id); }
