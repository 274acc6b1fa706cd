// The server's referee against an honest client over a very late network: he must let everything pass.
#include <gtest/gtest.h>

#include <random>

#include "ListeningServer.h"
#include "engine/Input.h"
#include "engine/Navigation.h"
#include "levels/RealTimeRun.h"
#include "rules/Battles.h"

namespace {

using engine::Vector3;

/// Two others run around the player, who strikes, rolls and uses all his skills as fast as he can. Each message takes
/// 600 ms, and up to 500 more until some come together; so do those about the others, in both directions.
class LateFight : public testing::TestWithParam<int>, protected RealTimeRun, protected ListeningServer {
protected:
    using RealTimeRun::Run;

    // In seconds. What is sent at 100.2 waits for the next half second and arrives at 100.5 + 0.6
    // = 101.1, so a message is between 0.6 and 1.1 s old.
    static constexpr double delay = 0.6, bunch = 0.5;
    static constexpr std::int64_t others[] = {5, 6};

    static void SetUpTestSuite() { LoadContent(); }

    LateFight() {
        AAvatarClient& avatar = AGameClient::myAvatar();
        // The base class has already made him profession 1; this gives him the one under test, and
        // below all skills of that profession.
        avatar.reinit(me, "Gwen", GetParam());
        GCSkillUpdateData skills;
        for (const auto& [id, skill] : ASkillDataLoader::Instance().AllSkillData()) {
            if (skill->iOccupation == GetParam()) skills.skills.push_back({id});
        }
        avatar.skillComponentClient.OnReceiveSkillUpdate(skills);
        for (const std::int64_t id : others) Join(id, PlaceOf(id, 0));
        Begin();
        Run(6);  // until he can be hurt
        // Takes what the client has sent so far out of the way, so that the referee judges only
        // what Play brings about.
        Told();
    }

    /// Where he really is: one runs to and fro, the other one in a circle.
    static Vector3 PlaceOf(std::int64_t id, double time) {
        // Neither goes farther than 4 from the middle line of his path, nor faster than 4 * 1.2 =
        // 4.8 a second, a little below a run.
        const float angle = float(time) * 1.2f;
        return id == others[0] ? Vector3{4 * std::sin(angle), 0, 2}
                               : Vector3{4 * std::cos(angle), 0, 4 * std::sin(angle)};
    }
    /// What is known of him elsewhere.
    static Vector3 LatePlaceOf(std::int64_t id, double time) {
        // At 10.3 this gives the place of 10.0 - 0.6 = 9.4. The result stands still within each
        // half second and then jumps.
        return PlaceOf(id, std::floor(time / bunch) * bunch - delay);
    }

    void Play() {
        const Vector3 here = BodyOf(me)->Position();
        const char* const aside = here.x > 0 ? "A" : "D";  // back to the middle
        const char* const ahead = here.z > 0 ? "S" : "W";
        const char* const keys[] = {"1", "2", "3", "4", "Space", "Space", "Left Shift", aside, ahead};
        const char* const key = keys[draw() % std::size(keys)];
        engine::Input& input = engine::TheInput();
        // Refills his mana before each key, so that a lack of it never holds a skill back.
        AGameClient::myAvatar().AddCurMp(life);
        input.PressKey(key);
        // The key is down for 12 frames and up for 3, which makes a quarter of a second for each
        // key.
        for (int part = 0; part < 4; ++part) Watch();
        input.ReleaseKey(key);
        Watch();
    }
    void Watch() {
        for (const std::int64_t id : others) {
            // The news has already taken its way to the server and now takes delay once more to
            // the player. The two places differ only shortly after a new bunch has come in, so he
            // is shown only then, facing the way between them.
            const Vector3 from = LatePlaceOf(id, now - delay - 0.1), to = LatePlaceOf(id, now - delay);
            if (from != to) Show(id, to, engine::Quaternion::Look(to - from).EulerAngles().y, true);
        }
        Run(3 * frame);
        now += 3 * frame;
        net::GameServer().ExcuseAnswers();  // none will come
        // Judged by the time of arrival at the server and not by the time of sending: that is the
        // lateness the referee has to bear.
        for (const net::Frame& message : Told()) Judge(message, std::ceil(now / bunch) * bunch + delay);
    }

