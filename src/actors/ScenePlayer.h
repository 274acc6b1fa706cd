// Puts a player's character into a scene, with everything that belongs to it there: its name, its shadow, and what
// moves it.
#pragma once

#include <memory>
#include <optional>

#include "actors/ModelManager.h"
#include "scene/Data_Body.h"

struct CreatePara {
    /// Looks, name and honours of an avatar.
    explicit CreatePara(const AAvatarClient& avatar);

    std::int64_t Id;  // of the avatar
    SuitPack modelInfo;
    std::string sName;
    std::optional<engine::Color> nameColor;  // else that of the plate
    int TitleID;
    int honor;  // of fights between players
    engine::Vector3 pos;
    bool InCity = true, isSelf = false;

    // Only in fights.

    PARTY party = PARTY::Invalid;
    std::shared_ptr<AAvatarClient> avatarInstance;
    bool isOperateCamera = false;  // its skills may shake the picture
};

namespace StaticFuns {

/// Nothing when there is no such model. With `bColor`, somebody else's name is blue.
engine::Ref<engine::Node> CreateScenePlayer(const CreatePara& p, bool bColor = false);
/// Below his name; he may have chosen another one.
void ShowTitle(const engine::Node& body, const AAvatarClient& avatar);

}  // namespace StaticFuns
