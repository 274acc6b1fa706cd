#include "rules/City.h"

#include <chrono>

#include "Rules.h"
#include "Trouble.h"
#include "rules/Battles.h"
#include "rules/Companions.h"
#include "rules/Friends.h"
#include "rules/Levels.h"

using namespace ParamNameDefs;

namespace {

using Person = GCMoveResultData::GCSyncAvatarInfo;

constexpr int cityMap = 1;
constexpr float ground = 1.5f;
constexpr std::chrono::seconds period{2};  // between two walks

struct Walker {
    std::int64_t companion;
    std::vector<std::pair<float, float>> places;  // x and z, one after the other
};
/// They keep to the north of the entrance, since the camera looks at whoever stands there from the south.
const std::vector<Walker> walkers = {
    {11, {{-7, -4}, {7, -4}, {9, 1}, {3, 8}, {-7, 4}}},
    {12, {{5, 12}, {-9, 13}, {-9, 0}, {-5, -3}, {8, -3}}},
    {13, {{-8, 18}, {-4, 6}, {-8, -1}, {7, -2}, {4, 5}}},
};
/// Comes and goes as the tours want it.
const Walker visitor{14, {{3, -9}, {-4, -9}}};

std::size_t walks = 0;
bool isVisited = false;

Person At(const Walker& walker, std::size_t step) {
    Person person = City::ToPerson(*Companions::Find(walker.companion));
    std::tie(person.targetX, person.targetZ) = walker.places[step % walker.places.size()];
    person.targetY = ground;
    person.bMoving = true;
    return person;
}

/// Not in a fight of players. Who is in a level hears of the others, to know them when he is back.
bool IsThere(const Player& player) { return player.avatar.mapData.mapID == cityMap; }
bool IsSeen(const Player& player) { return IsThere(player) && !Levels::IsIn(player.avatar); }

/// Not so for what is no number.
bool IsInCity(std::initializer_list<float> place) {
    constexpr float farthestPlace = 999;
    return std::ranges::all_of(place, [](float each) { return std::abs(each) <= farthestPlace; });
}

/// Where he was last. Whoever comes for the first time, or finds another one in his place at the entrance, stands
/// beside those who are there.
engine::Vector3 PlaceOf(const Player& player, engine::Vector3 last) {
    constexpr float apart = 1.5f;
    const auto isFree = [&](engine::Vector3 place) {
        return std::ranges::none_of(Player::All(), [&](const auto& each) {
            const Player& other = *each.second;
            const AMapData& at = other.avatar.mapData;
            return &other != &player && IsThere(other) && Distance({at.x, place.y, at.z}, place) < apart / 2;
        });
    };
    const bool isAtEntrance = last == engine::Vector3() || Distance(last, cityEntrance) <= 2 * apart;
    if (!isAtEntrance || (last != engine::Vector3() && isFree(last))) return last;
    for (const float side : {0.f, 1.f, -1.f, 2.f, -2.f}) {
        const engine::Vector3 place = cityEntrance + engine::Vector3{side * apart, 0, 0};
        if (isFree(place)) return place;
    }
    return cityEntrance;
}

void TellOthers(const GCMoveResultData& move) {
    for (const auto& [id, player] : Player::All()) {
        if (id != move.movingAvatar->avatarID && IsThere(*player)) player->Push(move);
    }
}

/// Whom the others have seen go into a level.
std::set<std::int64_t> away;

void ShowWhoGoesIntoLevels() {
    for (const auto& [id, player] : Player::All()) {
        const bool isAway = IsThere(*player) && !IsSeen(*player);
        if (isAway == away.contains(id)) continue;
        if (isAway) {
            away.insert(id);
        } else {
            away.erase(id);
        }
        if (!IsThere(*player)) continue;
        TellOthers({.bIn = !isAway, .bOut = isAway, .mapID = cityMap, .movingAvatar = City::ToPerson(player->avatar)});
    }
}

GCMoveResultData Move(Player& player, const CGMoveRequestData& request) {
    const std::int64_t me = player.avatar.AvatarID;
    if (Battle* const battle = Battle::Of(me)) return battle->Move(*battle->Find(me), request);
    const bool isPlace = IsInCity(
        {request.targetX, request.targetY, request.targetZ, request.rotationX, request.rotationY, request.rotationZ});
    if (request.mapID == cityMap && isPlace) {  // and not one that he has just left
        Levels::ComeBack(player);
        AMapData& place = player.avatar.mapData;
        place.Move(cityMap, {request.targetX, request.targetY, request.targetZ},
                   {request.rotationX, request.rotationY, request.rotationZ});
        place.bMoving = request.bMoving;
    }
    const GCMoveResultData move{.mapID = cityMap, .movingAvatar = City::ToPerson(player.avatar)};
    if (IsSeen(player)) TellOthers(move);
    return move;
}

const Rules cityRules{Move};

}  // namespace

