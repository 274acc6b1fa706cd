// Opens and closes screens by kind.
#pragma once

#include <initializer_list>
#include <vector>

#include "engine/Node.h"

enum ENUM_UI : int {
    E_UIMAINUI = 0,
    E_UITASK = 1,
    E_UINPCTALK = 2,
    E_UILEVEL_ELITE = 3,
    E_UIBAG = 4,
    E_UIEQUIPTIP = 5,
    E_UIREFINERY = 6,
    E_UILEVELPOINTS = 7,
    E_UISYSTEMTIP = 8,
    E_UISYSTEMSET = 9,
    E_UINPCTALKPARENT = 10,
    E_UICOMMONTIP = 11,
    E_UIITEMTIP = 12,
    E_UIFIGHTUI = 13,
    E_UISALE = 14,
    E_UISHOP = 15,
    E_UISKILL = 16,
    E_UIEMBED = 17,
    E_UILOADING = 18,
    E_UISUIT = 19,
    E_UIRUSH = 21,
    E_UIDAILYMISSION = 22,
    E_UIASTRAL = 23,
    E_UIDARENA = 24,
    E_UIDARENAPLAY = 25,
    E_UIRANK = 26,
    E_UIACTIVITY = 27,
    E_UIWORLDBOSS = 28,
    E_UINORMALLEVEL = 29,
    E_UIAWARD = 30,
    E_UIMAIL = 31,
    E_UICONLOGINAWARD = 32,
    E_UICHECKAVATARINFO = 33,
    E_UIEXCHANGE = 34,
    E_UISYSTEMNOTICE = 35,
    E_UIQUESTIONS = 36,
    E_UIEMOCHENG = 37,
    E_UITEACHING = 38,
    E_UINORMALSHOP = 39,
    E_UILOGIN = 40,
    E_UIAvatarList = 43,
    E_UICreateAvatar = 44,
    E_UIFriend = 45,
    E_UIOneDayGift = 46,
    E_UICommonCover = 47,
    E_UIFriendChat = 48,
    E_UIActivePoint = 49,
    E_UINewGuidFly = 50,
    E_UITeam = 51,
    E_UINewGuidFlyCity = 52,
    E_UINewGuidDes = 53,
    E_UILEVEL_NORMAL = 54,
    E_UILEVEL_TEST = 55,
    E_UINewGuidDesSe = 56,
    E_UIChenghao = 57,
    E_UIChoujiang = 58,
    E_UIHallow = 59,
    E_UIPVPRealResult = 60,
    E_UIPVPRealMatch = 61,
    E_UIPVPEnter = 62,
    E_UIGifts = 63,
    E_UIPREVIEW = 64,
    E_UIVIP = 65,
    E_UIKING = 66,
    E_UIAnnouncement = 67,
    E_UIALLServerList = 68,
    E_UIPayment = 69,
    E_UIPVPTower = 70,
    E_UIFASTBUY = 71,
    E_UICHAT = 72,
    E_UIDiamondNotEnough = 73,
    E_UIPVPTowerEnd = 74,
    E_UIDIAMONDCOMPOSITE = 75,
    E_UILUANDOURESULT = 76,
    E_UIWORLDBOSSREWARD = 77,
    E_UISUITRECAST = 78,
    E_UISUITITEMUNLOCK = 79,
    E_UIEXCHANGE_D_TO_R = 80,
    E_UINPCSHOUCHONG = 81,
    E_UIWELFARE = 82,
    E_UIBatchBuy = 83,
    E_UIRole = 84,
    E_UIAccount = 85,
    UIMESSAGEBOX = 86,
    E_UILEVEL_VIP = 87,
    E_UIWaiting = 88,
    E_UICOOKIESHOP = 89,
};

/// What is known of a screen. Each has one row, in the list of its folder.
struct ScreenKind {
    ENUM_UI kind;
    const char* layout;                 // in content/Prefabs/UI
    const engine::ComponentType* code;  // a UI_Base
    int priority = 1;                   // the higher one lies above
    const char* button = nullptr;       // of the city, which opens it
    int level = 0;                      // of the player, from which on that does
};

namespace Factory_UI {

void Register(std::initializer_list<ScreenKind> screens);
const std::vector<ScreenKind>& Kinds();

/// Opens a screen of that kind above the others of its priority, in place of the one that is open; the loading screen
/// stays when it is there already. Nothing when there is no root for screens, or no such screen.
engine::Ref<engine::Node> CreateUI(int kind);
void CloseUI(int kind);
/// The open screen of that kind, also a hidden one.
engine::Ref<engine::Node> GetUI(int kind);

}  // namespace Factory_UI
