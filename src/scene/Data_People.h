// A player's body: his life is that of his avatar.
#pragma once

#include "scene/Data_Body.h"

class AAvatarClient;
struct PlayerMusicStruct;

class Data_People : public Data_Body {
public:
    bool Joystick = true;          // moved with the stick, not by taps
    bool IsTouchJoystick = false;  // the stick is held
    engine::Vector3 JoyStickPos;   // and points there
    bool IsOperateCamera = false;  // its skills may shake the picture

    std::shared_ptr<AAvatarClient> avatarInstance() const;

    float HP() const override;
    void SetHP(float value) override;
    float HPMax() const override;
    std::string ShowName() const override;

    /// Of the four steps of a normal attack, 0 to 3; it goes round.
    int CurAttackAction() const { return mCurAttackAction; }
    void SetCurAttackAction(int step) { mCurAttackAction = step < 0 ? 3 : step > 3 ? 0 : step; }

    /// The sounds of its profession, or nothing.
    const PlayerMusicStruct* Music() const;

private:
    int mCurAttackAction = 0;
};
