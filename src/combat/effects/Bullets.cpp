/*
 * Builds projectiles from three kinds of table rows and decides whom they hurt. A factory looks up
 * the row, and Make takes a pooled object, adds a Bullet and lets the matching Take fill in flight
 * and hits; Fire then places and shows it. From there hits come in two ways, by touch through
 * TriggerEnter or by timed Strike, and both end in Meet, which makes the last check of the target
 * and passes on the impact.
 */
#include "combat/effects/Bullets.h"

#include "actors/Tags.h"
#include "combat/FightPool.h"
#include "combat/effects/EffectPlay.h"
#include "data/Effects.h"
#include "engine/Collider.h"
#include "engine/Log.h"
#include "scene/Floor.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;
using Way = Flight::Way;

namespace {

/// By the column "Flight": those without regular strikes hit whom they touch.
constexpr Flight flights[] = {
    {.way = Way::Ahead},
    {.way = Way::ToAim, .life = 8, .first = 0.1f, .every = 0.1f, .reach = {0.5f, 0.5f, 0.5f}, .endsWithHit = true},
    {.way = Way::Ahead, .first = 0.1f, .every = 0.2f, .reach = {2, 2, 2}},
};

template <class Row>
Ref<Bullet> Make(const Row* row, const std::string& path, int id) {
    const Ref<Node> object = FightPool::Instance().Take(path);
    if (!object) return {};
    const Ref<Bullet> bullet = object->Add<Bullet>();
    bullet->Id = id;
    bullet->Take(*row);
    return bullet;
}

/// It ends on whom it falls, and the ground shows it all the same.
void Smash(Vector3 place) {
    const Ref<Node> dust = FightPool::Instance().Take("Prefabs/Bullets/smash_01");
    if (!dust) return;
    const auto floor = StaticFuns::GetFloorPoint(place);
    dust->SetPosition(floor ? *floor : place);
    dust->Add<EffectPlay_Split>();
    dust->SetActive(true);
}

Ref<Bullet> Missing(const char* kind, int id) {
    engine::log::Error("there is no {} {}", kind, id);
    return {};
}

}  // namespace

Ref<Bullet> Factory_Bullet::CreateBullet(int id) {
    const BulletStruct* const row = TemplateBullet::Instance().GetBulletStructByID(id);
    // iCanTrace is used as an index into flights, so a row with a value outside that table counts
    // as missing.
    const bool isKnown = row && row->iCanTrace >= 0 && row->iCanTrace < int(std::size(flights));
    return isKnown ? Make(row, row->iPathName, id) : Missing("bullet", id);
}
Ref<Bullet> Factory_BulletFace::CreateBulletFace(int id) {
    const BulletFaceStruct* const row = TemplateBulletFace::Instance().GetBulletFaceStructByID(id);
    return row ? Make(row, row->sFaceSource, id) : Missing("face bullet", id);
}
Ref<Bullet> Factory_BulletFall::CreateBullet(int id) {
    const BulletFallStruct* const row = TemplateBulletFall::Instance().GetBulletStructByID(id);
    return row ? Make(row, row->sFallSource, id) : Missing("falling bullet", id);
}

void Bullet::Take(const BulletStruct& row) {
    flight = flights[row.iCanTrace];
    flight.speed = row.iFlySpeed;
    // A bullet that follows its aim keeps the 8 from the table; the others live as long as their
    // row says.
    if (flight.way != Way::ToAim) flight.life = row.iFlyTime;
    // Either touch or regular strikes do the harm, not both.
    isTouching = flight.every == 0;
    tilt = row.fOffsetAngle;
    hits = {{{}, HitTpye(row.iPlayerBackType), row.iPlayerBackAction, row.iPlayerBackDis}};
}

void Bullet::Take(const BulletFaceStruct& row) {
    flight = {.life = row.fTotalTime, .reach = row.v3HurtRange, .sparesProps = false};
    times = row.lfAttackDelay;
    BornType = row.iBornType;
    offset = row.v3Offset;
    // The lists run side by side, so the other two must be at least as long as liPlayerBackType.
    for (std::size_t i = 0; i < row.liPlayerBackType.size(); ++i) {
        hits.push_back({{}, HitTpye(row.liPlayerBackType[i]), row.lsPlayerBackAction[i], row.lfPlayerBackDis[i]});
    }
}

void Bullet::Take(const BulletFallStruct& row) {
    flight = {.way = Way::Down, .speed = row.fFallSpeed, .delay = row.preTime};
    isTouching = true;
    BornType = row.iBronType;
    offset = row.v3Offset;
    hits = {{{}, HitTpye(row.iPlayerBackType), row.iPlayerBackAction, row.iPlayerBackDis}};
}

void Bullet::Fire(Node& sender, int skillID, Vector3 bornPosition) {
    shot = {sender, skillID};
    Party = sender.Get<Data_Body>()->Party;
    const bool isAhead = flight.way == Way::Ahead || flight.way == Way::ToAim;
    node.SetPosition(bornPosition + offset);
    // The offset is added as it is, not turned with the sender. Only bullets that fly ahead or to
    // an aim take his angles and the tilt; faces and falls stand unturned.
    node.SetEulerAngles(isAhead ? sender.EulerAngles() + Vector3{tilt, 0, 0} : Vector3{});
    node.SetActive(true);
}

void Bullet::TriggerEnter(engine::Collider& other) {
    const Ref<Data_Body> body = other.node.Get<Data_Body>();
    if (!isTouching || !body || body->Party == Party) return;
    // A falling one goes on to end here even on the dead, but Meet then does them no harm.
    if (body->HP() <= 0 && flight.way != Way::Down) return;  // it flies on over the dead
    if (flight.way == Way::Down) Smash(node.Position());
    // Meet still reads this bullet's hits, shot and position, so those must outlast End.
    End();
    Meet(other.node, 0);
}

void Bullet::Strike(int index) {
    // Gathered before End, so that the strike still has its targets when the bullet ends with it.
    const Nodes met = InReach();
    if (!met.empty() && flight.endsWithHit) End();
    StaticFuns::HitEach(met, [&](Node& target) { Meet(target, index); });
}

void Bullet::Meet(Node& target, int index) {
    const Ref<Data_Body> data = target.Get<Data_Body>();
    const Ref<Body_Base> body = target.Get<Body_Base>();
    if (!body || !data || data->Party == Party || data->HP() <= 0 || target.Get<Tag_Protect>()) return;
    // With three hits, strike 1 takes hits[1] and strike 5 takes min(5, 2), the last one. A row
    // without hits still strikes, but with no reaction.
    Impact hit =
        hits.empty() ? Impact{.reaction = Reaction::None} : hits[std::min(std::size_t(index), hits.size() - 1)];
    hit.from = node.Position();
    // With CurHP set, the damage settled before is applied directly, and the impact goes on
    // without this bullet's shot.
    if (CurHP) {
        body->HitBloodReduceDirect(BloodReduce, *data->creatureInstance, *CurHP);
    } else {
        hit.shot = shot;
    }
    StaticFuns::TakeHit(target, hit);
}
