// How long two players of one level fight each other, and who wins: their blows are those of the game itself, against
// somebody who steps aside now and then. `build/test/tests/levels-tests --gtest_filter=Balance*` prints the table.
#include <gtest/gtest.h>

#include <random>

#include "ListeningServer.h"
#include "console/TourFighter.h"
#include "levels/RealTimeRun.h"
#include "rules/Battles.h"
#include "rules/People.h"

namespace {

constexpr const char* names[] = {"soldier", "gunner", "wizard"};

struct Blow {
    double time;
    int skillID;
    std::vector<int> arguments;
};
using Blows = std::vector<Blow>;

/// Somebody strikes whom he faces, with all that he knows at that level, for longer than a fight takes.
class Onslaught : protected RealTimeRun, protected ListeningServer {
public:
    /// So many seconds ago the other one began to stand and to run.
    Onslaught(int profession, int level, double before) {
        AAvatarClient& avatar = AGameClient::myAvatar();
        avatar.reinit(me, "Gwen", profession);
        GCSkillUpdateData skills;
        for (const auto& [id, skill] : ASkillDataLoader::Instance().AllSkillData()) {
            if (skill->iOccupation == profession && skill->iLearnLevel <= level) skills.skills.push_back({id});
        }
        avatar.skillComponentClient.OnReceiveSkillUpdate(skills);
        Join(other, {4, 0, 0});
        Begin();
        Run(6);
        Told();
        for (double now = 0; now < 50; now += step) {
            const Vector3 from = PlaceOf(before + now), to = PlaceOf(before + now + step);
            Show(other, to, engine::Quaternion::Look(to - from).EulerAngles().y, to != from);
            for (float passed = 0; passed < step; passed += frame) {
                fighter.FightOn();
                Run(frame);
            }
            net::GameServer().ExcuseAnswers();
            for (const net::Frame& message : Told()) {
                if (message.service != CGCombatActionRequest::service) continue;
                const auto action = protocol::Decode<CGCombatActionRequest>(message.record);
                if (action.eType != EType::EHit && action.eType != EType::BulletHit) continue;
                blows.push_back({now, action.iargs.size() == 1 ? 12 : action.skillID, action.iargs});
            }
        }
        fighter.Rest();
    }
    Blows blows;

private:
    static constexpr std::int64_t other = 5;
    static constexpr float step = 0.1f;

    /// He stands for two seconds, and runs to the other side in the third one.
    static Vector3 PlaceOf(double time) {
        const double round = std::fmod(time, 6), part = std::fmod(time, 3);
        const double side = round < 3 ? 1 : -1;
        const double moved = std::max(part - 2, 0.0) * 2;  // 0 to 2
        return {2, 0, float(side * (1 - moved) * 2)};
    }

    TourFighter fighter;
};

/// Who wins, and after how many seconds. Of the blows, those of some seconds miss: the other one has rolled away.
struct Outcome {
    bool isFirst;
    double seconds;
};
Outcome Fight(Avatar& one, const Blows& his, Avatar& two, const Blows& hers, std::mt19937& draw) {
    constexpr double dodged = 0.3, reaction = 1;
    struct Side {
        Avatar* fighter;
        const Blows& blows;
        double late;
        int life = fighter->GetHp();
        std::size_t next = 0;
        std::map<int, bool> misses{};  // by second
        double Time() const { return next < blows.size() ? blows[next].time + late : 1000; }
    };
    std::uniform_real_distribution<double> chance;
    Side sides[] = {{&one, his, chance(draw) * reaction}, {&two, hers, chance(draw) * reaction}};
    while (true) {
        const bool isFirst = sides[0].Time() < sides[1].Time();
        Side &attacker = sides[!isFirst], &target = sides[isFirst];
        const double now = attacker.Time();
        if (attacker.next == attacker.blows.size()) return {sides[0].life > sides[1].life, now};
        const Blow& blow = attacker.blows[attacker.next++];
        const auto [miss, isNew] = attacker.misses.try_emplace(int(now));
        if (isNew) miss->second = chance(draw) < dodged;
        if (miss->second) continue;
        bool isCritical = false;
        target.life -=
            attacker.fighter->HitTarget(&*target.fighter->ToCreatureBase(), isCritical, blow.skillID, blow.arguments);
        if (target.life <= 0) return {isFirst, now};
    }
}

/// Each level has a test of its own, so that they run side by side.
class Equals : public testing::TestWithParam<int> {};

TEST_P(Equals, HaveTimeForAnAnswerAndNobodyWinsAlways) {
    constexpr int fights = 100;
    constexpr double befores[] = {0, 1, 2};  // of one alone, luck decides too much
    const int level = GetParam();
    LevelRun::LoadContent();
    std::mt19937 draw{1};
    std::vector<Blows> blows[3];
    std::vector<std::shared_ptr<Avatar>> fighters, others;
    for (const int profession : {1, 2, 3}) {
        for (const double before : befores) {
            blows[profession - 1].push_back(Onslaught(profession, level, before).blows);
        }
        const People::Person someone = People::Make(100, "Gwen", level, profession);
        fighters.push_back(Battle::ToFighter(*someone));
        others.push_back(Battle::ToFighter(*someone));
    }
    for (std::size_t one = 0; one < 3; ++one) {
        for (std::size_t two = one; two < 3; ++two) {
            int won = 0;
            std::vector<double> seconds;
            for (int i = 0; i < fights; ++i) {
                const auto any = [&](std::size_t who) -> const Blows& { return blows[who][draw() % 3]; };
                const Outcome outcome = Fight(*fighters[one], any(one), *others[two], any(two), draw);
                won += outcome.isFirst;
                seconds.push_back(outcome.seconds);
            }
            std::ranges::sort(seconds);
            const double shortest = seconds[fights / 20], usual = seconds[fights / 2],
                         longest = seconds[fights - fights / 20];
            std::printf("level %2d  %-7s against %-7s  %2.0f s (%2.0f to %2.0f)  won %3d %%\n", level, names[one],
                        names[two], usual, shortest, longest, won * 100 / fights);
            EXPECT_GT(shortest, 10);
            EXPECT_LT(longest, 45);
            EXPECT_NEAR(won, fights / 2, fights * 0.35);
        }
    }
}
// Each has one skill more, but the last.
INSTANTIATE_TEST_SUITE_P(Balance, Equals, testing::Values(3, 7, 12, 20, 40));

}  // namespace
