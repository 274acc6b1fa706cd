// The server's referee against an honest client over a very late network: he must let everything pass.
#include "rules/Referee.h"

#include <gtest/gtest.h>

#include <random>

#include "ListeningServer.h"
#include "engine/Input.h"
#include "levels/RealTimeRun.h"

namespace {

using engine::Vector3;

/// Two others run around the player, who strikes, rolls and uses all his skills as fast as he can. Each message takes
/// 600 ms, and up to 500 more until some come together; so do those about the others, in both directions.
class LateFight : public testing::TestWithParam<int>, protected RealTimeRun, protected ListeningServer {
protected:
    using RealTimeRun::Run;

    static constexpr double delay = 0.6, bunch = 0.5;
    static constexpr std::int64_t others[] = {5, 6};

    static void SetUpTestSuite() { LoadContent(); }

    LateFight() {
        AAvatarClient& avatar = AGameClient::myAvatar();
        avatar.reinit(me, "Gwen", GetParam());
        GCSkillUpdateData skills;
        for (const auto& [id, skill] : ASkillDataLoader::Instance().AllSkillData()) {
            if (skill->iOccupation == GetParam()) skills.skills.push_back({id});
        }
        avatar.skillComponentClient.OnReceiveSkillUpdate(skills);
        for (const std::int64_t id : others) Join(id, PlaceOf(id, 0));
        Begin();
        Run(6);  // until he can be hurt
        Told();
    }

    /// Where he really is: one runs to and fro, the other one in a circle.
    static Vector3 PlaceOf(std::int64_t id, double time) {
        const float angle = float(time) * 1.2f;
        return id == others[0] ? Vector3{4 * std::sin(angle), 0, 2}
                               : Vector3{4 * std::cos(angle), 0, 4 * std::sin(angle)};
    }
    /// What is known of him elsewhere.
    static Vector3 LatePlaceOf(std::int64_t id, double time) {
        return PlaceOf(id, std::floor(time / bunch) * bunch - delay);
    }

    void Play() {
        const Vector3 here = BodyOf(me)->Position();
        const char* const aside = here.x > 0 ? "A" : "D";  // back to the middle
        const char* const ahead = here.z > 0 ? "S" : "W";
        const char* const keys[] = {"1", "2", "3", "4", "Space", "Space", "Left Shift", aside, ahead};
        const char* const key = keys[draw() % std::size(keys)];
        engine::Input& input = engine::TheInput();
        AGameClient::myAvatar().AddCurMp(life);
        input.PressKey(key);
        for (int part = 0; part < 4; ++part) Watch();
        input.ReleaseKey(key);
        Watch();
    }
    void Watch() {
        for (const std::int64_t id : others) {
            const Vector3 from = LatePlaceOf(id, now - delay - 0.1), to = LatePlaceOf(id, now - delay);
            if (from != to) Show(id, to, engine::Quaternion::Look(to - from).EulerAngles().y, true);
        }
        Run(3 * frame);
        now += 3 * frame;
        net::GameServer().ExcuseAnswers();  // none will come
        for (const net::Frame& message : Told()) Judge(message, std::ceil(now / bunch) * bunch + delay);
    }

    void Judge(const net::Frame& message, double time) {
        if (message.service == CGMoveRequestData::service) {
            const auto move = protocol::Decode<CGMoveRequestData>(message.record);
            if (move.targetX != Input_Ctr::nowhere) Go({move.targetX, move.targetY, move.targetZ}, time);
        } else if (message.service == CGCombatActionRequest::service) {
            const auto action = protocol::Decode<CGCombatActionRequest>(message.record);
            const bool isHit = action.eType == EType::EHit;
            const int skillID = isHit && action.iargs.size() == 1 ? 12 : action.skillID;
            if (isHit) {
                Trail his;
                for (double then = time - 3; then <= time; then += 0.1)
                    his.Add(LatePlaceOf(action.targetID, then), then);
                const float distance = Referee::DistanceOf(skillID, mine, his, time);
                EXPECT_TRUE(referee.LetsHit(skillID, action.targetID, distance, time)) << skillID << " at " << distance;
                ++hits[skillID];
            } else {
                const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(skillID);
                Go({action.fargs[0], action.fargs[1], action.fargs[2]}, time);
                EXPECT_TRUE(referee.LetsBegin(skillID, skill ? skill->fCD : 0, time)) << skillID;
            }
        }
    }
    void Go(Vector3 to, double time) {
        EXPECT_TRUE(referee.LetsGo(Distance(place, to), time));
        place = to;
        mine.Add(to, time);
    }

