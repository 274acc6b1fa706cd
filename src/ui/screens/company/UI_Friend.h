// Other players: friends, recent contacts, those near by and those who are blocked; what can be done with one of them,
// and a search for new friends.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Friend : public UI_Base {
public:
    void FirstFrame() override;

private:
    enum class EType { friends, justNow, nearBy, black, search };
    struct Entry;

    void OnTab(EType type);
    void Refresh();
    std::vector<Entry> Entries() const;
    void ShowEntry(const Cell& row, const Entry& entry);

    void OnSelect(std::int64_t avatarID, const std::string& name);
    void OnFriendChat(std::int64_t avatarID);
    void OnDelete();
    void Remove(std::int64_t avatarID);
    void OnMoveToBlack();
    void Block(std::int64_t avatarID);
    void OnInviteTeam();
    void OnMail();
    void OnChat();
    void OnCheck();
    void OnSearch();

    EType eCurType = EType::friends;
    std::int64_t curAvatarID = 0;  // the chosen one; it stays while the list changes
    std::string curAvatarName;
};
