/*
 * Tells the engine and the screen factory which classes stand behind the screens. Other code then
 * names a screen by its id alone, as UI_Main does when it calls Factory_UI::CreateUI with
 * E_UIDAILYMISSION, and the row with that id ties it to a class. The registration therefore
 * belongs before the first such request. The tables name the classes themselves, so each of them
 * must be declared here, and that is why most of the includes are screen headers.
 */
#include "ui/screens/Screens.h"

#include "core/Factory_UI.h"
#include "engine/Declaration.h"
#include "ui/hud/UI_Main.h"
#include "ui/screens/astral/UI_Astral.h"
#include "ui/screens/character/UI_Bag.h"
#include "ui/screens/character/UI_ItemTip.h"
#include "ui/screens/character/UI_Role.h"
#include "ui/screens/character/UI_Sale.h"
#include "ui/screens/character/UI_Title.h"
#include "ui/screens/character/UI_Tooltip_Equip.h"
#include "ui/screens/company/UI_Chat.h"
#include "ui/screens/company/UI_CheckAvatarInfo.h"
#include "ui/screens/company/UI_Friend.h"
#include "ui/screens/company/UI_FriendChat.h"
#include "ui/screens/company/UI_Mail.h"
#include "ui/screens/company/UI_Rank.h"
#include "ui/screens/company/UI_Rush.h"
#include "ui/screens/company/UI_Team.h"
#include "ui/screens/contests/UI_ActivePoint.h"
#include "ui/screens/contests/UI_Emocheng.h"
#include "ui/screens/contests/UI_Help.h"
#include "ui/screens/contests/UI_King.h"
#include "ui/screens/contests/UI_Question.h"
#include "ui/screens/contests/UI_WorldBoss.h"
#include "ui/screens/gifts/UI_Award.h"
#include "ui/screens/gifts/UI_ConLoginAward.h"
#include "ui/screens/gifts/UI_FirstCharge.h"
#include "ui/screens/gifts/UI_Gifts.h"
#include "ui/screens/gifts/UI_OneDayGift.h"
#include "ui/screens/gifts/UI_Vip.h"
#include "ui/screens/gifts/UI_Welfare.h"
#include "ui/screens/growth/UI_Composite.h"
#include "ui/screens/growth/UI_DiamondComposite.h"
#include "ui/screens/growth/UI_EmbedStorelist.h"
#include "ui/screens/growth/UI_Hallow.h"
#include "ui/screens/growth/UI_Refinery.h"
#include "ui/screens/growth/UI_Suit.h"
#include "ui/screens/growth/UI_Suit_ItemUnlock.h"
#include "ui/screens/growth/UI_Suit_Pages.h"
#include "ui/screens/growth/UI_Suit_RecastCtrl.h"
#include "ui/screens/levels/UI_Choujiang.h"
#include "ui/screens/levels/UI_Level.h"
#include "ui/screens/levels/UI_Level_Normal.h"
#include "ui/screens/levels/UI_Level_Points.h"
#include "ui/screens/missions/UI_DailyMission.h"
#include "ui/screens/missions/UI_NpcTalk.h"
#include "ui/screens/missions/UI_Task.h"
#include "ui/screens/purchases/UI_Payment.h"
#include "ui/screens/pvp/UI_Activity.h"
#include "ui/screens/pvp/UI_Arena.h"
#include "ui/screens/pvp/UI_ArenaPlay.h"
#include "ui/screens/pvp/UI_PVPAttach.h"
#include "ui/screens/pvp/UI_PVPLuandou.h"
#include "ui/screens/pvp/UI_PVPReal.h"
#include "ui/screens/pvp/UI_PVPTower.h"
#include "ui/screens/pvp/UI_PVPTower_End.h"
#include "ui/screens/pvp/UI_PvpEnter.h"
#include "ui/screens/settings/UI_Account.h"
#include "ui/screens/settings/UI_SystemSet.h"
#include "ui/screens/shops/UI_BatchBuy.h"
#include "ui/screens/shops/UI_CookieShop.h"
#include "ui/screens/shops/UI_DiamondNotEnough.h"
#include "ui/screens/shops/UI_DiamondToReputation.h"
#include "ui/screens/shops/UI_Exchange.h"
#include "ui/screens/shops/UI_FastBuy.h"
#include "ui/screens/shops/UI_NormalShop.h"
#include "ui/screens/shops/UI_RandomShop.h"
#include "ui/screens/skills/UI_Skill.h"

