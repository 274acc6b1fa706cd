// The names of parameters that rules refer to.
#pragma once

#include <algorithm>
#include <string_view>

namespace ParamNameDefs {

/// The stats that count in a fight.
inline constexpr std::string_view sBattleParamName[] = {"phyatt", "phydef",  "skiatt", "skidef", "hp",
                                                        "crit",   "crires",  "trudam", "reddam", "phystr",
                                                        "skiint", "critdam", "mp"};
constexpr bool IsBattleParam(std::string_view name) {
    return std::find(std::begin(sBattleParamName), std::end(sBattleParamName), name) != std::end(sBattleParamName);
}

}  // namespace ParamNameDefs
