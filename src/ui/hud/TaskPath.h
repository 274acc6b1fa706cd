// What brings a mission forward: a talk, a screen, or a word to the server.
#pragma once

#include "model/AMissionComponent.h"

namespace StaticFuns {

/// The player has chosen the mission and wants to go on with it.
void TaskPath(const AMission& mission);
/// Takes it on, talks about it, or hands it in.
void ProcessTask(const AMission& mission, int npcID);
void OpenNpcTalk(int missionID);
/// The list that has it, with that level chosen. False when there is none.
bool OpenLevel(int levelID);
void CreateUIVipLevel(int levelID);

}  // namespace StaticFuns