    void Judge(const net::Frame& message, double time) {
        if (message.service == CGMoveRequestData::service) {
            const auto move = protocol::Decode<CGMoveRequestData>(message.record);
            // A report that only turns him has nowhere as its place and must not be measured as a
            // way.
            if (move.targetX != Input_Ctr::nowhere) Go({move.targetX, move.targetY, move.targetZ}, time);
        } else if (message.service == CGCombatActionRequest::service) {
            const auto action = protocol::Decode<CGCombatActionRequest>(message.record);
            const bool isHit = action.eType == EType::EHit;
            // A hit with a single number in iargs counts for skill 12, whatever skill id it
            // carries.
            const int skillID = isHit && action.iargs.size() == 1 ? 12 : action.skillID;
            if (isHit) {
                // The places of the last three seconds as the server knew them, since the player
                // aimed at one that was already old.
                Trail his;
                for (double then = time - 3; then <= time; then += 0.1)
                    his.Add(LatePlaceOf(action.targetID, then), then);
                EXPECT_TRUE(referee.LetsHit(skillID, action.targetID, his, place, time)) << skillID;
                ++hits[skillID];
            } else {
                const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(skillID);
                // An action tells where he stands, so his place is brought up to date before the
                // beginning is judged from there.
                Go({action.fargs[0], action.fargs[1], action.fargs[2]}, time);
                // Only the normal attacks, with ids above 100000, are a row of blows whose second
                // number says which one it is.
                const int strike = skillID > 100000 ? action.iargs[1] : 0;
                EXPECT_TRUE(referee.LetsBegin(skillID, strike, skill ? skill->fCD : 0, place, time)) << skillID;
            }
        }
    }
    void Go(Vector3 to, double time) {
        // Measured from the last place, so the new one may be stored only afterwards.
        EXPECT_TRUE(referee.LetsGo(Distance(place, to), time));
        place = to;
    }

    std::mt19937 draw{1};
    double now = 100;
    Referee referee;
    Vector3 place;            // of the player, as the server knows it
    std::map<int, int> hits;  // by skill
};

TEST_P(LateFight, LosesNoHonestBlow) {
    while (now < 220) Play();
    EXPECT_EQ(hits.size(), 5u) << "four skills and the normal attack";
}

TEST_P(LateFight, HitsWithEachSkill) {
    for (const ASkill& skill : AGameClient::myAvatar().skillComponentClient.AllSkills()) {
        EXPECT_GT(Referee::HitsOf(skill.contentID), 0) << skill.contentID;
    }
}

TEST(Battlefields, EndWhereTheirScenesDo) {
    LevelRun::LoadContent();
    for (const auto& [field, scene] : {std::pair(duelField, LevelCtrl::pvp_realtime),
                                       {meleeField, LevelCtrl::pvp_realtime},
                                       {towerField, LevelCtrl::pvp_tower}}) {
        // A fresh run for each field. FindPath works on the scene that is loaded, so the scene has
        // to be there first.
        RealTimeRun run;
        Level_Change::LevelGo(scene);
        run.Run(0.1f);
        for (float angle = 0; angle < 360; angle += 15) {
            const Vector3 way = engine::Quaternion::Euler({0, angle, 0}) * Vector3{0, 0, 1};
            // The goal lies 40 away, outside the field, so the path ends where the ground does.
            // That point must be inside the field and one 3 farther outside, in 24 directions.
            const Vector3 farthest = engine::FindPath({}, way * 40).back();
            EXPECT_TRUE(field.Has(farthest)) << scene << farthest.x << ", " << farthest.z;
            EXPECT_FALSE(field.Has(farthest + way * 3)) << scene << farthest.x << ", " << farthest.z;
        }
    }
}

/// What the client of a cheat tells.
struct Claims {
    static constexpr int hack = 1, tornado = 4, ball = 11, fire = 12, strike = 100001, roll = 0;

    bool Go(float distance) { return referee.LetsGo(distance, now); }
    // Ids below 100 are skills with a cooldown of 4 s, the others normal attacks without one.
    bool Begin(int skillID, int which = 0) { return referee.LetsBegin(skillID, which, skillID < 100 ? 4 : 0, {}, now); }
    /// Somebody who stands so far away.
    bool Hit(int skillID, float distance = 1) { return referee.LetsHit(skillID, 7, Trail({distance, 0, 0}), {}, now); }
    // The time stands still meanwhile, so this counts how many hits pass at one moment. It ends
    // only when the referee refuses one.
    int HitAgainAndAgain(int skillID) {
        int hits = 0;
        while (Hit(skillID)) ++hits;
        return hits;
    }

