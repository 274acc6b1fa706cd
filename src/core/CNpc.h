// Descriptions of townsmen and of the figures of a level.
#pragma once

#include <string>

#include "engine/Math.h"

struct CCityNpc {
    enum class mCityNpcType { Null = 1, FB = 2, Shop = 3 };

    int cityNpcId = 0;
    mCityNpcType cityNpcType = mCityNpcType::Null;
    std::string cityNpcFuncitonTxt;
    std::string cityNpcTalk;
    engine::Vector3 cityNpcPos;
    std::string cityNpcPic;
};

struct CNpc {
    enum class mNpcType { Enemy = 1, Boos = 2, NoActivityNpc = 3, TalkNpc = 4 };

    int npcId = 0;
    mNpcType npcType = mNpcType::Enemy;
    engine::Color npcColor;
    std::string npcName;
    int npcLevel = 0;
    std::string npcModelName;
};
