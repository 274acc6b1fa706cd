// Widgets that move, grow, turn and fade by themselves. They run on real time while they are enabled, from where they
// are; one that comes to its end switches itself off and tells so after all tweens of the frame have run.
#pragma once

#include <string>
#include <vector>

#include "engine/Binding.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

class UITweener : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);

    float duration = 1;  // seconds; 0 or less jumps to the end
    float delay = 0;
    std::string style = "once";  // or loop, or pingpong: there and back without end
    std::vector<engine::Binding<>> onFinished;

    void PlayForward() { Play(true); }
    void Replay() {
        ResetToBeginning();
        PlayForward();
    }
    /// Towards its end, or back to its beginning.
    void Play(bool isForward);
    /// Shows the beginning; it goes on if it is enabled.
    void ResetToBeginning();

    float Factor() const { return factor; }

    /// True when it has come to its end.
    bool Advance(float seconds);

    void Enabled() override;
    void Disabled() override;

protected:
    /// Shows the state between the beginning, 0, and the end, 1.
    virtual void Apply(float factor) = 0;

private:
    float factor = 0;
    float waited = 0;
    bool isForward = true;
};

/// Once a frame.
void RunTweens();

class TweenPosition : public UITweener {
public:
    static void Declare(engine::Declaration& declare);
    engine::Vector3 from, to;  // local

protected:
    void Apply(float factor) override;
};

class TweenScale : public UITweener {
public:
    static void Declare(engine::Declaration& declare);
    engine::Vector3 from{1, 1, 1}, to{1, 1, 1};

protected:
    void Apply(float factor) override;
};

class TweenRotation : public UITweener {
public:
    static void Declare(engine::Declaration& declare);
    engine::Vector3 from, to;  // in degrees, so that a whole turn is possible

protected:
    void Apply(float factor) override;
};

/// Of all widgets from the node down.
class TweenColor : public UITweener {
public:
    static void Declare(engine::Declaration& declare);
    engine::Color from, to;

protected:
    void Apply(float factor) override;
};

class TweenAlpha : public UITweener {
public:
    static void Declare(engine::Declaration& declare);
    float from = 1, to = 1;

protected:
    void Apply(float factor) override;
};

/// From one node's place to another's.
class TweenTransform : public UITweener {
public:
    static void Declare(engine::Declaration& declare);
    engine::Ref<engine::Node> from, to;

protected:
    void Apply(float factor) override;
};

/// A set of tweens that are played together; switched off it plays none.
class UIPlayTween : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);
    std::vector<engine::Ref<UITweener>> tweens;  // empty: all from its node down

    void Play(bool isForward);
};
