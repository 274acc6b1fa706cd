// What missions bring, as all their screens show it.
#pragma once

#include <span>
#include <utility>

#include "ui/framework/Cell.h"

/// The cells of "AwardList": items with their level, money without.
void ShowMissionRewards(const Cell& screen, std::span<const std::pair<int, int>> rewards);