Person City::ToPerson(const Avatar& avatar) {
    const AMapData& place = avatar.mapData;
    const ASuitComponent& suits = avatar.suitComponentClient;
    return {.avatarID = avatar.AvatarID,
            .avatarLevel = avatar.GetLevel(),
            .avatarContent = avatar.GetContentID(),
            .avatarName = avatar.AvatarName(),
            .targetX = place.x,
            .targetY = place.y,
            .targetZ = place.z,
            .avatarVipLevel = avatar.GetVipLevel(),
            .avatarSuitID1 = suits.curSuitID1(),
            .avatarSuitID2 = suits.curSuitID2(),
            .avatarSuitID3 = suits.curSuitID3(),
            .rotationX = place.rotationX,
            .rotationY = place.rotationY,
            .rotationZ = place.rotationZ,
            .bMoving = place.bMoving,
            .curTitleID = avatar.GetIntParamValue(CurTitleID),
            .avatarHonor = avatar.PVPComponentClient.GetHonorValue()};
}

void City::Enter(Player& player) {
    Avatar& avatar = player.avatar;
    const engine::Vector3 last{avatar.GetFloatParamValue(SavedX), avatar.GetFloatParamValue(SavedY),
                               avatar.GetFloatParamValue(SavedZ)};
    avatar.mapData.Move(cityMap, PlaceOf(player, last), {});
    const Person person = City::ToPerson(avatar);
    GCMoveResultData arrival{.bIn = true, .mapID = cityMap, .movingAvatar = person};
    for (const ANpcData* const npc : ANpcDataLoader::Instance().GetNpcsInCity(cityMap)) {
        arrival.npcs.push_back({npc->npcID, npc->contentID, npc->npcPosition, npc->npcFuncID, npc->npcName});
    }
    player.Push(arrival);

    GCMoveResultData others{.mapID = cityMap};
    for (const Walker& walker : walkers) others.lAvatars.push_back(At(walker, walks / walkers.size()));
    if (isVisited) others.lAvatars.push_back(At(visitor, walks));
    for (const auto& [id, other] : Player::All()) {
        if (other != &player && IsSeen(*other)) others.lAvatars.push_back(City::ToPerson(other->avatar));
    }
    player.Push(others);
    TellOthers({.bIn = true, .mapID = cityMap, .movingAvatar = person});
    Friends::ShowStatus(avatar);
}

void City::Leave(Player& player) {
    const AMapData& place = player.avatar.mapData;
    const std::pair<ParamName, float> params[] = {{SavedX, place.x}, {SavedY, place.y}, {SavedZ, place.z}};
    for (const auto& [param, value] : params) player.avatar.SetParamValue(param, value);
    away.erase(player.avatar.AvatarID);
    TellOthers({.bOut = true, .mapID = cityMap, .movingAvatar = City::ToPerson(player.avatar)});
    Friends::ShowStatus(player.avatar);
}

bool City::Has(std::int64_t companion) {
    return companion == visitor.companion ? isVisited : bool(Companions::Find(companion));
}

void City::Show(const Player& player) {
    if (!IsSeen(player)) return;
    TellOthers({.mapID = player.avatar.mapData.mapID, .movingAvatar = City::ToPerson(player.avatar)});
}

void City::Tick() {
    ShowWhoGoesIntoLevels();
    if (Trouble::Is("visitor") != isVisited) {
        isVisited = !isVisited;
        TellOthers({.bIn = isVisited, .bOut = !isVisited, .mapID = cityMap, .movingAvatar = At(visitor, walks)});
        Friends::ShowStatus(*Companions::Find(visitor.companion));
    }
    static std::chrono::steady_clock::time_point nextWalk;
    const auto now = std::chrono::steady_clock::now();
    if (now < nextWalk) return;
    nextWalk = now + period;
    ++walks;
    TellOthers({.mapID = cityMap, .movingAvatar = At(walkers[walks % walkers.size()], walks / walkers.size())});
    if (isVisited) TellOthers({.mapID = cityMap, .movingAvatar = At(visitor, walks)});
}
