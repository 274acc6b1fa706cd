// Small parts that several screens put on their widgets.
#pragma once

#include "engine/Binding.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "toolkit/UIEvents.h"

/// A text that fades in while it shrinks to its size; an empty one fades out.
class UI_Tooltip_Label : public engine::Behaviour {
public:
    void SetText(const std::string& text);
    void PerFrame() override;

private:
    float mTarget = 0, mCurrent = 0;  // 1: shown
};

/// Tells which link of the label was tapped; the empty text beside all links.
class LabelClickLink : public engine::Behaviour, public IClickable {
public:
    engine::Binding<const std::string&> delClick;
    void OnClick() override;
};

/// A button that can't be pressed twice in a row.
class UIArrowBtnSleep : public engine::Behaviour, public IClickable {
public:
    void OnClick() override;

private:
    void Wake();
};

/// A sprite that is as large as what the label says.
class UI_AutoBack : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    void FixBackSize();

private:
    engine::Ref<class UILabel> TargetLabel;
    engine::Ref<class UISprite> TargetSprit;
};

/// Takes a control over: what others have bound to it rests, and is back when this component goes.
class UI_Takeover : public engine::Behaviour, public IClickable {
public:
    ClickBinding onClick;

    void Created() override;
    void Removed() override;
    void OnClick() override;

private:
    std::vector<engine::Ref<engine::Component>> resting;
};

/// Counts down to a moment of the server's clock on its label, as "1:05:07".
class UI_Countdown : public engine::Behaviour {
public:
    std::vector<engine::Binding<>> onEnd;
    std::string before;    // the time, on the label
    bool isWhole = false;  // "00:05:07", also under an hour

    /// Also tells at once when nothing is left.
    void SetSeconds(double left);

    void PerFrame() override;

private:
    void Show();

    double end = 0;  // real time
    int shown = -1;  // seconds
};
