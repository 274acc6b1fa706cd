#include "ui/screens/Screens.h"

#include "engine/Declaration.h"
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

void RegisterScreens() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<UI_Account>(),
                                &TypeOf<UI_Activity>(),
                                &TypeOf<UI_Arena>(),
                                &TypeOf<UI_ArenaPlay>(),
                                &TypeOf<UI_ArenaPlay_Fail>(),
                                &TypeOf<UI_PvpEnter>(),
                                &TypeOf<UI_PVPAttach>(),
                                &TypeOf<UI_PVPReal>(),
                                &TypeOf<UI_PVPLuandou>(),
                                &TypeOf<UI_PVPTower>(),
                                &TypeOf<UI_PVPTower_End>(),
                                &TypeOf<UI_Rank>(),
                                &TypeOf<UI_FriendChat>(),
                                &TypeOf<UI_Friend>(),
                                &TypeOf<UI_CheckAvatarInfo>(),
                                &TypeOf<UI_Chat>(),
                                &TypeOf<UI_DailyMission>(),
                                &TypeOf<UI_NpcTalk>(),
                                &TypeOf<UI_NpcTalkParent>(),
                                &TypeOf<UI_Task>(),
                                &TypeOf<UI_ActivePoint>(),
                                &TypeOf<UI_Help>(),
                                &TypeOf<UI_King>(),
                                &TypeOf<UI_Question>(),
                                &TypeOf<UI_Emocheng>(),
                                &TypeOf<UI_WorldBoss>(),
                                &TypeOf<UI_WorldBossReward>(),
                                &TypeOf<UI_Astral>(),
                                &TypeOf<UI_Bag>(),
                                &TypeOf<UI_Role>(),
                                &TypeOf<UI_Sale>(),
                                &TypeOf<UI_Title>(),
                                &TypeOf<UI_Composite>(),
                                &TypeOf<UI_DiamondComposite>(),
                                &TypeOf<UI_Skill>(),
                                &TypeOf<UI_Choujiang>(),
                                &TypeOf<UI_ItemTip>(),
                                &TypeOf<UI_Level>(),
                                &TypeOf<UI_Mail>(),
                                &TypeOf<UI_Rush>(),
                                &TypeOf<UI_Team>(),
                                &TypeOf<UI_Level_Normal>(),
                                &TypeOf<UI_Level_Points>(),
                                &TypeOf<UI_Level_VIP>(),
                                &TypeOf<UI_Payment>(),
                                &TypeOf<UI_Preview>(),
                                &TypeOf<UI_SystemSet>(),
                                &TypeOf<UI_Tooltip_Equip>(),
                                &TypeOf<UI_EmbedStorelist>(),
                                &TypeOf<UI_Refinery>(),
                                &TypeOf<UI_Hallow>(),
                                &TypeOf<UI_OneDayGift>(),
                                &TypeOf<UI_ConLoginAward>(),
                                &TypeOf<UI_Award>(),
                                &TypeOf<UI_FirstCharge>(),
                                &TypeOf<UI_Gifts>(),
                                &TypeOf<UI_Vip>(),
                                &TypeOf<UI_Welfare>(),
                                &TypeOf<UI_BatchBuy>(),
                                &TypeOf<UI_RandomShop>(),
                                &TypeOf<UI_CookieShop>(),
                                &TypeOf<UI_NormalShop>(),
                                &TypeOf<UI_FastBuy>(),
                                &TypeOf<UI_Exchange>(),
                                &TypeOf<UI_DiamondToReputation>(),
                                &TypeOf<UI_DiamondNotEnough>(),
                                &TypeOf<UI_Suit>(),
                                &TypeOf<UIPageManager>(),
                                &TypeOf<UI_Suit_ItemUnlock>(),
                                &TypeOf<UI_Suit_RecastCtrl>()});
}