// Works in two steps: first the classes that go to the engine without an id, then the table of
// those that have one. Both lists hold pointers to what TypeOf returns, so no screen is built
// while this runs; the function only describes them. A further screen needs its header among the
// includes, an id, and a row in the second list. A class that no id should lead to belongs in the
// first list instead.
void RegisterScreens() {
    using engine::TypeOf;
    // None of these four has a row in the table below, so no id given there leads to them; the
    // engine learns of them by type alone. UI_ArenaPlay_Fail shows the difference: UI_ArenaPlay
    // can be asked for by E_UIDARENAPLAY, its neighbour has no such id. Whoever wants to open one
    // of them by id has to add a row for it.
    engine::RegisterComponents(
        {&TypeOf<UI_ArenaPlay_Fail>(), &TypeOf<UI_Help>(), &TypeOf<UI_EmbedStorelist>(), &TypeOf<UIPageManager>()});
    // The id is what tells rows apart; names and classes may repeat. "02Guanqia_Mowang" serves
    // both E_UILEVEL_ELITE and E_UILEVEL_TEST, and "11Tips_Input" serves UI_Sale as well as
    // UI_BatchBuy. UI_Level stands behind three ids, so the class alone does not tell which screen
    // is meant. After the type come up to three optional values, filled by position: a later one
    // can't be given without those before it. E_UILEVEL_ELITE, for instance, has to write 2 and
    // "11BtnBattleElite" to reach UI_Main::eliteLevel.
    Factory_UI::Register({
        {E_UITASK, "03Renwu", &TypeOf<UI_Task>(), 1, "01But_renwu"},
        {E_UINPCTALK, "04NPCTalk", &TypeOf<UI_NpcTalk>()},
        {E_UILEVEL_ELITE, "02Guanqia_Mowang", &TypeOf<UI_Level>(), 2, "11BtnBattleElite", UI_Main::eliteLevel},
        {E_UIBAG, "06Bag", &TypeOf<UI_Bag>(), 1, "01But_Beibao"},
        {E_UIEQUIPTIP, "10Tooltip_ZB", &TypeOf<UI_Tooltip_Equip>(), 3},
        {E_UIREFINERY, "07Dazao", &TypeOf<UI_Refinery>(), 1, "03But_qianghua"},
        {E_UILEVELPOINTS, "02Guanqia_pingjia", &TypeOf<UI_Level_Points>()},
        {E_UISYSTEMSET, "08Shezhi", &TypeOf<UI_SystemSet>(), 1, "05But_Setting"},
        {E_UINPCTALKPARENT, "04NPCTalkParent", &TypeOf<UI_NpcTalkParent>(), 0},
        {E_UIITEMTIP, "10Tooltip_DJ", &TypeOf<UI_ItemTip>(), 3},
        {E_UISALE, "11Tips_Input", &TypeOf<UI_Sale>(), 2},
        {E_UISHOP, "12Suijishangdian", &TypeOf<UI_RandomShop>(), 1, "04But_Shop"},
        {E_UISKILL, "05Jineng_02", &TypeOf<UI_Skill>(), 1, "02But_Jineng"},
        {E_UIEMBED, "07Dazao_HC", &TypeOf<UI_Composite>(), 2},
        {E_UISUIT, "12Taozhuang_New", &TypeOf<UI_Suit>(), 1, "04But_huanzhuang"},
        {E_UIRUSH, "02Guanqia_guaji", &TypeOf<UI_Rush>(), 2},
        {E_UIDAILYMISSION, "03Renwu_Daily", &TypeOf<UI_DailyMission>(), 1, "05But_TaskDaily"},
        {E_UIASTRAL, "16Zhanxing", &TypeOf<UI_Astral>(), 1, "05But_zhanxing"},
        {E_UIDARENA, "17_PVP", &TypeOf<UI_Arena>(), 1, "03But_jingji"},
        {E_UIDARENAPLAY, "19_Battle", &TypeOf<UI_ArenaPlay>()},
        {E_UIRANK, "18_Rankinglist", &TypeOf<UI_Rank>(), 1, "02But_Rankinglist"},
        {E_UIACTIVITY, "20Activity", &TypeOf<UI_Activity>(), 1, "06But_Activity"},
        {E_UIWORLDBOSS, "21_Boos", &TypeOf<UI_WorldBoss>()},
        {E_UINORMALLEVEL, "02Guanqia_Normal", &TypeOf<UI_Level_Normal>(), 2},
        {E_UIAWARD, "11_TY_Award", &TypeOf<UI_Award>()},
        {E_UIMAIL, "22_Youjian", &TypeOf<UI_Mail>(), 1, "Buttons_02"},
        {E_UICONLOGINAWARD, "24_Denglujiangli", &TypeOf<UI_ConLoginAward>()},
        {E_UICHECKAVATARINFO, "25_Chakan", &TypeOf<UI_CheckAvatarInfo>(), 3},
        {E_UIEXCHANGE, "26_Duihuan", &TypeOf<UI_Exchange>(), 1, "01DuihuanGold"},
        {E_UIQUESTIONS, "29_Dati", &TypeOf<UI_Question>(), 2},
        {E_UIEMOCHENG, "28_Emocheng", &TypeOf<UI_Emocheng>(), 1, "10BtnDevil", UI_Main::towerLevel},
        {E_UINORMALSHOP, "33_Shop01", &TypeOf<UI_NormalShop>()},
        {E_UIFriend, "34_Haoyou", &TypeOf<UI_Friend>(), 1, "04But_Haoyou"},
        {E_UIOneDayGift, "23_Jiangli_zaixian", &TypeOf<UI_OneDayGift>(), 1, "00Jiangli"},
        {E_UIFriendChat, "35_Chat", &TypeOf<UI_FriendChat>(), 2},
        {E_UIActivePoint, "37_Huoyuedu", &TypeOf<UI_ActivePoint>(), 1, "02Bangzhu"},
        {E_UITeam, "39_Team", &TypeOf<UI_Team>(), 1, "Button_Team"},
        {E_UILEVEL_NORMAL, "02Guanqia_General", &TypeOf<UI_Level>(), 2, "11BtnBattle"},
        {E_UILEVEL_TEST, "02Guanqia_Mowang", &TypeOf<UI_Level>(), 2},
        {E_UIChenghao, "38_Chenghao", &TypeOf<UI_Title>()},
        {E_UIChoujiang, "02Guanqia_choujiang", &TypeOf<UI_Choujiang>()},
        {E_UIHallow, "40_Shenqi", &TypeOf<UI_Hallow>(), 1, "04But_Shenqi"},
        {E_UIPVPRealResult, "42_TY_PVP", &TypeOf<UI_PVPReal>()},
        {E_UIPVPRealMatch, "43_Mojie", &TypeOf<UI_PVPAttach>()},
        {E_UIPVPEnter, "43_MojieEnter", &TypeOf<UI_PvpEnter>()},
        {E_UIGifts, "31_Lingjiang", &TypeOf<UI_Gifts>(), 1, "01But_Jiangli"},
        {E_UIPREVIEW, "101_Preview", &TypeOf<UI_Preview>(), 9},
        {E_UIVIP, "45_VIP", &TypeOf<UI_Vip>(), 1, "Label_VIP"},
        {E_UIKING, "46_Jinjian", &TypeOf<UI_King>()},
        {E_UIPayment, "50_Chongzhi", &TypeOf<UI_Payment>(), 1, "Button_Pay01"},
        {E_UIPVPTower, "52_PVPTower", &TypeOf<UI_PVPTower>()},
        {E_UIFASTBUY, "70_Buy_Com", &TypeOf<UI_FastBuy>(), 2},
        {E_UICHAT, "71_Chat", &TypeOf<UI_Chat>()},
        {E_UIDiamondNotEnough, "69_PayCom", &TypeOf<UI_DiamondNotEnough>(), 7},
        {E_UIPVPTowerEnd, "52_PVPTowerEnd", &TypeOf<UI_PVPTower_End>()},
        {E_UIDIAMONDCOMPOSITE, "07Dazao_HC_Stone", &TypeOf<UI_DiamondComposite>()},
        {E_UILUANDOURESULT, "78_MeishenJiesuan", &TypeOf<UI_PVPLuandou>()},
        {E_UIWORLDBOSSREWARD, "79_Moyutulong", &TypeOf<UI_WorldBossReward>()},
        {E_UISUITRECAST, "12Taozhuang_xilian", &TypeOf<UI_Suit_RecastCtrl>()},
        {E_UISUITITEMUNLOCK, "12Taozhuang_New02", &TypeOf<UI_Suit_ItemUnlock>()},
        {E_UIEXCHANGE_D_TO_R, "78_ZuanshiHuanShengwang", &TypeOf<UI_DiamondToReputation>(), 1, "00DuihuanSW"},
        {E_UINPCSHOUCHONG, "78_Shouchong", &TypeOf<UI_FirstCharge>(), 1, "00shouchong"},
        {E_UIWELFARE, "31_Lingjiang_qiandao", &TypeOf<UI_Welfare>(), 1, "00Qiri"},
        {E_UIBatchBuy, "11Tips_Input", &TypeOf<UI_BatchBuy>()},
        {E_UIRole, "06Role", &TypeOf<UI_Role>(), 1, "Playerhead"},
        {E_UIAccount, "08Account", &TypeOf<UI_Account>()},
        {E_UILEVEL_VIP, "02Guanqia_VIP", &TypeOf<UI_Level_VIP>(), 2, "11BtnBattleVIP"},
        {E_UICOOKIESHOP, "12CookieShop", &TypeOf<UI_CookieShop>(), 1, "BtnCookie"},
    });
}
