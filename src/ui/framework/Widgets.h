// Small parts that several screens put on their widgets.
#pragma once

#include "engine/Binding.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UITweener.h"

class Cell;

/// A text that fades in while it shrinks to its size; an empty one fades out. It comes to the pointer: the text begins
/// at the node and goes to the right and downwards, and its background stays within the window. Only what it is told
/// before its first frame shows where the layout has it.
class UI_Tooltip_Label : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    engine::Ref<class UILabel> text;         // without one: the first below
    engine::Ref<class UISprite> background;  // becomes as large as the text; there needn't be any
    float appearSpeed = 10;
    bool scalingTransitions = true;  // else it only fades

    void SetText(const std::string& shown);
    void SetAlpha(float alpha);

    void FirstFrame() override { mPos = node.localPosition; }
    void PerFrame() override;

private:
    void FitBackground();
    void GoToPointer();

    float mTarget = 0, mCurrent = 0;  // 1: shown
    engine::Vector3 mPos;             // where it comes to rest
    engine::Vector2 mSize;            // with its background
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
    bool CallsOnRealTime() const override { return true; }
    void Wake();
};

/// Gives its label the text of a key.
class I18NUtils : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("key", &I18NUtils::Key); }
    void Created() override;

private:
    std::string Key;
};

/// Moves its node some way from where it is.
class TweenPositionEx : public TweenPosition {
public:
    static void Declare(engine::Declaration& declare);
    enum TweenStyle { Left = 1, Right = 2, Up = 4, Down = 8 };  // bits: 5 is to the left and up

    float tweenDuration = 0;  // seconds
    int tweenDistance = 0;

    /// With the one that the node has, if there is any.
    static engine::Ref<TweenPositionEx> Begin(engine::Node& target, int style);
};

/// Sends them off at a click.
class TweenStarter : public engine::Behaviour, public IClickable {
public:
    static void Declare(engine::Declaration& declare);

    std::vector<engine::Ref<engine::Node>> targets;
    int style = TweenPositionEx::Left;

    void OnClick() override;
};

/// Lets the background "BG" end below the table "1Tips_add". Its upper edge stays.
void SetBackHeight(const Cell& screen);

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
