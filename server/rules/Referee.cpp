#include "rules/Referee.h"

#include <algorithm>
#include <limits>

#include "combat/skills/Factory_Skill.h"
#include "combat/skills/Skill_Steps.h"

/// What a skill, or one strike of a normal attack, can do to one and the same fighter.
struct SkillCourse {
    enum From { Himself, Place, Thing };  // the place is that where it began; a thing stays with whom it has hit

    double seconds = 0;        // for which it keeps the player busy
    std::vector<double> hits;  // when they can come, since it began
    float reach = 0;
    From from = Himself;
    float speed = 0;  // of the thing, on its way to him
    int things = 1;   // at once
    int most = 100;   // hits of one thing, if fewer than there is time for
};

namespace {

constexpr double bunch = 0.8;  // seconds by which a message may seem too early, since the ones before were late
constexpr double missed = 2;   // and after which a hit was none

std::vector<double> Every(double seconds, double first, double last) {
    std::vector<double> times;
    for (double time = first; time <= last; time += seconds) times.push_back(time);
    return times;
}

/// Whatever hurts by something else than the blows of its plan.
const std::map<int, SkillCourse>& OtherCourses() {
    using enum SkillCourse::From;
    static const std::map<int, SkillCourse> all = {
        {Referee::roll, {.seconds = 0.533}},
        {3, {.seconds = 1.667, .hits = Every(0.5, 0.8085, 3.7), .reach = 7, .from = Place}},  // the whirlwind
        {9, {.seconds = 1.367, .hits = Every(0.1367, 0.6835, 1.1), .reach = 8}},              // the ropes
        {11, {.seconds = 1.033, .hits = Every(0.5, 0.4, 10.4), .reach = 2.3f, .from = Thing, .speed = 6, .most = 6}},
        {12, {.seconds = 1.033, .hits = Every(0.5, 0.1, 8), .reach = 2.3f, .from = Thing, .speed = 5, .things = 3}},
        {13, {.seconds = 1.033, .hits = Every(1.2, 1.1, 7.2), .reach = 13, .from = Thing}},  // the ice
        {14, {.seconds = 1.8, .hits = Every(0.5, 4.8, 6.4), .reach = 7, .from = Place}},     // the blast
    };
    return all;
}

/// A wizard's shot, which he sends out at that time of his strike.
SkillCourse ShotAt(double time) {
    return {.hits = Every(0.1, time + 0.1, time + 2), .reach = 2.3f, .from = SkillCourse::Thing, .speed = 6, .most = 1};
}

SkillCourse ToCourse(std::span<const SkillRow> rows) {
    SkillCourse course;
    double time = 0;
    for (const SkillRow& row : rows) {
        for (const SkillStep& step : row.steps) {
            if (step.blow && step.blow->reach.distance == 0) {
                course = ShotAt(time);
            } else if (step.blow) {
                const Reach& reach = step.blow->reach;
                course.hits.push_back(time);
                course.reach = std::max(course.reach, reach.distance + 1 + std::max(reach.forward, 0.f));
            }
            time += step.seconds;
        }
    }
    course.seconds = time;
    return course;
}

bool IsStrike(int skillID) { return skillID > Factory_Skill::normalAttack; }

const SkillCourse& CourseOf(int skillID, int strike) {
    static std::map<std::pair<int, int>, SkillCourse> known;
    const auto [course, isNew] = known.try_emplace({skillID, strike});
    if (isNew) {
        const auto other = OtherCourses().find(skillID);
        const SkillPlan* const plan = Factory_Skill::PlanOf(skillID);
        if (other != OtherCourses().end()) {
            course->second = other->second;
        } else if (plan) {
            course->second = ToCourse(IsStrike(skillID) ? plan->rows.subspan(std::size_t(strike), 1) : plan->rows);
        }
    }
    return course->second;
}

}  // namespace

// ---- where somebody was

