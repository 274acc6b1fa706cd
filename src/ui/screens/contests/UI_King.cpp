/*
 * Shows a contest that the server reports and sends the player's wishes back. AskForContest runs
 * at the start, every five seconds and after some of the events; its answer arrives in
 * OnKingResult, which redraws the king, the award, the bracket and the button if something has
 * changed. `shown` holds the last contest for that comparison. `HasAward` decides whether the one
 * button signs up or fetches a reward.
 */
#include "ui/screens/contests/UI_King.h"

#include "actors/ModelManager.h"
#include "core/EventDefs.h"
#include "core/InitValueDefs.h"
#include "data/Honours.h"
#include "data/Items.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "results/FightEvents.h"
#include "results/Tips.h"
#include "toolkit/Markup.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/UI_SystemTip.h"

using enum GCKingGameResult::ESection;

namespace {

const char* StageName(GCKingGameResult::ESection stage) {
    switch (stage) {
        case Prepare: return "jieduanbaoming";
        case Eight: return "baqiang";
        case Four: return "siqiang";
        case Two: return "juesai";
        default: return "zuizhongguowang";
    }
}

}  // namespace

void UI_King::FirstFrame() {
    constexpr float period = 5;
    OnClick("Buttons_Good", &UI_King::Check, CGKingGameCheckRequest::EType::Flower);
    OnClick("Buttons_Bad", &UI_King::Check, CGKingGameCheckRequest::EType::Egg);
    OnClick("Buttons_Baoming", &UI_King::Baoming);
    OnClick("Buttons_Cuanwei", &UI_King::CuanWei);
    Listen(EventDefs::KingResult, &UI_King::OnKingResult);
    Listen(EventDefs::KingHandUp, &UI_King::OnKingHandUp);
    Listen(EventDefs::KingFlowerAndEgg, &UI_King::OnKingFlowerAndEgg);
    Listen(EventDefs::KingAward, &UI_King::OnKingAward);
    // A betrayal brings no data that is used here: the contest is asked for anew, and OnKingResult
    // shows what has become of it.
    Listen(EventDefs::KingBetray, &UI_King::AskForContest);
    Listen(EventDefs::ParamUpdateEvent, &UI_King::ShowAward);
    AskForContest();
    Every(period, period, &UI_King::FollowRounds);
}

// ---- how things stand

void UI_King::AskForContest() { AskAgainUnless(AClientApis::KingGameRequest(), &UI_King::AskForContest); }

/// Under a name of its own, since whoever asks cancels what was to ask later.
void UI_King::FollowRounds() { AskForContest(); }

void UI_King::OnKingResult(const GCKingGameResult& contest) {
    // Set before the comparison, because Baoming clears it by itself: an answer equal to the one
    // shown must still be able to bring it back.
    HasAward = contest.bHasReward;
    // `shown` is empty at first and so equals no contest, which makes the first answer draw
    // everything.
    if (shown == contest) return;
    shown = contest;
    ShowKing(contest);
    ShowAward();
    SetText("Label_daoji", GetText(StageName(contest.eSection)));
    ShowBracket(contest);
    if (contest.eSection != Prepare) {
        StateBaoMing(HasAward ? "lingjiang" : nullptr);
    } else {
        // While people sign up, having done so decides the text first, then a waiting reward, and
        // only then the invitation to join. In the other stages the button is there for a reward
        // alone.
        StateBaoMing(contest.bPrepared ? "yibaoming" : HasAward ? "lingjiang" : "king_join");
    }
}

void UI_King::ShowKing(const GCKingGameResult& contest) {
    const bool isThere = contest.kingID != 0;
    for (const char* const button : {"Buttons_Good", "Buttons_Bad"}) StaticFuns::EnableObject(Find(button), isThere);
    // Needs a king to betray, and the player can't be that king himself.
    StaticFuns::EnableObject(Find("Buttons_Cuanwei"), isThere && contest.kingID != Me().AvatarID);
    SetText("KingName", isThere ? PlainText(contest.kingName) : "");
    SetText("KingTitle", isThere ? TemplateLocalText::Format("junwanglidai", contest.kingGeneration) : "");
    SetText("KingTitle_Next", TemplateLocalText::Format("junwangnext", contest.kingGeneration + 1));
    if (isThere) {
        Hide("Label_state");
        // The same method takes the answer to a gift. The `true` stands for success, so only the
        // counts are written and no tip appears.
        OnKingFlowerAndEgg({true, contest.flowerNum, contest.eggNum});
        SetText("Label_cuanwei", contest.isBetrayedKing ? fmt::format("[ff0000]{}[-]", GetText("betrayedKing"))
                                                        : GetText("beicuanwei") + std::to_string(contest.kingDefensed));
    }
    if (contest.kingContentID != 0) {
        ModelManager::InitModelWithSuit(
            Find("Avatar"), SuitPack(contest.kingContentID, contest.kingSuit1, contest.kingSuit2, contest.kingWing));
    }
}

/// What the next gift to the king brings.
void UI_King::ShowAward() {
    // A parameter of 0 looks up award 1, one of 3 looks up award 3. Without an award or its item
    // the label keeps its text.
    const int next = std::max(Me().GetIntParamValue(ParamNameDefs::KingGameCheck), 1);
    const AKingGameCheckData* const award = TemplateKingAward::Instance().GetKingAward(next);
    const AContentBase* const item = award ? FindItem(award->rewardID) : nullptr;
    if (item) SetText("Label_Jiangli", TemplateLocalText::Format("king_gift", item->m_sName, award->rewardNum));
}

