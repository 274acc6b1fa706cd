// What every reply and push does: first to the model, then tips and events, then what is asked next. Each group of
// results has a file here.
#pragma once

#include <cstdint>
#include <vector>

#include "model/KeptForAvatar.h"
#include "protocol/common.h"
#include "results/Tips.h"

enum class EMissionTest;

namespace DataManager {

/// What the wheel of the payment lottery offers at present.
inline KeptForAvatar<std::vector<ItemInfo>> LotteryItems;

}  // namespace DataManager

using AvatarCell = GCAvatarListNotifyData::Avatar;

namespace OnlineSubsystem {

/// Takes replies, pushes and the loss of connections from now on.
void Init();

/// The avatars of the account; and one of them, or nothing.
inline std::vector<AvatarCell> avatarList;
AvatarCell* FindAvatar(std::int64_t avatarID);
/// Those of them that were in the world at the sign-in: whoever enters with one ends the game that plays it.
inline std::vector<std::int64_t> playedElsewhere;

/// Whether the loss of the game server is told. Who closes the connection himself clears it for that one time.
inline bool s_bNeedTip = true;

/// A line for testers, in the log and as "ClientLogEvent".
void tellClientDebugLog(const std::string& sLog);

/// Leaves the servers and goes back to the first screen, to sign in anew.
void Relogin();

/// Before the last change.
inline int preFightPower = 0, preLevel = 0;

inline int worldBossHp = 0, worldBossMaxHp = 1, worldBossLevel = 0;

// Results that no record of the contract brings.

void resultCmdFrontEndServerInvalid();
void resultCmdKingGameRankReward(bool bSuccess, const std::vector<ItemInfo>& lRewards);
/// What AMissionComponent::TestCanAcceptMission gives; the server's answer knows fewer of these.
void resultCmdAcceptMissionResult(EMissionTest questTestResult, int acceptedMissionID);

// The results by group; Init calls each once.

void HandleSession();
void HandleAvatar();
void HandleGrowth();
void HandleLevels();
void HandleFights();
void HandleSocial();
void HandleShops();

}  // namespace OnlineSubsystem
