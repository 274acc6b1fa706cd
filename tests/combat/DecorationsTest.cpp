// What only scenes and models carry.
#include "Stage.h"
#include "combat/effects/Decorations.h"
#include "engine/ClipPlayer.h"

using engine::Ref;

namespace {

class Decorations : public Stage {};

TEST_F(Decorations, ShowAModelWithItsEffectsOnceOrAgainAndAgain) {
    for (const bool loop : {false, true}) {
        const Ref<ActionEffect> show = engine::CreateNode("stand")->Add<ActionEffect>();
        show->model = "Prefabs/Player/player_02_C_01";
        show->action = "death";
        show->effect = {"Prefabs/Effect/shield_01"};
        show->effectPoint = {"Bip01 HeadNub"};
        // The start falls between the two checks: after 0.1 s nothing plays yet, after 0.3 s the
        // clip runs and the effect hangs on its bone.
        show->beginTime = 0.2f;
        show->interval = 3;
        show->loop = loop;
        Run(0.1f);
        const Node model = engine::FindNode("player_02_C_01(Clone)");
        const Ref<engine::ClipPlayer> clips = model->GetBelow<engine::ClipPlayer>();
        EXPECT_FALSE(clips->IsPlaying("death"));
        Run(0.2f);
        EXPECT_TRUE(clips->IsPlaying("death"));
        const Node effect = model->Find("shield_01(Clone)");
        ASSERT_TRUE(effect);
        EXPECT_EQ(effect->Parent()->name, "Bip01 HeadNub");
        // Switched off by hand, so that after a further 3 s, one interval, it is active again only
        // if the show has repeated itself.
        effect->SetActive(false);
        Run(3);
        EXPECT_EQ(effect->IsActive(), loop);
        // The next round looks for a model of the same name and must not find this one.
        engine::Destroy(model);
        engine::Destroy(show);
    }
}

TEST_F(Decorations, MotionsOfOnePictureAddUp) {
    const Node water = engine::CreateNode("water");
    const Ref<engine::Renderer> surface = water->Add<engine::Renderer>();
    const auto move = [&](const char* texture, engine::Vector2 way, float value) {
        const Ref<MaterialMotion> motion = water->Add<MaterialMotion>();
        motion->texture = texture;
        motion->way = way;
        motion->values = {value};
    };
    move("scroll", {1, 0}, 0.75f);
    move("scroll", {1, 1}, 0.5f);
    move("scale", {2, 4}, 0.5f);
    // The motions add to the offset the material already has. Along x that is 0.125 + 0.75 + 0.5 =
    // 1.375, which wraps round to 0.375, and along y it is 0.5. The scale is 0.5 times {2, 4}. All
    // these fractions are exact in binary, so they can be compared for equality.
    surface->OwnMaterial().textureOffset = {0.125f, 0};
    Run(0.1f);
    EXPECT_EQ(surface->OwnMaterial().textureOffset, (engine::Vector2{0.375f, 0.5f}));
    EXPECT_EQ(surface->OwnMaterial().textureScale, (engine::Vector2{1, 2}));
}

}  // namespace
