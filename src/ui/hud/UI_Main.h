// The city's own screen: who the player is, what he has, what waits for him, and the way to everything else.
#pragma once

#include "core/Events.h"
#include "core/Factory_UI.h"
#include "model/AAvatarClient.h"
#include "protocol/invitations.h"
#include "ui/framework/UI_Base.h"

class UI_Main : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);
    /// Nothing outside the city.
    static engine::Ref<UI_Main> Instance() { return OpenScreen<UI_Main>(); }

    static constexpr int eliteLevel = 8;   // the player's, from which on there are elite levels
    static constexpr int towerLevel = 20;  // … and the endless tower

    // Screens that come back whenever the player returns to the city, until they are forgotten.

    static void OnRememberUI(ENUM_UI ui);
    static void OnForgetUI(ENUM_UI ui);
    /// The arena's lobby has asked for its opponents. An answer that comes when it is closed again opens nothing.
    static inline bool isLobbyWaiting = false;

    /// Follows that mission or, without one, that of before or the best there is. With `taskPath` the player also goes
    /// on with it.
    void OnTaskPath1(std::shared_ptr<AMission> task, bool taskPath);
    /// What the button says of it; it is hidden without one.
    void SetCurTask(const AMission* mission);
    /// What waits for the player has changed.
    void RefreshNews();
    void RefreshMailState() { RefreshNews(); }

    // Messages for buttons that this layout does without.

    /// Whom the next two are about, as a number.
    void SetCurAvatar(const std::string& avatar);
    void OnPKOtherAvatar();
    void OnCheckOtherAvatar();
    void OnMultiRealPk();
    void OnEmocheng();
    /// Brings back a row of buttons that has slid away, unless the tutorial runs.
    void ReverseUIMain();

    void FirstFrame() override;
    void PerFrame() override;

private:
    void BindButtons();
    void Open(ENUM_UI screen, int level);
    void OnBuyEnergy();
    void DoBuyEnergy();
    void EachSecond();
    void AskForPoints();
    std::uint64_t pointsDay = 0;  // of those that he was told

    void MainUIUpdate();
    void ShowFightPowerShares();
    void MyRankCb(const GCTopMyRankResult& mine);
    void OnLevelUpdate(int param);

    void CheckEquipCb(const std::shared_ptr<AEquip>& equip);
    void ArenaResultCb();
    void UpdateTeamCb();
    void GuessGameStateCb(const GCGuessWhatStatusResult& state);

    // The mission that he follows.

    void OnTaskPath();
    void OnTaskAccept(int mission);
    void OnTaskSubmit();
    void OnTaskUpdate();
    void TaskListen();

    // What waits: numbers on the buttons, and tips at the left edge.

    void FriendChatCb();
    void OnPickFriendChat();
    void OnPvpTip();
    void Answer(CGCommonInviteRequest::EType invitation, CGResponseInviteRequest::EType answer, std::int64_t inviter);

    float curPercent = 0;  // of the level's experience; the bar follows
    engine::Ref<class UISlider> experience;
    std::int64_t curAvatarID = 0;
};
