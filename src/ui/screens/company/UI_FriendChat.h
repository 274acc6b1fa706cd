// A conversation between two.
#pragma once

#include "ui/framework/UI_Base.h"

struct FriendChatCell;

class UI_FriendChat : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

    /// Who the other one is. Whoever opens the screen says so in the same call; it may change at any time.
    void SetTarget(std::int64_t avatarID);

private:
    void OnSubmit();
    void OnReceivedChat(const FriendChatCell& line);
    void Read();

    std::int64_t targetID = 0;
};
