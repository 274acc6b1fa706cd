// Builds the visible body of a player's character: the armour's model with the weapons in its hands and on its back,
// and the wing. The same is done for the small models that screens show.
#pragma once

#include <cstdint>
#include <string>

#include "actors/Ani_Base.h"
#include "data/Maps.h"
#include "data/Suits.h"
#include "engine/Node.h"

class AAvatarClient;

/// What a character wears. Without a weapon it gets that of its profession.
struct SuitPack {
    SuitPack(int occupation, int weaponID = 0, int armorID = 0, std::int64_t wingId = 0);
    explicit SuitPack(const AAvatarClient& avatar);

    Occupation occupation;
    int weaponID;  // suits
    int armorID;
    std::int64_t wingId;  // an item
};

namespace ModelManager {

using Node = engine::Ref<engine::Node>;

/// A character for the scene, or nothing when there is no such model. Where it stands and what it does is the caller's.
Node CreatePeople(const SuitPack& suits);

// For screens: the model is put below the parent in place of the one there, and the player can turn it. Nothing when
// there is no such model.

Node PreviewArmor(const Node& parent, const std::string& model, Occupation occupation);
Node InitModelWithSuit(const Node& parent, const SuitPack& suits);
/// The player's own, with everything that he wears; without a name in the armour that he wears, too.
Node InitMyModel(const Node& parent, const std::string& model = {});

std::string GetArmorModelName(Occupation occupation, int armorID);

// What a character wears can change.

/// Changes what the character doesn't show yet.
void Wear(const Node& character, const SuitPack& suits);
void ChangeArmor(const Node& character, const ASuitData& armor);
void ChangeWeapon(const Node& character, int suitID);
void ChangeWeapon(const Node& character, const ASuitData& suit);
void AttachWing(const Node& character, Occupation occupation, int wingID);
void ClearWing(const Node& character);

/// To what the player wears now.
void ResetMyWeapon(const Node& character);
void ResetMyWing(const Node& character);

bool HasWing(const Node& character);
bool IsWingHide(const Node& character);
/// Folds the wing, or spreads it again.
void HideWing(const Node& character);
void StartFly(const Node& character);
void StopFly(const Node& character);
/// Who comes into a scene with a wing doesn't take off there.
void DoWingOnLoad(const Node& character);

/// Whether it is the weapon with which everybody of the player's profession begins.
bool IsDefaultSuit(int suitID);

}  // namespace ModelManager
