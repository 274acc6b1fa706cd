// Talks with the townsmen: what one says to everybody, with the missions he has for the player, and the talk about one.
#pragma once

#include "model/AMissionComponent.h"
#include "ui/framework/UI_Base.h"

class UI_Townsman : public UI_Base {
protected:
    /// Name and face of the one who speaks; one who isn't there leaves them as they are.
    void ShowTownsman(std::int64_t instanceID);
};

/// Whoever opens it adds a Data_Base that tells who was asked.
class UI_NpcTalkParent : public UI_Townsman {
public:
    void FirstFrame() override;

private:
    void OnTaskClick(int mission);
};

class UI_NpcTalk : public UI_Townsman {
public:
    static void Declare(engine::Declaration& declare) { declare.Answer("TalkAbout", &UI_NpcTalk::TalkAbout); }

    void TalkAbout(int mission) { missionID = mission; }
    void FirstFrame() override;

private:
    enum class TASKSTATE { RECEIVE, MIDDLE, END };

    void ShowPage();
    void OnTaskClick();
    void Act();
    void OnSubmitted(int mission);
    void Close();

    int missionID = 0;
    TASKSTATE TaskState = TASKSTATE::RECEIVE;
    std::vector<std::string> Des;  // a page, the words on the button that leads on, the next page …
    std::size_t mDesIndex = 0;     // of the next page
    bool SubmitTask = false;       // the rewards are still to be shown
};
