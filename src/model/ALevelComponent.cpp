#include "model/ALevelComponent.h"

#include <fmt/format.h>

#include "core/typeParser.h"
#include "data/DataSet.h"

std::string ALevelInfo::ToDBString() const { return fmt::format("{},{},{}", id, curStarNum, dailyTime); }

void ALevelComponent::Init(std::string_view sLevelDatas) {
    for (const std::string_view record : typeParser::Split(sLevelDatas, ':')) {
        const std::vector<int> numbers = typeParser::StringToArray(record, ',');
        if (numbers.size() >= 3) lLevels[numbers[0]] = {numbers[0], numbers[1], numbers[2]};
    }
}

const ALevelInfo* ALevelComponent::FindLevelInfo(int id) const { return FindIn(lLevels, id); }
