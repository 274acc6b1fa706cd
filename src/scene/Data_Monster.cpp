#include "scene/Data_Monster.h"

#include "engine/World.h"

void Data_Monster::SetHP(float value) {
    if (value < mHP) {
        ++SufferAttackCount;
        BloodReduceAmount += mHP - value;
    }
    mHP = std::max(value, 0.f);
}

engine::Ref<engine::Node> Data_Monster::Owner() {
    if (!mOwner) mOwner = engine::FirstTagged("Player");
    return mOwner;
}
