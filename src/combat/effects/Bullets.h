// What monsters and towers throw at players, by three tables: bullets fly, faces strike an area, falls come from above.
#pragma once

#include <optional>
#include <string>

#include "combat/effects/Projectile.h"

struct BulletFaceStruct;
struct BulletFallStruct;
struct BulletStruct;

class Bullet : public Projectile {
public:
    int BornType = 0;  // of faces and falls: 0 at the player, otherwise at the one who fires

    // Those that follow their Aim may bring a damage that was settled before, and what is left of his life then.
    float BloodReduce = 0;
    std::optional<int> CurHP;

    /// From that place, the way that the sender looks. Set all else before.
    void Fire(engine::Node& sender, int skillID, engine::Vector3 bornPosition);

    // What its row says; for the factories.

    void Take(const BulletStruct& row);
    void Take(const BulletFaceStruct& row);
    void Take(const BulletFallStruct& row);

    void TriggerEnter(engine::Collider& other) override;

private:
    void Strike(int index) override;
    void Meet(engine::Node& target, int index);

    std::vector<Impact> hits;  // one for each strike; the last one holds for all that follow
    engine::Vector3 offset;    // from where it is fired
    float tilt = 0;
    bool isTouching = false;  // it strikes whoever it touches
};

// One of that row, ready to fire; nothing when there is no such row or template.

namespace Factory_Bullet {
engine::Ref<Bullet> CreateBullet(int id);
}
namespace Factory_BulletFace {
engine::Ref<Bullet> CreateBulletFace(int id);
}
namespace Factory_BulletFall {
engine::Ref<Bullet> CreateBullet(int id);
}
