// Active points and contests as the local server counts and rewards them.
#include "core/typeParser.h"
#include "protocol/activities.h"
#include "protocol/friends.h"
#include "protocol/king.h"
#include "protocol/levels.h"
#include "protocol/missions.h"
#include "protocol/quiz.h"
#include "protocol/signin.h"
#include "server/RulesTest.h"

namespace {

class ContestsTest : public RulesTest {
protected:
    /// It is noon, so no day and no round ends by itself.
    ContestsTest() {
        constexpr int day = 24 * 3600;
        Wait(day + day / 2 - int(std::time(nullptr) % day));
    }

    AActivePointComponent Points() {
        AActivePointComponent points;
        points.ActivePointFromDBString(caller.Ask(CGActivePointStatusRequest{}).sStatus);
        return points;
    }
    void Talk(int times) {
        constexpr std::int64_t otto = 11;
        for (int i = 0; i < times; ++i) caller.Ask(CGFriendChatRequest{otto, "Hello!"});
    }
    void Wait(int seconds) {
        ahead += seconds;
        engine::ReplaceFile(folder / "clock.txt", std::to_string(ahead));
        Give("Energy 10");  // whatever is given, the clock is set before
    }
    void NextDay() { Wait(24 * 3600); }

    int ahead = 0;
};

TEST_F(ContestsTest, WhatIsDoneOftenEnoughBringsPointsAndTheyBringEachRewardOnceADay) {
    using enum GCActivePointRewardResult::EAPRewardResult;
    constexpr int first = 1, firstItem = 160009;
    const auto take = [&](int reward) { return caller.Ask(CGActivePointRewardRequest{reward}).eResult; };
    Talk(2);
    EXPECT_EQ(Points().CurrentActivePoint(), 0) << "friends count from the third time on";
    Talk(1);
    EXPECT_EQ(Points().CurrentActivePoint(), 5);
    EXPECT_EQ(take(first), NotEnoughAP);
    Give("Money 1000, VipLevel 15");
    for (int round = 0; round < 5; ++round) {
        caller.Ask(CGHeartBeatRequestData{});  // the next mission comes after the reply to the one before
        const auto updates = caller.Pushed<GCMissionUpdate>();
        for (const GCMissionUpdate& update : updates) {
            caller.Ask(CGCompleteMissionDirectlyRequest{update.contentID});
            caller.Ask(CGSubmitMissionRequest{update.contentID});
        }
    }
    EXPECT_EQ(Points().CurrentActivePoint(), 25);
    const int before = Me().Count(firstItem);
    EXPECT_EQ(take(first), Success);
    EXPECT_EQ(take(first), Failed) << "twice";
    EXPECT_EQ(take(99), Failed);
    EXPECT_EQ(Me().Count(firstItem), before + 1);
    EXPECT_TRUE(Points().IsGettedReward(first));
    NextDay();
    EXPECT_EQ(Points().CurrentActivePoint(), 0);
    EXPECT_FALSE(Points().IsGettedReward(first));
}

TEST_F(ContestsTest, TheQuizAsksThirtyTimesADayAndAWrongAnswerMakesWait) {
    using enum GCGuessWhatAnswerResult::EGuessWhatAnswerResult;
    std::map<int, bool> truths;
    std::ifstream table(std::filesystem::path(CONTENT) / "Configs/QuestionDecide.csv");
    for (std::string line; std::getline(table, line);) {
        const auto cells = typeParser::Split(line, ',');
        truths[typeParser::intParse(cells[0], 0)] = cells[1] == "1";
    }
    Wait(4 * 60);
    const auto status = [&] { return caller.Ask(CGGuessWhatStatusRequest{}); };
    const auto answer = [&](int question, bool isGood = true) {
        return caller.Ask(CGGuessWhatAnswerRequest{question, truths.at(question) == isGood}).eResult;
    };
    const std::vector<int> questions = typeParser::StringToArray(status().sQuestions, ',');
    ASSERT_EQ(std::set<int>(questions.begin(), questions.end()).size(), 30u);
    EXPECT_EQ(answer(questions[1]), Failed) << "it isn't its turn";
    EXPECT_EQ(answer(questions[0], false), Wrong);
    Wait(-5);
    EXPECT_EQ(answer(questions[1]), InColdTime);
    EXPECT_EQ(status().iColdTime, 5);
    Wait(10);
    EXPECT_EQ(status().iColdTime, 0);
    for (std::size_t i = 1; i < questions.size(); ++i) {
        EXPECT_EQ(answer(questions[i]), Right) << questions[i];
        EXPECT_EQ(answer(questions[i]), Failed) << "twice";
    }
    EXPECT_EQ(status().iAnswerQuestionNum, 30);
    EXPECT_EQ(status().iCorrectQuestionNum, 29);
    EXPECT_EQ(Points().CurrentActivePoint(), 10);
    NextDay();
    EXPECT_EQ(status().iAnswerQuestionNum, 0);
    EXPECT_NE(typeParser::StringToArray(status().sQuestions, ','), questions);
}

TEST_F(ContestsTest, TheQuizComesAndGoesButWhatWasAskedCanBeAnswered) {
    const auto questions = [&] { return caller.Ask(CGGuessWhatStatusRequest{}).sQuestions; };
    EXPECT_EQ(questions(), "");
    Wait(8 * 60);
    const int first = typeParser::StringToArray(questions(), ',').front();
    Wait(60);
    EXPECT_EQ(questions(), "");
    EXPECT_NE(caller.Ask(CGGuessWhatAnswerRequest{first, true}).eResult,
              GCGuessWhatAnswerResult::EGuessWhatAnswerResult::Failed);
}

TEST_F(ContestsTest, PlayersHearOfWhatTheyCanJoinButNotInAFightNorTooOften) {
    using enum GCActivityInform::EGCActivityInform;
    using State = GCActivityInform::EGCActivityInform;
    constexpr int forest = 10069;
    const auto told = [&](EActivity activity) {
        caller.Ask(CGHeartBeatRequestData{});
        std::vector<State> states;
        for (const GCActivityInform& inform : caller.Pushed<GCActivityInform>()) {
            if (inform.iActivityID == int(activity)) states.push_back(State(inform.iState));
        }
        return states;
    };
    Give("level 9");
    EXPECT_EQ(told(EActivity::WorldBoss).at(0), Start);
    EXPECT_TRUE(told(EActivity::MultiPvp).empty());
    Give("level 10");  // while it goes on
    std::vector<State> states{Start};
    EXPECT_EQ(told(EActivity::MultiPvp), states);
    for (const int minute : {2, 3, 4, 6, 12, 13, 14, 16, 23, 24, 26}) SetTime(minute);
    states.insert(states.end(), {EndPrepare, End, Prepare, Start, End, Prepare, Start, End, Start});
    EXPECT_EQ(told(EActivity::MultiPvp), states);
    caller.Ask(CGEnterLevelRequest{forest});
    SetTime(33);
    EXPECT_EQ(told(EActivity::MultiPvp), states) << "he fights";
    caller.Ask(CGLevelEndRequest{forest, 0});
    states.push_back(End);
    EXPECT_EQ(told(EActivity::MultiPvp), states);
    EXPECT_TRUE(told(EActivity::PVP1V1).empty()) << "at any time";
}

TEST_F(ContestsTest, OneOfEightWinsTheThroneAndEachIsPaidOnce) {
    using enum GCKingGameResult::ESection;
    using Entry = GCKingGamePrepareResult::EResult;
    const auto contest = [&] { return caller.Ask(CGKingGameRequest{}); };
    const auto signUp = [&] { return caller.Ask(CGKingGamePrepareRequest{}).eResult; };
    const auto left = [&] { return std::ranges::count(contest().lData, false, &KingGameData::bOut); };
    while (contest().eSection != Prepare) Wait(120);
    EXPECT_FALSE(caller.Ask(CGKingGameCheckRequest{CGKingGameCheckRequest::EType::Flower}).bSuccess) << "no king";
    EXPECT_EQ(signUp(), Entry::Success);
    EXPECT_TRUE(contest().bPrepared);
    for (const auto& [stage, players] : {std::pair(Eight, 8), {Four, 4}, {Two, 2}, {Final, 1}}) {
        Wait(120);
        EXPECT_EQ(contest().eSection, stage);
        EXPECT_EQ(contest().lData.size(), 8u);
        EXPECT_EQ(left(), players);
        EXPECT_EQ(signUp(), Entry::TimeOut);
    }
    const GCKingGameResult end = contest();
    EXPECT_EQ(end.kingGeneration, 1);
    EXPECT_EQ(end.kingID, std::ranges::find(end.lData, 1, &KingGameData::iRank)->avatarID);
    EXPECT_GT(end.myRank, 0);
    ASSERT_TRUE(end.bHasReward);
    const std::int64_t gold = Me().gold;
    EXPECT_TRUE(caller.Ask(CGKingGameFetchRewardRequest{}).bSuccess);
    EXPECT_FALSE(caller.Ask(CGKingGameFetchRewardRequest{}).bSuccess);
    EXPECT_EQ(caller.Pushed<GCGameMessage>().back().content, "king_reward");
    EXPECT_EQ(Me().gold, gold + 40000 / end.myRank);
}

TEST_F(ContestsTest, TheKingGetsAGiftADayAndFallsToWhoeverIsStronger) {
    using enum GCKingGameBetrayResult::EResult;
    const auto contest = [&] { return caller.Ask(CGKingGameRequest{}); };
    const auto usurp = [&] { return caller.Ask(CGKingGameBetrayRequest{}).eResult; };
    const auto give = [&](CGKingGameCheckRequest::EType gift) { return caller.Ask(CGKingGameCheckRequest{gift}); };
    EXPECT_EQ(usurp(), NoKing);
    while (contest().kingID == 0) Wait(120);
    if (contest().kingID == avatar) return;
    EXPECT_TRUE(give(CGKingGameCheckRequest::EType::Flower).bSuccess);
    const GCKingGameCheckResult again = give(CGKingGameCheckRequest::EType::Egg);
    EXPECT_FALSE(again.bSuccess);
    EXPECT_EQ(again.flowerNum, 1);
    EXPECT_EQ(again.eggNum, 0);
    EXPECT_EQ(Me().Count(160056), 1);
    EXPECT_EQ(Number(ParamNameDefs::KingGameCheck), 2) << "the next gift";

    EXPECT_EQ(usurp(), NotEnoughMoney);
    Give("Money 5000");
    EXPECT_EQ(usurp(), Success);
    EXPECT_EQ(contest().kingDefensed, 1);
    EXPECT_EQ(caller.Pushed<GCGameMessage>().back().content, "king_held");
    EXPECT_EQ(caller.Pushed<GCGameMessage>().back().lParams, std::vector<std::string>{contest().kingName});
    EXPECT_EQ(usurp(), InCold);
    Give("level 60");
    Wait(60);
    EXPECT_EQ(usurp(), Success);
    EXPECT_EQ(contest().kingID, avatar);
    EXPECT_TRUE(contest().isBetrayedKing);
    EXPECT_EQ(Number(ParamNameDefs::KingGameCheck), 1) << "another king";
    EXPECT_EQ(caller.Ask(CGKingGamePrepareRequest{}).eResult, GCKingGamePrepareResult::EResult::YouAreKing);
}

}  // namespace
