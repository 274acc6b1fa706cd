// Who has asked whom to come along: to a duel, or into a team.
#pragma once

#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "Clock.h"

class Invitations {
public:
    /// They hold for so many seconds.
    explicit Invitations(std::int64_t patience) : patience(patience) {}

    /// Once more before he has answered leaves him no more time.
    void Add(std::int64_t inviter, std::int64_t invited) {
        std::int64_t& asked = since[{inviter, invited}];
        if (Now() > asked + patience) asked = Now();
    }
    /// He answers, once. False when he hasn't been asked, or too long ago.
    bool Take(std::int64_t inviter, std::int64_t invited) {
        const auto asked = since.extract({inviter, invited});
        return asked && Now() <= asked.mapped() + patience;
    }
    /// Those that nobody has answered in time, as inviter and invited. Each is given once.
    std::vector<std::pair<std::int64_t, std::int64_t>> TakeLapsed() {
        std::vector<std::pair<std::int64_t, std::int64_t>> lapsed;
        std::erase_if(since, [&](const auto& each) {
            const bool isOver = Now() > each.second + patience;
            if (isOver) lapsed.push_back(each.first);
            return isOver;
        });
        return lapsed;
    }
    /// He wants nobody to come any more.
    void Withdraw(std::int64_t inviter) {
        std::erase_if(since, [&](const auto& each) { return each.first.first == inviter; });
    }

private:
    const std::int64_t patience;
    std::map<std::pair<std::int64_t, std::int64_t>, std::int64_t> since;
};
