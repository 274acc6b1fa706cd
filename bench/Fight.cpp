// A frame of a fight, with and without its picture: monsters around the player, 100 projectiles over their heads, which
// look for somebody to hit, and 200 numbers. Beside it, what a plain loop over as many bodies takes.
#include <benchmark/benchmark.h>

#include "RunningGame.h"
#include "actors/ScenePlayer.h"
#include "combat/FightPool.h"
#include "combat/Queries.h"
#include "combat/effects/Factory_Num.h"
#include "combat/effects/WizardBullets.h"
#include "combat/monsters/AI_Base.h"
#include "combat/monsters/Factory_Monster.h"
#include "engine/Collider.h"
#include "model/AAvatarClient.h"
#include "scene/Cameras.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr std::size_t projectiles = 100, numbers = 200;
constexpr float endless = 1e6;  // lives

class Fight : public RunningGame {
public:
    explicit Fight(int monsters) {
        const Ref<Node> floor = engine::CreateNode("floor");
        floor->layer = engine::Layer("Floor");
        floor->Add<engine::BoxCollider>()->size = {100, 1, 100};
        floor->localPosition.y = -0.5f;
        engine::CreateNode("Fight")->Add<AI_Manager>();
        AddPlayer();
        for (int i = 0; i < monsters; ++i) AddMonster(i);
        for (int i = 0; i < 30; ++i) Step();
    }

    /// Not inlined: the counter looks for it by name.
    __attribute__((noinline)) void Step() {
        for (const Ref<Node>& one : all) one->Get<Data_Body>()->SetHP(endless);
        while (Factory_WizardBulletBall.GetAll().size() < projectiles) {
            Wizard_Bullet::Shoot(Wizard_Bullet_Ball, *player, Anywhere() + Vector3{0, 4, 0}, {0, draw(180), 0});
        }
        while (Shown() < numbers) Factory_Num::CreateNum(*ApiRandom::AnyOf(all), "1234", false);
        world.Frame(1.0 / 45);
    }

    const std::vector<Ref<Node>>& All() const { return all; }

private:
    static float draw(float farthest) { return ApiRandom::Instance().Range(-farthest, farthest); }
    static Vector3 Anywhere() { return {draw(12), 0, draw(12)}; }
    static std::size_t Shown() {
        return FightPool::Instance().InUse("Prefabs/NamePanel/Damage").size() +
               FightPool::Instance().InUse("Prefabs/NamePanel/DamageLuck").size();
    }

    void AddPlayer() {
        AAvatarClient& me = AGameClient::myAvatar();
        me.reinit(1, "Gwen", 3);
        CreatePara p(me);
        p.InCity = false;
        p.isSelf = true;
        p.party = PARTY::Friend;
        p.avatarInstance = AGameClient::KeepMyAvatar();
        player = StaticFuns::CreateScenePlayer(p);
        MakeLevelCamera("Prefabs/Camera/Camera_Duplicate")->Get<Camera_Duplicate>()->target = player;
        all.push_back(player);
    }
    void AddMonster(int i) {
        constexpr int first = 20001, kinds = 11;
        all.push_back(Factory_Monster::CreateMonter(first + i % kinds, Anywhere(), 1));
    }

    Ref<Node> player;
    std::vector<Ref<Node>> all;
};

void FightFrame(benchmark::State& state) {
    Fight fight(int(state.range(0)));
    for (auto _ : state) fight.Step();
}
BENCHMARK(FightFrame)->Arg(1)->Arg(60)->Arg(600)->Iterations(450)->Unit(benchmark::kMicrosecond);

void FightPicture(benchmark::State& state) {
    Fight fight(int(state.range(0)));
    fight.Draw();  // the first picture also prepares what draws them all
    for (auto _ : state) fight.Draw();
}
BENCHMARK(FightPicture)->Arg(1)->Arg(60)->Arg(600)->Iterations(45)->Unit(benchmark::kMicrosecond);

void WholeFight(benchmark::State& state, int monsters) {
    Fight fight(monsters);
    MeasureFrames(state, fight);
}
BENCHMARK_CAPTURE(WholeFight, duel, 1)->Name("The game: a frame of a fight")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WholeFight, many, 60)
    ->Name("The game: a frame of a fight with 60 monsters")
    ->Unit(benchmark::kMillisecond);

void BodiesInALoop(benchmark::State& state) {
    const Fight fight(int(state.range(0)));
    for (auto _ : state) {
        for (const Ref<Node>& one : fight.All()) benchmark::DoNotOptimize(StaticFuns::IsAlive(one));
    }
}
BENCHMARK(BodiesInALoop)->Arg(60)->Arg(600)->Unit(benchmark::kMicrosecond);

}  // namespace
