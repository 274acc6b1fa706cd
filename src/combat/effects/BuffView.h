// Shows the buffs of a monster, and gives it the marks that go with them.
#pragma once

#include <string>

#include "engine/Node.h"

class Buff_Base : public engine::Behaviour {
public:
    void AddBuff(int buffID);

    void PerFrame() override;

private:
    void AddBuffSucess(int buffID);
    void RemoveBuffSucess(int buffID);
};