    Referee referee;
    double now = 100;
};

TEST(Referee, SeesWhatNobodyCanDo) {
    Claims cheat;
    EXPECT_FALSE(cheat.Go(700));
    // The refusal before has used up nothing: 12 still passes once, but then the allowance is
    // spent.
    EXPECT_TRUE(cheat.Go(12)) << "late reports of his run";
    EXPECT_FALSE(cheat.Go(12)) << "but not twice";

    EXPECT_FALSE(cheat.Hit(Claims::tornado)) << "not begun";
    EXPECT_TRUE(cheat.Begin(Claims::tornado));
    EXPECT_FALSE(cheat.Begin(Claims::hack)) << "one after the other";
    EXPECT_FALSE(cheat.Hit(Claims::tornado, 25)) << "too far away";
    EXPECT_LE(cheat.HitAgainAndAgain(Claims::tornado), 4) << "it takes time";
    cheat.now += 3.6;
    // The blows of a row are numbered 0 to 3.
    EXPECT_FALSE(cheat.Begin(Claims::strike, 4)) << "there is no such one";
    EXPECT_TRUE(cheat.Begin(Claims::roll));
    EXPECT_FALSE(cheat.Hit(Claims::roll)) << "it hurts nobody";
    EXPECT_FALSE(cheat.Hit(Claims::tornado)) << "over";
    // The roll has to be over before a strike may begin.
    cheat.now += 0.5;
    EXPECT_TRUE(cheat.Begin(Claims::strike));
    EXPECT_EQ(cheat.HitAgainAndAgain(Claims::strike), 1) << "one blow each";
    EXPECT_FALSE(cheat.Begin(Claims::strike)) << "the second one comes next";
    EXPECT_TRUE(cheat.Begin(Claims::strike, 1));
}

TEST(Referee, NobodyRunsAwayFromWhoRunsAfterHim) {
    constexpr float speed = 5;
    Claims cheat;
    float way = 0;
    // He claims 10 a second, twice his speed, 300 in all. What passes must lie between 150 and
    // 175: the allowance grows at the pace of an honest run, and refused claims don't stop it.
    for (const double end = cheat.now + 30; cheat.now < end; cheat.now += 0.1) way += cheat.Go(1) ? 1 : 0;
    EXPECT_LT(way, 30 * speed + 25);
    EXPECT_GT(way, 30 * speed);
}

TEST(Referee, WhoeverHasBeenLostForAWhileIsFoundAgain) {
    Claims late;
    EXPECT_FALSE(late.Go(34)) << "from one end of the field to the other";
    late.now += 7;
    // In 7 s he could have run 7 * 5 = 35, so 34 are possible now.
    EXPECT_TRUE(late.Go(34));
}

TEST(Referee, ThousandsOfMovesAreFewPlaces) {
    constexpr int many = 200'000;
    Trail trail;
    // All of them fall within 0.2 s and at the same place. Kept one by one, they would make the
    // loop below take 200,000 * 200,000 steps.
    for (int i = 0; i < many; ++i) trail.Add({3, 0, 0}, 100 + i * 1e-6);
    for (int i = 0; i < many; ++i) ASSERT_EQ(trail.DistanceFrom({}, 0), 3);  // minutes, if it looked at each
}

TEST(Referee, WhatFliesNeedsItsTimeForItsWay) {
    for (const auto& [skillID, tooEarly, arrived] :
         {std::tuple(Claims::ball, 3.5, 5.4), {Claims::fire, 4.5, 6.2}, {100003, 0.2, 5.4}}) {
        // Over 32 the ball is refused after 3.5 s and allowed after 5.4. The normal shot goes only
        // 11: refused after 0.2 s, allowed after 0.2 + 1.5 = 1.7.
        const float distance = skillID == 100003 ? 11 : 32;
        Claims wizard;
        EXPECT_TRUE(wizard.Begin(skillID));
        wizard.now += tooEarly;
        EXPECT_FALSE(wizard.Hit(skillID, distance)) << skillID;
        wizard.now += skillID == 100003 ? 1.5 : arrived - tooEarly;
        EXPECT_TRUE(wizard.Hit(skillID, distance)) << skillID;
    }
}

TEST(Referee, AShotFliesNoFartherWhenTheWordOfItsHitIsLate) {
    Claims wizard;
    EXPECT_TRUE(wizard.Begin(100003));
    wizard.now += 4;
    // Four seconds would be time enough for more, but the range of the shot ends before 25. The
    // refusal doesn't use up the hit, so the nearer one still counts.
    EXPECT_FALSE(wizard.Hit(100003, 25));
    EXPECT_TRUE(wizard.Hit(100003, 15));
}

TEST(Referee, NobodyHitsMoreOftenThanHisSkillsDo) {
    const struct {
        std::vector<int> skills;
        // Upper bounds for the hits that pass at the first moment and in all 1000 moments
        // together.
        int atOnce, inTenSeconds;
    } cases[] = {{{100001}, 2, 17},
                 {{100002}, 3, 24},
                 {{100003}, 3, 21},
                 {{1, 2, 3, 4, 100001}, 4, 25},
                 {{6, 7, 8, 9, 100002}, 4, 40},
                 {{11, 12, 13, 14, 100003}, 10, 110}};
    for (const auto& [skills, atOnce, inTenSeconds] : cases) {
        Claims cheat;
        int hits = 0;
        for (int moment = 0; moment < 1000; ++moment) {
            // Worked out from the count, so that a thousand additions of 0.01 don't drift.
            cheat.now = 100 + moment * 0.01;
            for (const int skill : skills) {
                for (const int strike : {0, 1, 2, 3}) {
                    // Tries to begin everything at every moment and ignores refusals; skills have
                    // no row of blows, so they are begun once per round.
                    if (strike == 0 || skill > 100) cheat.Begin(skill, strike);
                    hits += cheat.HitAgainAndAgain(skill);
                }
            }
            if (moment == 0) {
                EXPECT_LE(hits, atOnce) << skills[0];
            }
        }
        EXPECT_LE(hits, inTenSeconds) << skills[0];
    }
}

// GetParam() is the profession, so both LateFight tests run once for each of the three.
INSTANTIATE_TEST_SUITE_P(ForEachProfession, LateFight, testing::Values(1, 2, 3));

}  // namespace