void Trail::Add(engine::Vector3 place, double now) {
    constexpr double longest = 8, shortest = 0.1;
    if (!places.empty() && now < places.back().first + shortest) {
        places.back().second = place;
        return;
    }
    places.emplace_back(now, place);
    while (places.size() > 1 && places[1].first < now - longest) places.pop_front();
}

float Trail::DistanceFrom(engine::Vector3 place, double since) const {
    float nearest = std::numeric_limits<float>::max();
    for (auto each = places.rbegin(); each != places.rend(); ++each) {
        nearest = std::min(nearest, Distance(each->second, place));
        if (each->first <= since) break;
    }
    return nearest;
}

// ---- what he can do

int Referee::HitsOf(int skillID) {
    const SkillCourse& course = CourseOf(skillID, 0);
    return std::min(int(course.hits.size()), course.most) * course.things;
}

bool Referee::LetsGo(float distance, double now) {
    constexpr float speed = 5.25f;  // units a second, of one who runs
    constexpr double atOnce = 3;    // seconds that late reports, a leap or a rope may take him on
    if (!isAway) seenAt = std::max(seenAt, now - atOnce);
    const double there = seenAt + distance / speed;
    isAway = there > now;
    if (!isAway) seenAt = there;
    return !isAway;
}

bool Referee::LetsBegin(int skillID, int strike, double coolDown, engine::Vector3 place, double now) {
    constexpr int strikes = 4;
    constexpr double pause = 0.9;        // before they begin anew
    constexpr double rollsAhead = 0.35;  // seconds by which a roll is faster than a run
    if (strike < 0 || strike >= strikes) return false;
    const bool isRoll = skillID == roll, isStrike = IsStrike(skillID);
    double ready = std::max(readyAt[skillID], skillEnd);
    if (isRoll || isStrike) ready = std::max(ready, rollEnd);  // a skill cuts both short
    if (isStrike && strikeEnd > 0) ready = std::max(ready, strikeEnd + (strike == nextStrike ? 0 : pause));
    if (ready > now + bunch) return false;

    const SkillCourse& course = CourseOf(skillID, strike);
    const double beganAt = std::max(ready, now), end = beganAt + course.seconds;
    readyAt[skillID] = beganAt + coolDown;
    strikeEnd = isStrike ? end : 0;
    if (isStrike) nextStrike = (strike + 1) % strikes;
    if (isRoll) rollEnd = end;
    if (isRoll) seenAt -= rollsAhead;
    if (!isRoll && !isStrike) skillEnd = end;
    std::erase_if(uses, [&](const Use& use) {
        return use.course->from == SkillCourse::Himself || use.beganAt + use.course->hits.back() + missed < now;
    });
    if (!course.hits.empty()) uses.insert(uses.end(), std::size_t(course.things), {skillID, &course, beganAt, place});
    return true;
}

bool Referee::LetsHit(int skillID, std::int64_t target, const Trail& his, engine::Vector3 place, double now) {
    constexpr double seen = 2.5;  // seconds since he was where the player saw him
    constexpr float beside = 3;   // so far from there he may have seemed to be
    for (Use& use : uses) {
        if (use.skillID != skillID) continue;
        const SkillCourse& course = *use.course;
        const double passed = now - use.beganAt;
        auto& [next, count] = use.hits[target];
        while (next < course.hits.size() && course.hits[next] + missed < passed) ++next;
        if (next == course.hits.size() || course.hits[next] > passed + bunch || count == course.most) continue;
        // A late word of it doesn't let it fly on.
        const double lasts = std::min(passed, course.hits.back()) + bunch - course.hits.front();
        const float flown = course.speed * float(lasts);
        const engine::Vector3 from = course.from == SkillCourse::Himself ? place : use.place;
        const bool isOnHim = course.from == SkillCourse::Thing && count > 0;
        if (!isOnHim && his.DistanceFrom(from, now - seen) > course.reach + flown + beside) continue;
        ++next;
        ++count;
        return true;
    }
    return false;
}

void Referee::Leave() {
    uses.clear();
    seenAt = 0;
    isAway = false;
}
