// What hits somebody: who strikes and with what, and how it is taken.
#pragma once

#include <string>
#include <vector>

#include "combat/Queries.h"

/// Who hurts, and with what.
struct Shot {
    engine::Ref<engine::Node> sender;
    int skillID = 0;
    std::vector<int> attackPara;  // what others in a fight between players are told of the hit
    int strike = 0;               // of a normal attack: which one

    /// By the rule of damage; one who is gone hurts nobody.
    void Hurt(engine::Node& target) const;
};

/// What a hit shows on a body; bodies know these by their numbers.
enum class Reaction { None = -1, Beaten, Pulled, Flash, Swirled };

struct Impact {
    Shot shot;
    HitTpye type = HitTpye::InterruptNone;
    std::string beating = "beating2";  // a clip
    float distanceBack = 0;
    engine::Vector3 from;
    Reaction reaction = Reaction::Beaten;
};

namespace StaticFuns {

/// All that a hit does to one whom it meets.
void TakeHit(engine::Node& target, const Impact& hit);

/// Tells the target how the next hit is to be taken.
void SetDataHit(engine::Node& target, HitTpye type, const std::string& beatingName, float disBack,
                engine::Vector3 attackPoint);

/// What a blow does to each whom it meets. Whatever goes wrong with one of them, the others get theirs, and the
/// attacker goes on.
template <class Blow>
void HitEach(const Nodes& met, const Blow& blow) {
    for (const engine::Ref<engine::Node>& one : met) {
        if (const engine::Ref<Body_Base> body = one ? one->Get<Body_Base>() : nullptr) {
            engine::Guard(*body, "hit", [&] { blow(*one); });
        }
    }
}

}  // namespace StaticFuns
