/*
 * Passes questions about a player's life, name and sounds on to the avatar behind his body, with
 * 0, an empty name or nothing when there is none.
 */
#include "scene/Data_People.h"

#include "model/AAvatarClient.h"

std::shared_ptr<AAvatarClient> Data_People::avatarInstance() const {
    return std::dynamic_pointer_cast<AAvatarClient>(creatureInstance);
}

// Nobody fights in the city, and so nobody there has an avatar.

float Data_People::HP() const {
    const auto avatar = avatarInstance();
    return avatar ? float(avatar->GetCurHp()) : 0;
}
void Data_People::SetHP(float value) {
    // The avatar stores whole numbers, so the fraction is cut off: 12.9 becomes 12, and 0.5
    // becomes 0.
    if (const auto avatar = avatarInstance()) avatar->SetParamValue(ParamNameDefs::CurHp, int(value));
}
float Data_People::HPMax() const {
    const auto avatar = avatarInstance();
    return avatar ? float(avatar->GetHp()) : 0;
}
std::string Data_People::ShowName() const {
    const auto avatar = avatarInstance();
    return avatar ? avatar->AvatarName() : std::string();
}

const PlayerMusicStruct* Data_People::Music() const {
    const auto avatar = avatarInstance();
    // The table's rows for players start above 10000: content ID 2 reads row 10002.
    return avatar ? TemplatePlayerMusic::Instance().GetPlayerMusicByID(10000 + avatar->GetContentID()) : nullptr;
}
