// The levels that an avatar has been through.
#pragma once

#include <map>
#include <string>
#include <string_view>

struct ALevelInfo {
    int id = 0, curStarNum = 0;
    int dailyTime = 0;  // how often today

    std::string ToDBString() const;
};

class ALevelComponent {
public:
    /// "101,3,2:102,1,0" tells number, stars and times of each level. Those it leaves out stay as they are.
    void Init(std::string_view sLevelDatas);
    /// Nothing for a level that the avatar hasn't been through.
    const ALevelInfo* FindLevelInfo(int id) const;

    std::map<int, ALevelInfo> lLevels;  // by number
};
