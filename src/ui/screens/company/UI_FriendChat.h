// A conversation between two.
#pragma once

#include "ui/framework/UI_Base.h"

struct FriendCell;
struct FriendChatCell;

class UI_FriendChat : public UI_Base {
public:
    /// The open one, or a new one.
    static engine::Ref<UI_FriendChat> Instance();

    // Who the other one is. Whoever opens the screen says so in the same call; it may change at any time.

    void SetTarget(std::int64_t avatarID, const std::string& name);
    /// A new conversation begins with a greeting. One that is shown goes on as it stands.
    void SetTarget(const FriendCell& other, bool isNew);

    void FirstFrame() override;

private:
    void Begin(const std::string& typed);
    void TalkTo(std::int64_t avatarID, const std::string& name);
    void OnSubmit();
    void OnRefused();
    void OnReceivedChat(const FriendChatCell& line);

    std::int64_t targetID = 0;
    std::string said;  // the last line, until it shows
};