    std::mt19937 draw{1};
    double now = 100;
    Referee referee;
    Vector3 place;  // of the player, as the server knows it
    Trail mine;
    std::map<int, int> hits;  // by skill
};

TEST_P(LateFight, LosesNoHonestBlow) {
    while (now < 220) Play();
    EXPECT_EQ(hits.size(), 5u) << "four skills and the normal attack";
}

TEST(Referee, SeesWhatNobodyCanDo) {
    constexpr int hack = 1, tornado = 4, strike = 100001, roll = 0;
    constexpr std::int64_t victim = 7;
    Referee referee;
    double now = 100;
    EXPECT_FALSE(referee.LetsGo(700, now));
    EXPECT_TRUE(referee.LetsGo(20, now)) << "he may have run for so long";
    EXPECT_FALSE(referee.LetsGo(40, now)) << "but not twice";

    EXPECT_FALSE(referee.LetsHit(tornado, victim, 1, now)) << "not begun";
    EXPECT_TRUE(referee.LetsBegin(tornado, 12, now));
    EXPECT_FALSE(referee.LetsBegin(hack, 4, now)) << "one after the other";
    EXPECT_FALSE(referee.LetsHit(tornado, victim, 25, now)) << "too far away";
    int hits = 0;
    for (int blow = 0; blow < 50; ++blow) hits += referee.LetsHit(tornado, victim, 1, now);
    EXPECT_LE(hits, 6) << "it takes time";
    now += 4;
    EXPECT_FALSE(referee.LetsBegin(tornado, 12, now)) << "not ready yet";
    EXPECT_TRUE(referee.LetsBegin(roll, 0, now));
    EXPECT_FALSE(referee.LetsHit(roll, victim, 1, now)) << "it hurts nobody";
    EXPECT_FALSE(referee.LetsHit(tornado, victim, 1, now)) << "over";
    EXPECT_TRUE(referee.LetsBegin(strike, 0, now));
    EXPECT_TRUE(referee.LetsHit(strike, victim, 1, now));
    EXPECT_FALSE(referee.LetsHit(strike, victim, 1, now)) << "one blow each";
}

TEST(Referee, NobodyStrikesDownAnotherOneAtOnce) {
    const struct {
        std::vector<int> skills;
        int atOnce, inTenSeconds;
    } cases[] = {{{100001}, 3, 40},
                 {{100002}, 3, 40},
                 {{100003}, 3, 40},
                 {{1, 2, 3, 4, 100001}, 4, 60},
                 {{6, 7, 8, 9, 100002}, 4, 60},
                 {{11, 12, 13, 14, 100003}, 10, 200}};
    for (const auto& [skills, atOnce, inTenSeconds] : cases) {
        Referee referee;
        int hits = 0;
        for (int moment = 0; moment < 1000; ++moment) {
            const double now = 100 + moment * 0.01;
            for (const int skill : skills) {
                referee.LetsBegin(skill, skill < 100 ? 4 : 0, now);
                for (int blow = 0; blow < 50; ++blow) hits += referee.LetsHit(skill, 7, 1, now);
            }
            if (moment == 0) {
                EXPECT_LE(hits, atOnce) << skills[0];
            }
        }
        EXPECT_LE(hits, inTenSeconds) << skills[0];
    }
}

INSTANTIATE_TEST_SUITE_P(ForEachProfession, LateFight, testing::Values(1, 2, 3));

}  // namespace
