// What the fight power of an avatar is made of. The server reckons the total with it, and the city shows the shares.
#pragma once

class AAvatarCommon;
class AEquip;

struct FightPowerShares {
    double equip = 0;                   // with these two:
    double diamond = 0, sculpture = 0;  // what its gems and its sculptures add
    double skill = 0, astral = 0, suit = 0;

    double All() const { return equip + skill + astral + suit; }
};

FightPowerShares GetFightPowerShares(const AAvatarCommon& avatar);
/// What the piece adds to whoever wears it.
double GetFightPower(const AEquip& equip);
/// Once it is strengthened to that level.
double GetFightPower(const AEquip& equip, int strengthenLevel);
