// The ranks: everybody there is, the best first.
#include "protocol/ranks.h"

#include "Rules.h"
#include "core/InitValueDefs.h"
#include "rules/Arena.h"

namespace {

std::int64_t ValueOf(const Avatar& avatar, ETopType ranks) {
    switch (ranks) {
        case ETopType::TopOfLevel: return avatar.GetLevel();
        case ETopType::TopOfFightPower: return avatar.GetFightPower();
        case ETopType::TopOfArena: return avatar.GetIntParamValue(ParamNameDefs::ArenaContinueWinNum);
        case ETopType::TopOfDevilCity: return avatar.GetMaxTowerCount();
    }
    return 0;
}

std::vector<People::Person> Ranked(ETopType ranks) {
    std::vector<People::Person> all = ranks == ETopType::TopOfArena ? Arena::Ladder() : People::All();
    std::ranges::stable_sort(all, std::greater(), [&](const People::Person& each) { return ValueOf(*each, ranks); });
    return all;
}

GCTopResult Top(Player&, const CGTopRequest& request) {
    GCTopResult result{request.eTopType};
    const std::vector<People::Person> all = Ranked(request.eTopType);
    const int rows = std::clamp(request.iNumPerPage, 1, InitValueDefs::TopDataNum);
    const std::size_t start = std::size_t(std::max(request.iPage, 1) - 1) * std::size_t(rows);
    for (std::size_t place = start; place < std::min(start + std::size_t(rows), all.size()); ++place) {
        const Avatar& each = *all[place];
        const ASuitComponent& suits = each.suitComponentClient;
        result.topItems.push_back({each.AvatarID,
                                   each.GetContentID(),
                                   each.AvatarName(),
                                   int(place) + 1,
                                   ValueOf(each, request.eTopType),
                                   {suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3()}});
    }
    return result;
}

GCTopMyRankResult TopMyRank(Player& player, const CGTopMyRankRequest& request) {
    const std::vector<People::Person> all = Ranked(request.eTopType);
    const auto me =
        std::ranges::find(all, player.avatar.AvatarID, [](const People::Person& each) { return each->AvatarID; });
    return {request.eTopType, int(me - all.begin()) + 1};
}

const Rules ranksRules{Top, TopMyRank};

}  // namespace
