// The levels without a server and without a window: a player as strong as they ask for enters, fights by himself, and
// has one potion with him.
#pragma once

#include "Avatar.h"
#include "combat/battle/AutoBattle.h"
#include "combat/battle/SBattleControl.h"
#include "core/ApiRandom.h"
#include "core/GameConfig.h"
#include "core/InitValueDefs.h"
#include "engine/Content.h"
#include "engine/Layers.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "startup/Game.h"
#include "startup/Startup.h"
#include "tables/TemplateManager.h"
#include "toolkit/UICamera.h"

class LevelRun {
public:
    enum class End { Won, Fallen, TimeUp };

    LevelRun() {
        JoinFrames(world);
        // It gives each scene what it needs, but must not begin to sign in.
        const engine::Ref<engine::Node> game = engine::CreateNode("Game"), eye = engine::CreateNode("2DCamera", game);
        engine::KeepAcrossLoads(game);
        game->Add<Game>()->SetEnabled(false);
        eye->localPosition = {1000, 1000, 1000};
        eye->Add<UICamera>()->cullingMask = engine::LayerMask("GUI");
    }

    /// Once a program.
    static void LoadContent() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        InitValueDefs::Init();
        TemplateManager::LoadAtOnce();
        RegisterGame();
    }

    /// With the same draws each time that `seed` is the same.
    void Enter(int levelID, int profession, int seed = 1) {
        ApiRandom::Seed(std::uint32_t(seed));
        BeAsStrongAs(*TemplateLevelA::Instance().GetLevelAByID(levelID), profession);
        AClientApis::curLevelID = levelID;
        SBattleControl::GetInstance().EnterLevel();
        world.Frame(0);
    }

    /// To its end, or to the gate behind a map, for so many seconds at most.
    End Fight(float atMost, const char* until = "EndPoint(Clone)") {
        constexpr float step = 0.04f;
        bool hasPotion = true;
        for (float passed = 0; passed < atMost; passed += step) {
            world.Frame(step);
            AAvatarClient& me = AGameClient::myAvatar();
            const bool isInNeed = me.CurHp() > 0 && me.CurHp() < me.GetHp() / 5;
            if (isInNeed && std::exchange(hasPotion, false)) {
                me.AddCurHp(me.GetHp());
                me.AddCurMp(me.GetMp());
            }
            const engine::Ref<engine::Node> player = engine::FirstTagged("Player");
            if (engine::FindNode(until)) return End::Won;
            if (me.CurHp() < 1) return End::Fallen;
            if (player && !player->Get<AutoBattle>()) player->Add<AutoBattle>();
        }
        return End::TimeUp;
    }

    void Leave() {
        SBattleControl::GetInstance().DoExitLevel();
        world.Frame(0);
    }

    engine::World world;

private:
    /// As the server makes him, with the skills of his level and without equipment.
    static void BeAsStrongAs(const LevelAStruct& level, int profession) {
        Avatar avatar(1, "Gwen", profession);
        while (avatar.GetLevel() < level.avatarLevel || avatar.GetFightPower() < level.exceptedFightingCapacity) {
            avatar.SetLevel(avatar.GetLevel() + 1);
        }
        AAvatarClient& me = AGameClient::myAvatar();
        me.reinit(1, "Gwen", profession);
        for (const ParamUpdate& param : avatar.GetParamUpdates()) me.SetParamValue(param);
        GCSkillUpdateData skills;
        for (const auto& [id, skill] : ASkillDataLoader::Instance().AllSkillData()) {
            const bool isHis = skill->iOccupation == profession;
            if (isHis && skill->iLearnLevel <= avatar.GetLevel()) skills.skills.push_back({id});
        }
        me.skillComponentClient.OnReceiveSkillUpdate(skills);
    }
};
