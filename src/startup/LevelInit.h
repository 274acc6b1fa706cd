// The first scene, and the one to which every way out of the game leads: takes the newest settings from the content
// server, and lets nobody pass whose client is too old, or while the servers are being looked after.
#pragma once

#include "engine/Component.h"

class LevelInit : public engine::Behaviour {
public:
    void FirstFrame() override;

private:
    engine::Routine LoadRemoteConf();
    void CheckRemoteConf();
    void OnRetry();
    void TellOfNewVersion();
    void OnDownLink();
};
