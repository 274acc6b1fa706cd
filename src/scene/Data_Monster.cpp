/*
 * Keeps a monster's life and damage tally, and finds whom it follows.
 */
#include "scene/Data_Monster.h"

#include "scene/Data_SceneObjs.h"

void Data_Monster::SetHP(float value) {
    if (value < mHP) {
        ++SufferAttackCount;
        // A fall from 50 to -10 adds 60, though life stops at 0.
        BloodReduceAmount += mHP - value;
    }
    mHP = std::max(value, 0.f);
}

engine::Ref<engine::Node> Data_Monster::Owner() {
    if (!mOwner) mOwner = StaticFuns::GetSelfObject();
    return mOwner;
}
