#include "City.h"

#include "Trouble.h"

namespace {

constexpr int cityMap = 1;
constexpr float ground = 1.5f;
constexpr std::chrono::seconds period{2};  // between two walks

struct Walker {
    std::int64_t id;
    const char* name;
    int level, profession, weapon, armor;
    std::vector<std::pair<float, float>> places;  // x and z, one after the other
};
const std::vector<Walker> walkers = {
    {11, "Otto", 12, 1, 1002, 470002, {{-6, -8}, {6, -9}, {9, 1}, {3, 8}, {-7, 4}}},
    {12, "Lin", 23, 3, 303, 470003, {{5, 12}, {-9, 13}, {-9, 0}, {0, -12}, {8, -3}}},
    {13, "Pia", 7, 2, 1, 470002, {{-8, 18}, {-4, 6}, {-8, -9}, {7, -11}, {4, 5}}},
};
/// Comes and goes as the tours want it.
const Walker visitor{14, "Wanda", 18, 2, 3, 470003, {{3, -9}, {-4, -9}}};

City::Person At(const Walker& walker, std::size_t step) {
    const auto [x, z] = walker.places[step % walker.places.size()];
    return {.avatarID = walker.id,
            .avatarLevel = walker.level,
            .avatarContent = walker.profession,
            .avatarName = walker.name,
            .targetX = x,
            .targetY = ground,
            .targetZ = z,
            .avatarSuitID1 = walker.weapon,
            .avatarSuitID2 = walker.armor,
            .bMoving = true};
}

}  // namespace

City::City() {
    for (const Walker& walker : walkers) Enter(At(walker, 0), nullptr);
}

void City::Enter(const Person& person, Witness* witness) {
    if (witness) {
        GCMoveResultData others{.mapID = cityMap};
        for (const auto& [id, other] : people) others.lAvatars.push_back(other.person);
        witness->See(others);
    }
    people[person.avatarID] = {person, witness};
    Tell(person.avatarID, {.bIn = true, .mapID = cityMap, .movingAvatar = person});
}

void City::Move(const Person& person) {
    const auto known = people.find(person.avatarID);
    if (known == people.end()) return;
    known->second.person = person;
    Tell(person.avatarID, {.mapID = cityMap, .movingAvatar = person});
}

void City::Leave(std::int64_t avatarID) {
    const auto known = people.find(avatarID);
    if (known == people.end()) return;
    const Person person = known->second.person;
    people.erase(known);
    Tell(avatarID, {.bOut = true, .mapID = cityMap, .movingAvatar = person});
}

void City::Tell(std::int64_t about, const GCMoveResultData& move) {
    for (const auto& [id, other] : people) {
        if (id != about && other.witness) other.witness->See(move);
    }
}

void City::Tick() {
    const bool isVisited = Trouble::Is("visitor");
    if (isVisited != people.contains(visitor.id)) {
        if (isVisited) {
            Enter(At(visitor, 0), nullptr);
        } else {
            Leave(visitor.id);
        }
    }
    const auto now = std::chrono::steady_clock::now();
    if (now < nextWalk) return;
    nextWalk = now + period;
    ++walks;
    Move(At(walkers[walks % walkers.size()], walks / walkers.size()));
    if (isVisited) Move(At(visitor, walks));
}
