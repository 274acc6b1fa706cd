// Fights of players in real time. Their clients play them; the server tells each what the others do, counts the lives,
// and moves opponents of its own by the same messages.
//
//     class Duel : public Battle { void Fell(Fighter& loser, Fighter* winner) override; ... };
//     auto& duel = Battle::Start<Duel>(isMatch); // kept for as long as a player is in it
//     duel.Enter(player, {-4, 0, 0});            // out of the city, and into the sight of all others
#pragma once

#include <chrono>
#include <functional>
#include <list>
#include <memory>

#include "Client.h"
#include "engine/Math.h"
#include "rules/Referee.h"

/// Where a fight takes place, with its middle at the origin. Nobody can stand beyond its borders.
struct Battlefield {
    int mapID;
    float length, width;  // from the middle to the borders
    bool isRound = false;

    bool Has(engine::Vector3 place) const;
};
constexpr Battlefield duelField{3, 17, 17, true}, meleeField{4, 17, 17, true}, towerField{5, 30, 13};

class Battle {
public:
    using Clock = std::chrono::steady_clock;
    using Vector3 = engine::Vector3;

    struct Fighter {
        std::shared_ptr<Avatar> avatar;  // as he was when he came; nothing here changes the real one
        Player* player = nullptr;        // nobody behind an opponent of the server's own
        int camp = 0;                    // nobody hurts his mates; without a camp, nobody has any
        int life = 0;
        Vector3 place, rotation{};
        Trail trail;  // of his places
        bool isMoving = false;
        bool isThere = false;           // his client shows the new map
        Clock::time_point safeUntil{};  // nobody hurts him, as long as he hurts nobody
        Referee referee;                // judges what his client tells

        std::function<void()> tellEnd;  // as soon as he is there

        // Of the server's own opponents.

        Clock::time_point nextAct{};
        int strikes = 0;  // so far
        int blows = 0;    // left of the one under way

        std::int64_t ID() const { return avatar->AvatarID; }
        void StandAt(Vector3 there);
    };

    virtual ~Battle() = default;
    Battle(const Battle&) = delete;

    template <class Kind, class... Arguments>
    static Kind& Start(Arguments&&... arguments) {
        auto battle = std::make_unique<Kind>(std::forward<Arguments>(arguments)...);
        Kind& started = *battle;
        All().push_back(std::move(battle));
        return started;
    }
    /// That he is in, or nothing.
    static Battle* Of(std::int64_t avatarID);
    /// How long somebody who looks for opponents waits before the server's own players take their places. Friends don't
    /// tap at the same moment.
    static std::chrono::seconds Patience() { return std::chrono::seconds(Player::All().size() > 1 ? 8 : 3); }
    /// His client couldn't follow him into another fight.
    static bool IsBusy(const Player& player);
    /// Back to the city, if he is in one; or out of the world with it.
    static void Quit(Player& player, bool isGone = false);
    /// Lets the server's own opponents move and strike.
    static void Tick();
    /// A copy of him as he fights other players. Skills are made for crowds of monsters: the more of them somebody has,
    /// the more life he needs, so that there is time for an answer. His client is told of it by what it knows already:
    /// the life of a stand-in, and what his skills do.
    static std::shared_ptr<Avatar> ToFighter(const Avatar& avatar);
    /// The number of his profession's plain strike.
    static int NormalAttackOf(const Avatar& avatar) { return 100000 + avatar.GetContentID(); }

    Fighter& Enter(Player& player, Vector3 place, int camp = 0);
    Fighter& Enter(const Avatar& opponent, Vector3 place, int camp = 0);
    /// Out of everybody's sight.
    void Remove(std::int64_t avatarID);

    /// Nothing when he isn't in it.
    Fighter* Find(std::int64_t avatarID);
    std::list<Fighter> fighters;

    template <class Record>
    void TellAll(const Record& record, std::int64_t except = 0) {
        for (const Fighter& each : fighters) {
            if (each.player && each.ID() != except) each.player->Push(record);
        }
    }

    bool CanHurt(const Fighter& attacker, const Fighter& target) const;
    /// Takes so much of his life and tells everybody of it: by push 283, or by 300 in a fight for towers. Without an
    /// attacker, something else has struck him.
    template <class Blow>
    void Hurt(Fighter& target, Fighter* attacker, int damage, Blow blow, std::int64_t except = 0) {
        target.life = std::max(target.life - damage, 0);
        blow.hurt = damage;
        blow.curHp = target.life;
        TellAll(blow, except);
        if (target.life == 0) Fell(target, attacker);
    }

    /// How it has ended for him. Before his client shows the new map, nothing there could hear it.
    template <class Record>
    static void TellEnd(Fighter& fighter, const Record& result) {
        fighter.tellEnd = [player = fighter.player, result] { player->Push(result); };
    }

    // What a player's client tells of its player.

    static void Arrive(Fighter& fighter);
    GCMoveResultData Move(Fighter& fighter, const CGMoveRequestData& request);
    void Act(Fighter& fighter, const CGCombatActionRequest& action);

protected:
    /// What an opponent walks to, and strikes if it has an id.
    struct Goal {
        Vector3 place;
        std::int64_t targetID = 0;
    };

    /// Opponents see enemies that far.
    explicit Battle(const Battlefield& field, float sight = 1000) : field(field), sight(sight) {}

    const Battlefield field;
    bool isOver = false;  // then nobody is hurt any more
    float detour = 0;     // that opponents make for a player

    /// A player's client says that he has hit somebody, or something.
    static bool LetsHit(Fighter& fighter, int skillID, std::int64_t targetID, const Trail& target);

    virtual void Fell(Fighter& loser, Fighter* winner) = 0;
    /// He goes, before or after the end.
    virtual void Left(Fighter&) {}
    /// Besides what the opponents do.
    virtual void EveryTick() {}
    /// While he sees no enemy.
    virtual Goal GoalOf(const Fighter& opponent) { return {opponent.place}; }
    /// He has struck something that is no fighter.
    virtual void Struck(Fighter& /*opponent*/, std::int64_t /*targetID*/) {}

private:
    static std::list<std::unique_ptr<Battle>>& All();

    bool GoTo(Fighter& fighter, Vector3 place) const;
    static bool Begin(Fighter& fighter, const CGCombatActionRequest& action);
    void Show(const Fighter& fighter, bool bIn, bool bOut = false);
    Fighter* EnemyNear(const Fighter& opponent);
    void Think(Fighter& opponent);
    void Walk(Fighter& opponent, Vector3 goal);
    void Stop(Fighter& opponent, Vector3 goal);
    static int SkillOf(const Fighter& opponent, int& step);
    void Strike(Fighter& opponent, const Goal& enemy);

    const float sight;
};
