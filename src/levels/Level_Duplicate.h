// A map of a level: brings in the player and his team, and does what the server's answers lead to.
#pragma once

#include <map>

#include "core/Events.h"
#include "levels/Level_Fight.h"
#include "ui/hud/UI_Fight.h"

class AAvatarClient;

class Level_Duplicate : public Level_Fight {
public:
    void Created() override;

private:
    void InitCrush();
    void ShowTimeLimit();

    void Join(const AAvatarClient& avatar, const engine::Ref<engine::Node>& body, engine::Color color);
    void initTeammateTest();
    void AddTeammate(const std::shared_ptr<AAvatarClient>& mate);
    void CalDSP();
    void teammateEscapeCb(const std::shared_ptr<AAvatarClient>& mate);

    void ExitLevelBack(const GCLevelEndResult& result);
    void monsterDropCb(const GCDropResultInform& drop);

    struct Fighter {
        engine::Ref<engine::Node> body;
        std::string name;
        engine::Color color;
    };
    std::map<std::int64_t, Fighter> team;  // by avatar, the player included; only in a team
};
