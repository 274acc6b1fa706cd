// The same fight comes out alike, whether or not somebody looks on: what is seen of it decides nothing.
#include <fmt/format.h>

#include "FightStage.h"
#include "combat/monsters/AI_Base.h"
#include "combat/monsters/Factory_Monster.h"
#include "combat/skills/Factory_Skill.h"
#include "core/ApiRandom.h"
#include "engine/Canvas.h"
#include "scene/Cameras.h"
#include "scene/Data_People.h"

namespace {

// Plays one fight of 270 frames from a seed and boils what is left of it down to a string, so that
// two fights compare as two texts. Play seeds the random numbers before it creates anybody, sets
// people, camera and skills going, and reads the result last. A picture, if wanted, is drawn after
// the world's step and is the one difference between the two ways.
class Arena : public FightStage {
public:
    using FightStage::SetUpTestSuite;
    /// What is left of it after six seconds.
    std::string Play(int seed, bool isSeen) {
        ApiRandom::Seed(seed);
        GameConfig::InitRemote("suishi = 1");
        registry->node.Add<AI_Manager>();
        const Node player = CreatePlayer(3);
        player->Get<Data_People>()->Joystick = false;
        player->Get<Data_People>()->avatarInstance()->SetParamValue(ParamNameDefs::CurHp, 10'000);
        for (int id = 20001; id <= 20011; ++id) {
            // The remainders by 4 and 3 give eleven ids eleven different places; 20001, for one,
            // stands at (-2, 0, 2).
            Factory_Monster::CreateMonter(id, {float(id % 4) * 3 - 5, 0, float(id % 3) * 3 + 2});
        }
        std::optional<engine::Canvas> canvas;
        if (isSeen) canvas.emplace(320, 180);
        MakeLevelCamera("Prefabs/Camera/Camera_Duplicate")->Get<Camera_Duplicate>()->target = player;
        for (int frame = 0; frame < 270; ++frame) {
            constexpr int skills[] = {11, 12, 13, 14, 100003};
            if (frame % 60 == 0) Factory_Skill::CreateSkill(skills[frame / 60 % std::size(skills)], *player);
            world.Frame(1 / 45.);
            if (!canvas) continue;
            canvas->Clear({});
            UICamera::DrawAll(*canvas);
            canvas->Present();
        }
        // The next number of the shared series betrays a draw too many or too few, even where the
        // survivors look alike.
        std::string left = fmt::format("{}", ApiRandom::Instance().Next(1 << 30));
        for (const Node& one : registry->GetPartyOtherAll({})) {
            const engine::Vector3 place = one->Position();
            left += fmt::format("\n{} {} {} {} {}", one->name, one->Get<Data_Body>()->HP(), place.x, place.y, place.z);
        }
        return left;
    }

private:
    void TestBody() override {}
};

TEST(Fights, EndTheSameWithAndWithoutAPicture) {
    Arena::SetUpTestSuite();
    const std::string unseen = Arena().Play(7, false);
    EXPECT_EQ(Arena().Play(7, false), unseen);
    EXPECT_EQ(Arena().Play(7, true), unseen);
    EXPECT_NE(Arena().Play(8, false), unseen);
}

}  // namespace
