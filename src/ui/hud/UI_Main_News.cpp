// What waits for the player: numbers on the buttons, and tips at the left edge that lead there.
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "data/Levels.h"
#include "data/Texts.h"
#include "model/MyAvatar.h"
#include "model/SkillGrowth.h"
#include "protocol/invitations.h"
#include "toolkit/Markup.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/UI_Main.h"

using EInvitation = CGCommonInviteRequest::EType;
using EAnswer = CGResponseInviteRequest::EType;

namespace {

// ---- numbers

int Mails() { return Me().mailComponentClient.UnreadCount(); }
int Chats() { return int(Me().friendComponentClient.GetFriendIDsChatting().size()); }
int PayRewards() {
    return StaticFuns::GetBtnStateNum(BtnStateType::FirstRecharge) +
           StaticFuns::GetBtnStateNum(BtnStateType::PayPlusReward);
}
int FirstPayment() { return StaticFuns::GetBtnStateNum(BtnStateType::FirstRecharge); }
int Welfare() {
    int all = 0;
    for (const BtnStateType each :
         {BtnStateType::OnlineReward, BtnStateType::ActivityCode, BtnStateType::DailyCheck, BtnStateType::DailySign7}) {
        all += StaticFuns::GetBtnStateNum(each);
    }
    return all;
}
int DailyMissions() { return InitValueDefs::MaxDailyMissionCompletedTime - Me().GetMissionProgress(); }
/// The story's own stand on the button above.
int FinishedDaily() {
    const auto mission = Me().missionComponentClient.OnGetDailyMission();
    return mission && mission->completed();
}
int OnlineGift() { return StaticFuns::GetBtnStateNum(BtnStateType::OnlineReward); }
int PointRewards() {
    const AActivePointComponent& points = Me().activePointComponentClient;
    const int reached = points.CurrentActivePoint();
    return int(std::ranges::count_if(
        AActivePointDataLoader::Instance().AllActivePointRewardData(), [&](const AActivePointRewardData& reward) {
            return reached >= reward.m_iActivePoint && !points.IsGettedReward(reward.m_iID);
        }));
}
int Activities() {
    return int(std::ranges::count(Me().activityManager.AllActivities(), EActivitySection::Running,
                                  &AActivityClient::eSection));
}

constexpr struct {
    const char* button;
    int (*count)();
    bool isShortened = true;  // beyond two digits
} badges[] = {{"Buttons_01", Chats},
              {"Buttons_02", Mails},
              {"01But_Jiangli", PayRewards},
              {"00shouchong", FirstPayment},
              {"00Qiri", Welfare},
              {"00Jiangli", OnlineGift},
              {"01But_renwu", FinishedDaily},
              {"05But_TaskDaily", DailyMissions, false},
              {"02Bangzhu", PointRewards, false},
              {"06But_Activity", Activities},
              {"01But_Beibao", StaticFuns::NewGear}};

// ---- tips

bool HasMail() { return Mails() > 0; }
bool HasFriendChat() { return Chats() > 0; }
bool HasInvitation() { return Me().HasCommonInvite(); }

bool CanStrengthenEquip() {
    if (!NewGuideMgr::IsModelOpen(E_UIREFINERY)) return false;
    for (int place = int(EEquipType::weapon); place <= int(EEquipType::boots); ++place) {
        const auto equip = Me().OnGetEquipedItem(EEquipType(place));
        if (equip && equip->GetStrengthenLevel() < Me().GetLevel() && equip->GetCost() <= float(Me().GetGold())) {
            return true;
        }
    }
    return false;
}

bool CanStrengthenSkill() {
    return NewGuideMgr::IsModelOpen(E_UISKILL) &&
           std::ranges::any_of(Me().skillComponentClient.AllSkills(), [](const ASkill& skill) {
               if (StaticFuns::UseForGuideTemp(skill.contentID)) return false;
               const SkillSteps next = StaticFuns::NextStep(skill);
               return next.count > 0 && StaticFuns::AllowsStep(skill, Me().GetLevel()) && next.gold <= Me().GetGold() &&
                      next.skillPoints <= Me().GetSkillPoint();
           });
}

constexpr struct {
    const char* name;
    bool (*isDue)();
} tips[] = {{"00Email", HasMail},
            {"01Haoyou", HasFriendChat},
            {"02Qianghua", CanStrengthenEquip},
            {"03Jineng", CanStrengthenSkill},
            {"04PVP", HasInvitation}};

}  // namespace

void UI_Main::RefreshNews() {
    for (const auto& [name, count, isShortened] : badges) {
        const Cell button(*Find(name));
        const int waiting = count();
        button.Show("Sprite", waiting > 0);
        button.SetText("Sprite", isShortened && waiting > 99 ? "99+" : std::to_string(waiting));
    }
    for (const auto& [name, isDue] : tips) Show(name, isDue());
    SetText("00Email", std::to_string(Mails()));
}

/// An open window of the conversation takes the lines first.
void UI_Main::FriendChatCb() { After(0, &UI_Main::RefreshNews); }

void UI_Main::OnPickFriendChat() {
    const std::vector<std::int64_t> friends = Me().friendComponentClient.GetFriendIDsChatting();
    const engine::Ref<engine::Node> chat = friends.empty() ? nullptr : Factory_UI::CreateUI(E_UICHAT);
    if (chat) chat->Send("SetFriend", friends.front());
}

void UI_Main::OnPvpTip() {
    const std::optional<ACommonInvite> invite = Me().PopCommonInvite();
    RefreshNews();
    if (!invite) return;
    const std::string name = PlainText(invite->inviterName);
    std::string question;
    if (invite->eType == EInvitation::pvp) {
        question = TemplateLocalText::Format("inviteContent", name, "pvp");
    } else if (invite->eType == EInvitation::team && !invite->inviteArgs.empty()) {
        const int levelID = typeParser::intParse(invite->inviteArgs[0], -1);
        const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(levelID);
        if (level) question = TemplateLocalText::Format("teamInvite", name, level->levelASubLevelName);
    }
    if (question.empty()) return;
    const auto answer = [&](EAnswer what) {
        return UI_SystemTip::Function(*this, &UI_Main::Answer, invite->eType, what, invite->inviterID);
    };
    UI_SystemTip::CreateTip(question, answer(EAnswer::accept), answer(EAnswer::refuse));
}

void UI_Main::Answer(EInvitation invitation, EAnswer answer, std::int64_t inviter) {
    if (inviter != 0) AClientApis::ResponseInviteRequest(invitation, answer, inviter);
}