/// Whoever of two isn't out yet, or has come further: then he has a lower rank, unless a server doesn't tell it.
const KingGameData& UI_King::WinnerOf(const KingGameData& one, const KingGameData& other) {
    // If both are still in, the first is taken. If both are out with ranks 3 and 6, the one with 3
    // is taken; with equal ranks it is the second.
    return !one.bOut || (other.bOut && one.iRank < other.iRank) ? one : other;
}

/// The pairs stand beside each other in the list. The last two are named after their half of it.
void UI_King::ShowBracket(const GCKingGameResult& contest) {
    for (const int round : {8, 4, 2}) {
        for (int place = 1; place <= round; ++place) SetInfo(round, place, {});  // another contest may stand there
    }
    if (contest.eSection == Prepare) return;
    const std::vector<KingGameData>& all = contest.lData;
    // Holds places in `all` and not the contestants themselves, since the final needs to know
    // which half of the list somebody comes from.
    std::vector<std::size_t> left;
    for (std::size_t i = 0; i < std::min<std::size_t>(all.size(), 8); ++i) {
        SetInfo(8, int(i) + 1, all[i]);
        if (!all[i].bOut) left.push_back(i);
    }
    if (contest.eSection == Four) {
        for (std::size_t i = 0; i < std::min<std::size_t>(left.size(), 4); ++i) SetInfo(4, int(i) + 1, all[left[i]]);
    }
    if (contest.eSection != Two && contest.eSection != Final) return;
    // Pairs are 0 and 1, 2 and 3, and so on: the pair at 4 and 5 fills place 3 of the four.
    // Testing `i + 1` leaves out a last one who has no partner.
    for (std::size_t i = 0; i + 1 < std::min<std::size_t>(all.size(), 8); i += 2) {
        SetInfo(4, int(i / 2) + 1, WinnerOf(all[i], all[i + 1]));
    }
    // One left means that the contest is decided. A king at index 5 comes from the second half and
    // gets place 2, so the runner-up gets place 1. The runner-up is looked for by rank, which is
    // relied on only if the king himself has rank 1.
    if (left.size() == 1) {
        const KingGameData& king = all[left[0]];
        const auto second = std::ranges::find(all, 2, &KingGameData::iRank);
        if (king.iRank == 1 && second != all.end()) SetInfo(2, left[0] >= 4 ? 1 : 2, *second);
        return SetInfo(2, left[0] >= 4 ? 2 : 1, king);
    }
    // With two left the final is still open, and they stand in the order of the list.
    for (std::size_t i = 0; i < std::min<std::size_t>(left.size(), 2); ++i) SetInfo(2, int(i) + 1, all[left[i]]);
}

void UI_King::SetInfo(int round, int place, const KingGameData& contestant) {
    // An avatarID of 0 marks an empty place, such as the `{}` that ShowBracket passes to clear
    // one: it gets a question mark and no picture.
    const bool isKnown = contestant.avatarID != 0;
    // The layout must hold a node for each place of each round: "4-3" is the third of the four.
    const Cell slot = *Find(fmt::format("{}-{}", round, place));
    slot.SetText("Label", isKnown ? "" : "?");
    slot.SetText("Label_name", PlainText(contestant.avatarName));
    slot.SetSprite("Sprite_name", isKnown ? fmt::format("Head0{}", contestant.avatarContentID) : "");
    for (const char* const part : {"Sprite_name", "Sprite"}) {
        StaticFuns::GrayImage(*slot.Find<UISprite>(part), !contestant.bOut);
    }
}

/// Without a text there is no button.
void UI_King::StateBaoMing(const char* key) {
    Show("Buttons_Baoming", key);
    if (key) SetText("Buttons_Baoming", GetText(key));
}

// ---- what the player does

void UI_King::Check(CGKingGameCheckRequest::EType gift) { AClientApis::KingGameCheckRequest(gift); }

void UI_King::OnKingFlowerAndEgg(const GCKingGameCheckResult& gifts) {
    if (!gifts.bSuccess) CommonTip("guowangqiandao");
    SetText("Label_xianhua", GetText("xianhua") + std::to_string(gifts.flowerNum));
    SetText("Label_jidan", GetText("jidan") + std::to_string(gifts.eggNum));
}

/// A reward that waits comes first, and once.
void UI_King::Baoming() {
    if (!HasAward) {
        AClientApis::KingGamePrepareRequest();
    } else if (AClientApis::KingGameFetchRewardRequest()) {
        HasAward = false;
        AskForContest();
    }
}

/// Whoever comes too late sees what goes on by now.
void UI_King::OnKingHandUp(const GCKingGamePrepareResult& result) {
    using enum GCKingGamePrepareResult::EResult;
    if (result.eResult == Success) StateBaoMing("yibaoming");
    if (result.eResult == TimeOut) AskForContest();
}

void UI_King::OnKingAward(bool isTaken) {
    if (isTaken) StaticFuns::GrayImage(*Find<UISprite>("Buttons_Baoming"), false);
}

// Nothing is sent yet: the tip names the cost, and its confirmation calls GoCuanWei.
void UI_King::CuanWei() {
    UI_SystemTip::CreateTip(TemplateLocalText::Format("cuanweixiaohao", InitValueDefs::cKingGameBetrayCost),
                            {*this, &UI_King::GoCuanWei});
}
void UI_King::GoCuanWei() { AClientApis::KingGameBetrayRequest(); }
