// The quiz: thirty statements a day, true or false. Whoever has them before him may answer them in his own time.
#include <fmt/ranges.h>

#include "Clock.h"
#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "protocol/quiz.h"
#include "rules/Missions.h"
#include "rules/Timetable.h"
#include "tables/Table.h"

using InitValueDefs::GWQestionNum;
using InitValueDefs::GWWrongColdTime;
using nlohmann::json;

namespace {

struct Statement {
    int id = 0;
    bool isTrue = false;
};
const std::vector<Statement>& Statements() {
    static const TableFormat<Statement> format{{"QuestionDecide", Variant::Language},
                                               {{0, &Statement::id}, {1, &Statement::isTrue}}};
    static const auto all = [] {
        std::vector<Statement> statements;
        Read(format, [&](const Statement& each) { statements.push_back(each); });
        return statements;
    }();
    return all;
}

/// {"questions": [12, 40, ...], "answered": 3, "right": 2, "coldUntil": 1924990000}
json& QuizOfToday(Avatar& avatar) {
    const bool isNew = avatar.StartsDay("quizDay");
    json& quiz = avatar.notes["quiz"];
    if (!isNew) return quiz;
    // None of yesterday's: a client may still show one, and its answer isn't for today.
    const auto yesterday = quiz.is_object() ? quiz.at("questions").get<std::vector<int>>() : std::vector<int>();
    std::vector<int> fresh;
    for (const Statement& each : Statements()) {
        if (std::ranges::find(yesterday, each.id) == yesterday.end()) fresh.push_back(each.id);
    }
    json questions = json::array();
    for (const int place : ApiRandom::GetRandom(0, int(fresh.size()) - 1, GWQestionNum)) {
        questions.push_back(fresh[std::size_t(place)]);
    }
    quiz = {{"questions", questions}, {"answered", 0}, {"right", 0}, {"coldUntil", 0}};
    return quiz;
}

std::int64_t ColdTime(const json& quiz) {
    return GWWrongColdTime - SecondsSince(quiz.at("coldUntil").get<std::int64_t>() - GWWrongColdTime);
}

GCGuessWhatStatusResult QuizStatus(Player& player, const CGGuessWhatStatusRequest&) {
    if (!Timetable::IsRunning(EActivity::GuessWhat)) return {};
    const json& quiz = QuizOfToday(player.avatar);
    return {fmt::format("{}", fmt::join(quiz.at("questions").get<std::vector<int>>(), ",")), quiz.at("answered"),
            quiz.at("right"), int(std::clamp<std::int64_t>(ColdTime(quiz), 0, GWWrongColdTime))};
}

/// One after the other brings experience, gold and energy.
GCGuessWhatAnswerResult Reward(Player& player, int right) {
    using enum GCGuessWhatAnswerResult::EGuessWhatRewardType;
    using enum GCGuessWhatAnswerResult::EGuessWhatAnswerResult;
    constexpr int experience = 50, gold = 5000, energy = 1;
    switch (right % 3) {
        case 1: player.AddExperience(experience); return {Right, Exp, experience};
        case 2: player.avatar.AddParamValue(ParamNameDefs::Gold, gold, true); return {Right, Gold, gold};
        default: player.avatar.AddParamValue(ParamNameDefs::Energy, energy, true); return {Right, Energy, energy};
    }
}

GCGuessWhatAnswerResult Answer(Player& player, const CGGuessWhatAnswerRequest& request) {
    using enum GCGuessWhatAnswerResult::EGuessWhatAnswerResult;
    json& quiz = QuizOfToday(player.avatar);
    const json& questions = quiz.at("questions");
    const auto answered = quiz.at("answered").get<std::size_t>();
    if (answered >= questions.size() || questions.at(answered) != request.iQuestionID) return {Failed};
    if (ColdTime(quiz) > 0) return {InColdTime};
    const auto statement = std::ranges::find(Statements(), request.iQuestionID, &Statement::id);
    if (statement == Statements().end()) return {Failed};
    quiz["answered"] = answered + 1;
    Missions::Done(player, EMissionConditionType::Answer);
    if (statement->isTrue != request.bAnswer) {
        quiz["coldUntil"] = Now() + GWWrongColdTime;
        return {Wrong};
    }
    const int right = quiz.at("right").get<int>() + 1;
    quiz["right"] = right;
    return Reward(player, right);
}

const Rules quizRules{QuizStatus, Answer};

}  // namespace
