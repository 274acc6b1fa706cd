// Names and ids that code refers to.
#pragma once

namespace GameConstants {

// Keys of what the game and the services of its platform tell each other.

inline constexpr char UserIdKey[] = "uid";
inline constexpr char RoleIdKey[] = "rid";
inline constexpr char UserCode[] = "ucd";
inline constexpr char DeviceId[] = "did";
inline constexpr char DeviceOS[] = "dos";
inline constexpr char DeviceModel[] = "dmod";
inline constexpr char AppVersion[] = "appv";
inline constexpr char PlatformKey[] = "platform";
inline constexpr char Facebook[] = "facebook";  // the kind of account that can be bound to this one
inline constexpr char FbIdKey[] = "fbid";
inline constexpr char PlayedKey[] = "playing";  // avatars that are in the world, in other games
inline constexpr char NewPlayer[] = "npl";
inline constexpr char Operation[] = "opr";
inline constexpr char CreateAvatar[] = "crt";
inline constexpr char SelectAvatar[] = "slt";
inline constexpr char TemplateId[] = "tmp";
inline constexpr char NickName[] = "nik";

inline constexpr int AirPlaneTicketId = 600126;  // an item
inline constexpr int ClientSideClose = 3666;     // how a connection ends that the client closes
inline constexpr int PlayedElsewhere = 4001;     // how it ends when another game has taken over the avatar

// Rows of the tutorial that open a function, and one of the help.

inline constexpr int NewGuideShengqi = 31;
inline constexpr int NewGuideZhanxing = 38;
inline constexpr int NewGuideVipLevel = 22;
inline constexpr int NewGuideDaily = 34;
inline constexpr int NewGuideDuihuanSW = 26;
inline constexpr int HelpDuihuanSW = 26;

}  // namespace GameConstants
