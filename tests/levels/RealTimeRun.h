// A fight between players in real time, without a server: the others come, move and strike by the messages that one
// would send.
#pragma once

#include "actors/Input_Ctr.h"
#include "core/Level_Change.h"
#include "levels/LevelRun.h"
#include "net/Connection.h"
#include "protocol/duels.h"
#include "results/OnlineSubsystem.h"
#include "scene/Data_SceneObjs.h"

// Plays a fight on the client alone: each helper builds the protocol record that a server would
// send and gives it, encoded, to the handler registered for its push id. The constructor starts
// the player's avatar over and shows him at x = -4. Join, Leave, Use and Hit then speak for the
// other players, Begin enters the scene and Run lets the frames pass in which the client acts on
// what it was told. The avatar, the handlers and the scene's objects are global, so the helpers
// are static and a new run has to reset that state first.
class RealTimeRun : public LevelRun {
public:
    using Node = engine::Ref<engine::Node>;
    using Vector3 = engine::Vector3;
    using EType = CGCombatActionRequest::EType;

    static constexpr std::int64_t me = 1;
    static constexpr int map = 3, life = 1000;

    // The avatar outlives a run, so the old one is dropped before the reference is taken;
    // otherwise camps and life of an earlier test would carry over. The fixed seed makes runs
    // repeat.
    RealTimeRun() {
        ApiRandom::Seed(1);
        OnlineSubsystem::Init();
        AGameClient::DestroyMyAvatar();
        AAvatarClient& avatar = AGameClient::myAvatar();
        avatar.reinit(me, "Gwen", 1);
        for (const ParamName name : {ParamNameDefs::Hp, ParamNameDefs::Mp}) avatar.SetParamValue(name, life);
        avatar.SetParamValue(ParamNameDefs::Level, 30);
        Show(me, {-4, 0, 0});
    }

    // Going through Encode and the handler tests the decoding as well. The handler is looked up by
    // the first push id of the record, and at() throws if none is registered.
    template <class Record>
    static void Push(const Record& record) {
        net::Pushes().at(Record::pushIds[0])(protocol::Encode(record));
    }

    /// He stands there, or runs that way, in degrees.
    static void Show(std::int64_t id, Vector3 place, float way = 0, bool isMoving = false) {
        Push(MoveOf(id, place, {0, way, 0}, isMoving));
    }
    // Returns the record unsent, so that callers can change the map or set bOut before they push
    // it.
    static GCMoveResultData MoveOf(std::int64_t id, Vector3 place, Vector3 rotation, bool isMoving) {
        return {.mapID = map,
                .movingAvatar = GCMoveResultData::GCSyncAvatarInfo{.avatarID = id,
                                                                   .avatarLevel = 30,
                                                                   .avatarContent = Profession(id),
                                                                   .avatarName = "P" + std::to_string(id),
                                                                   .targetX = place.x,
                                                                   .targetY = place.y,
                                                                   .targetZ = place.z,
                                                                   .rotationX = rotation.x,
                                                                   .rotationY = rotation.y,
                                                                   .rotationZ = rotation.z,
                                                                   .bMoving = isMoving}};
    }
    // Two messages, since a place alone gives no body: the second one brings his strength. With
    // hisLife 0 he arrives dead, while his full life stays 1000.
    static void Join(std::int64_t id, Vector3 place, int hisLife = life) {
        Show(id, place);
        Push(GCRealPlayerKillNotify{.mapID = map,
                                    .paramNotify = GCCheckAvatarParamNotify{.avatarName = "P" + std::to_string(id),
                                                                            .avatarLv = 30,
                                                                            .avatarContentID = Profession(id),
                                                                            .hp = life,
                                                                            .avatarID = id,
                                                                            .curhp = hisLife},
                                    .eType = GCRealPlayerKillNotify::EType::PvpMatch});
    }
    static void Leave(std::int64_t id) {
        GCMoveResultData gone = MoveOf(id, {}, {}, false);
        gone.bOut = true;
        Push(gone);
    }

    static void Use(std::int64_t id, int skillID, int step = 0, Vector3 place = {}) {
        Push(CGCombatActionRequest{.eType = EType::EStart,
                                   .skillID = skillID,
                                   .iargs = {skillID, step},
                                   .fargs = {place.x, place.y, place.z, 0, 0, 1},
                                   .attackerID = id});
    }
    // The life left is sent as given and not worked out from hurt, so callers keep the two in step
    // themselves.
    static void Hit(std::int64_t id, std::int64_t targetID, int hurt, int left) {
        Push(CGCombatActionRequest{.eType = EType::EHit,
                                   .skillID = 100001,
                                   .targetID = targetID,
                                   .iargs = {100001, 0},
                                   .attackerID = id,
                                   .hurt = hurt,
                                   .curHp = left});
    }

    void Begin() {
        Level_Change::LevelGo(LevelCtrl::pvp_realtime);
        Run(0.1f);
    }
    // Whole frames only, so it may run up to about a frame longer than asked; 0 runs none.
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += frame) world.Frame(frame);
    }
    // Empty for someone who has no body, for example after Leave.
    static Node BodyOf(std::int64_t id) { return Data_SceneObjs::Instance()->GetPeopleObject(id); }

    static constexpr float frame = 1.f / 60;

private:
    // Ids from 1 on take turns: 1, 2, 3 give 1, 2, 3, and 4 gives 3 % 3 + 1 = 1 again.
    static int Profession(std::int64_t id) { return int((id - 1) % 3 + 1); }
};
