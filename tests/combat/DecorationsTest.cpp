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
        effect->SetActive(false);
        Run(3);
        EXPECT_EQ(effect->IsActive(), loop);
        engine::Destroy(model);
        engine::Destroy(show);
    }
}

}  // namespace
