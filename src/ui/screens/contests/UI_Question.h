// The quiz: a statement, which the player calls right or wrong. A wrong answer makes him wait for the next one.
#pragma once

#include "ui/framework/UI_Base.h"

struct GCGuessWhatAnswerResult;
struct GCGuessWhatStatusResult;
struct struct_questions;

class UI_Question : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;
    void PerFrame() override;

    /// Whoever opens the screen tells it in the same call.
    void SetData(const GCGuessWhatStatusResult& state);

private:
    void Refresh();
    void AskOnceOpen();
    void OnAnswer(bool isRight);
    void guessWhatCb(const GCGuessWhatAnswerResult& answer);
    /// Nothing after the last one.
    const struct_questions* curQuestion() const;

    std::vector<int> questions;
    int iCurQuestion = 0;  // its place among them: so many were answered
    int iCorrectNum = 0;
    double fColdTime = 0;
};
