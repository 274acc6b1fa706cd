// What the player's taps on the ground do, and how the server learns where he is.
#pragma once

#include <limits>

#include "engine/Declaration.h"
#include "engine/Node.h"

class Input_Ctr : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);

    /// Nothing in a scene without a player's character.
    static engine::Ref<Input_Ctr> OfPlayer();

    void Created() override { StartMsgThread(); }

    // The server is told every five seconds, except while another scene's rules need it to hear nothing.

    void StartMsgThread();
    void ExitMsgThread() { Cancel(&Input_Ctr::PosSend); }
    virtual void PosSend() {}

    virtual void ClickFloor(engine::Vector3) {}
    virtual void DoubleClickFloor(engine::Vector3) {}
    /// After each step.
    virtual void MovingCallBack() {}

    /// Tells the server where the player's character is.
    static void Report(engine::Vector3 place, engine::Vector3 angles, bool isMoving = true);
    /// As its angles: only the place counts.
    static constexpr engine::Vector3 noRotation{0.00001f, 0.00001f, 0.00001f};
    /// And as its place: only the angles do.
    static constexpr float nowhere = std::numeric_limits<float>::denorm_min();
    /// What other clients report may be anything.
    static bool IsPlace(engine::Vector3 place);

protected:
    void MouseEffectPlay(engine::Vector3 point);

private:
    engine::Ref<engine::Node> MouseT;  // marks the tapped point
};

class Input_Ctr_City : public Input_Ctr {
public:
    void PosSend() override;
    void ClickFloor(engine::Vector3 point) override;
    /// To a townsman who was tapped from afar: he is tapped once more when he is near, unless the player goes
    /// elsewhere.
    void GoTo(class Npc_Task& npc);
    void MovingCallBack() override;

private:
    engine::Ref<Npc_Task> townsman;
};

/// In a fight: a tap walks, or turns to the point as far as the skill in use allows; a double tap rolls there.
class Input_Ctr_Dup : public Input_Ctr {
public:
    void ClickFloor(engine::Vector3 point) override;
    void DoubleClickFloor(engine::Vector3 point) override;

private:
    bool IsTapped(engine::Vector3 point);
};

/// Against other players, who must see each move at once.
class Input_Ctr_Net : public Input_Ctr_Dup {
public:
    bool Moving = false;  // with the stick
    void MovingCallBack() override;

private:
    double curTime = 0;  // of the last report, in real time
};
