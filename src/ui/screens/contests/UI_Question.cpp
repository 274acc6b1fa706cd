/*
 * Runs a quiz from a list of question ids and a place in it. SetData brings the list, the counts
 * and any wait that is left; OnAnswer sends the player's choice, and guessWhatCb moves on by the
 * result. Each of these changes ends in Refresh, which derives the texts and buttons from the
 * fields. PerFrame counts the wait down, and AskOnceOpen asks for the state as long as there are
 * no questions.
 */
#include "ui/screens/contests/UI_Question.h"

#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/quiz.h"
#include "ui/framework/UI_SystemNotice.h"

namespace {

constexpr char answerKey[] = "questionsReward";  // of the notice that tells about an answer

}  // namespace

void UI_Question::Declare(engine::Declaration& declare) { declare.Answer("SetData", &UI_Question::SetData); }

void UI_Question::FirstFrame() {
    OnClick("wrongBtn", &UI_Question::OnAnswer, false);
    OnClick("rightBtn", &UI_Question::OnAnswer, true);
    Listen(EventDefs::GuessGameAnwserEvent, &UI_Question::guessWhatCb);
    Every(1, 1, &UI_Question::AskOnceOpen);
    Refresh();
}

void UI_Question::SetData(const GCGuessWhatStatusResult& state) {
    for (const std::string_view id : typeParser::Split(state.sQuestions, ',')) {
        // Entries that yield no positive number are dropped: "12,0,7" leaves 12 and 7.
        if (const int question = typeParser::intParse(id, -1); question > 0) questions.push_back(question);
    }
    iCurQuestion = state.iAnswerQuestionNum;
    iCorrectNum = state.iCorrectQuestionNum;
    fColdTime = state.iColdTime;
    Refresh();
}

const struct_questions* UI_Question::curQuestion() const {
    // With ten questions the places run from 0 to 9. At 10 all are answered, and the null makes
    // Refresh say that the quiz is complete.
    const bool isThere = iCurQuestion >= 0 && iCurQuestion < int(questions.size());
    return isThere ? TemplateQuestions::Instance().GetData(questions[std::size_t(iCurQuestion)]) : nullptr;
}

void UI_Question::Refresh() {
    const struct_questions* const question = curQuestion();
    const bool isCold = fColdTime > 0;
    SetText("labelTotal", std::to_string(InitValueDefs::GWQestionNum));
    SetText("labelProcess", std::to_string(iCurQuestion));
    SetText("labelRight", std::to_string(iCorrectNum));
    for (const char* const button : {"wrongBtn", "rightBtn"}) Show(button, !isCold && !questions.empty());
    // The later texts overrule the earlier ones: a wait hides the question, and also the notice
    // that the quiz is closed.
    std::string text = question ? question->content : GetText("questionsComplete");
    if (questions.empty()) {
        text = TemplateLocalText::Format("questionsClosed", AActivityManagerClient::HourOf(EActivity::GuessWhat));
    }
    if (isCold) {
        text =
            TemplateLocalText::Format("questionsCold", Utils_MoneyFormate::GetFormatedTimeValue(int(fColdTime), true));
    }
    SetText("labelContent", text);
}

/// Whoever has come too early waits for the answer, which opens the screen anew.
void UI_Question::AskOnceOpen() {
    const auto quiz = Me().activityManager.GetActivityByType(EActivity::GuessWhat);
    const bool isOpen = quiz && quiz->eSection == EActivitySection::Running;
    // Runs every second, so it must not ask again while an earlier request is still without its
    // answer.
    if (questions.empty() && isOpen && !net::IsOwed<CGGuessWhatStatusRequest>()) AClientApis::ActivityGuessWhatStatus();
}

void UI_Question::PerFrame() {
    // The frame in which the time falls to 0 or below still refreshes, which brings the buttons
    // back; after that nothing is done here.
    if (fColdTime <= 0) return;
    fColdTime -= engine::Time().realDelta;
    Refresh();
}

void UI_Question::OnAnswer(bool isRight) {
    if (const struct_questions* const question = curQuestion()) {
        AClientApis::ActivityGuessWhatAnswer(question->id, isRight);
    }
}

void UI_Question::guessWhatCb(const GCGuessWhatAnswerResult& answer) {
    using enum GCGuessWhatAnswerResult::EGuessWhatAnswerResult;
    // Only a judged answer moves on. The local counts follow the server's result, so no new state
    // has to be fetched for the next question.
    if (answer.eResult == Right || answer.eResult == Wrong) ++iCurQuestion;
    if (answer.eResult == Right) ++iCorrectNum;
    if (answer.eResult == Wrong) fColdTime = InitValueDefs::GWWrongColdTime;
    // What the answer before has brought is no news any more.
    const engine::Ref<UI_SystemNotice> notices = UI_SystemNotice::Instance();
    if (notices) notices->RemoveNotices(answerKey);
    if (notices && answer.eResult == Wrong) notices->AddSystemNotice(GetText("questionsWrong"), answerKey);
    if (answer.eResult == Failed) AClientApis::ActivityGuessWhatStatus();  // another day has others
    Refresh();
}
