#include "startup/UI_ShowAllServerList.h"

namespace {

constexpr int pageModle = 12;  // servers on a page

}  // namespace

void UI_ShowAllServerList::FirstFrame() {
    OnClick("Button_Close", &UI_ShowAllServerList::OnCloseUI);
    const auto& servers = DataManager::AllServerList();
    for (int index = 0; index < pageModle; ++index) {
        const std::string name = fmt::format("Button_Near{}", index + 1);
        if (index < int(servers.size())) {
            SetText(name, servers[std::size_t(index)].sServerName);
            OnClick(name, &UI_ShowAllServerList::SelectServerClick, index);
        } else if (const auto cell = Find(name)) {
            cell->SetActive(false);
        }
    }
}

void UI_ShowAllServerList::SelectServerClick(int index) {
    SetText("Label_list", DataManager::AllServerList()[std::size_t(index)].sServerName);
}
