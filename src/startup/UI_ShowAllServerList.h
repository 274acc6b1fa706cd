// The list of game servers: twelve on a page, of which the player picks one.
#pragma once

#include "core/Servers.h"
#include "ui/framework/UI_Base.h"

class UI_ShowAllServerList : public UI_Base {
public:
    void FirstFrame() override;

private:
    void OnClose();
    void OnBtnGroup(std::size_t page);
    void OnBtnRecent();
    void OnBtnNext();
    void SelectServerClick(int serverID);
    void ShowServers();

    std::vector<GameServerCell> shown;
    static inline int curServerID = 0;  // the one that was picked, also when the list is opened again
};
