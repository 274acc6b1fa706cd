#include "core/Factory_UI.h"

#include "core/Level_Change.h"
#include "engine/Collider.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/World.h"
#include "results/Tips.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_Base.h"

using engine::Node;
using engine::Ref;

namespace {

struct Screen {
    int kind;
    const char* layout;
    const char* component;  // a name, since the screens stand above this folder
    int priority = 1;
};

constexpr Screen screens[] = {
    {E_UIMAINUI, "01Zhujiemian", "UI_Main", 0},
    {E_UITASK, "03Renwu", "UI_Task"},
    {E_UINPCTALK, "04NPCTalk", "UI_NpcTalk"},
    {E_UILEVEL_ELITE, "02Guanqia_Mowang", "UI_Level", 2},
    {E_UIBAG, "06Bag", "UI_Bag"},
    {E_UIEQUIPTIP, "10Tooltip_ZB", "UI_Tooltip_Equip", 3},
    {E_UIREFINERY, "07Dazao", "UI_Refinery"},
    {E_UILEVELPOINTS, "02Guanqia_pingjia", "UI_Level_Points"},
    {E_UISYSTEMTIP, "11Tips_TY", "UI_SystemTip", 9},
    {E_UISYSTEMSET, "08Shezhi", "UI_SystemSet"},
    {E_UINPCTALKPARENT, "04NPCTalkParent", "UI_NpcTalkParent", 0},
    {E_UICOMMONTIP, "Custem_systemtips", "UI_CommonTip"},
    {E_UIITEMTIP, "10Tooltip_DJ", "UI_ItemTip", 3},
    {E_UIFIGHTUI, "09Zhandou", "UI_Fight"},
    {E_UISALE, "11Tips_Input", "UI_Sale", 2},
    {E_UISHOP, "12Suijishangdian", "UI_RandomShop"},
    {E_UISKILL, "05Jineng_02", "UI_Skill"},
    {E_UIEMBED, "07Dazao_HC", "UI_Composite", 2},
    {E_UILOADING, "13Loading", "UI_Loading", 10},
    {E_UISUIT, "12Taozhuang_New", "UI_Suit"},
    {E_UIRUSH, "02Guanqia_guaji", "UI_Rush", 2},
    {E_UIDAILYMISSION, "03Renwu_Daily", "UI_DailyMission"},
    {E_UIASTRAL, "16Zhanxing", "UI_Astral"},
    {E_UIDARENA, "17_PVP", "UI_Arena"},
    {E_UIDARENAPLAY, "19_Battle", "UI_ArenaPlay"},
    {E_UIRANK, "18_Rankinglist", "UI_Rank"},
    {E_UIACTIVITY, "20Activity", "UI_Activity"},
    {E_UIWORLDBOSS, "21_Boos", "UI_WorldBoss"},
    {E_UINORMALLEVEL, "02Guanqia_Normal", "UI_Level_Normal", 2},
    {E_UIAWARD, "11_TY_Award", "UI_Award"},
    {E_UIMAIL, "22_Youjian", "UI_Mail"},
    {E_UICONLOGINAWARD, "24_Denglujiangli", "UI_ConLoginAward"},
    {E_UICHECKAVATARINFO, "25_Chakan", "UI_CheckAvatarInfo", 3},
    {E_UIEXCHANGE, "26_Duihuan", "UI_Exchange"},
    {E_UISYSTEMNOTICE, "27SystemNotice", "UI_SystemNotice", 8},
    {E_UIQUESTIONS, "29_Dati", "UI_Question", 2},
    {E_UIEMOCHENG, "28_Emocheng", "UI_Emocheng"},
    {E_UITEACHING, "32_Teaching", "UI_NewGuide", 7},
    {E_UINORMALSHOP, "33_Shop01", "UI_NormalShop"},
    {E_UILOGIN, "00Denglu_Login", "UI_Login"},
    {E_UIAvatarList, "00Denglu_SlectPlayer", "UI_AvatarList"},
    {E_UICreateAvatar, "00Denglu_CreatePlayer", "UI_CreateAvatar"},
    {E_UIFriend, "34_Haoyou", "UI_Friend"},
    {E_UIOneDayGift, "23_Jiangli_zaixian", "UI_OneDayGift"},
    {E_UICommonCover, "36_Restart", "UI_CommonCover", 100},
    {E_UIFriendChat, "35_Chat", "UI_FriendChat", 2},
    {E_UIActivePoint, "37_Huoyuedu", "UI_ActivePoint"},
    {E_UINewGuidFly, "32_Teaching02", "NewGuide_Fly", 7},
    {E_UITeam, "39_Team", "UI_Team"},
    {E_UINewGuidFlyCity, "32_Teaching02", "NewGuide_Fly", 7},
    {E_UINewGuidDes, "32_Teaching", "UI_NewGuide", 7},
    {E_UILEVEL_NORMAL, "02Guanqia_General", "UI_Level", 2},
    {E_UILEVEL_TEST, "02Guanqia_Mowang", "UI_Level", 2},
    {E_UINewGuidDesSe, "32_Teaching", "UI_NewGuide", 7},
    {E_UIChenghao, "38_Chenghao", "UI_Title"},
    {E_UIChoujiang, "02Guanqia_choujiang", "UI_Choujiang"},
    {E_UIHallow, "40_Shenqi", "UI_Hallow"},
    {E_UIPVPRealResult, "42_TY_PVP", "UI_PVPReal"},
    {E_UIPVPRealMatch, "43_Mojie", "UI_PVPAttach"},
    {E_UIPVPEnter, "43_MojieEnter", "UI_PvpEnter"},
    {E_UIGifts, "31_Lingjiang", "UI_Gifts"},
    {E_UIPREVIEW, "101_Preview", "UI_Preview", 9},
    {E_UIVIP, "45_VIP", "UI_Vip"},
    {E_UIKING, "46_Jinjian", "UI_King"},
    {E_UIAnnouncement, "47_Gonggao", "UI_Announcement"},
    {E_UIALLServerList, "68_AllServerList", "UI_ShowAllServerList"},
    {E_UIPayment, "50_Chongzhi", "UI_Payment"},
    {E_UIPVPTower, "52_PVPTower", "UI_PVPTower"},
    {E_UIFASTBUY, "70_Buy_Com", "UI_FastBuy", 2},
    {E_UICHAT, "71_Chat", "UI_Chat"},
    {E_UIDiamondNotEnough, "69_PayCom", "UI_DiamondNotEnough", 7},
    {E_UIPVPTowerEnd, "52_PVPTowerEnd", "UI_PVPTower_End"},
    {E_UIDIAMONDCOMPOSITE, "07Dazao_HC_Stone", "UI_DiamondComposite"},
    {E_UILUANDOURESULT, "78_MeishenJiesuan", "UI_PVPLuandou"},
    {E_UIWORLDBOSSREWARD, "79_Moyutulong", "UI_WorldBossReward"},
    {E_UISUITRECAST, "12Taozhuang_xilian", "UI_Suit_RecastCtrl"},
    {E_UISUITITEMUNLOCK, "12Taozhuang_New02", "UI_Suit_ItemUnlock"},
    {E_UIEXCHANGE_D_TO_R, "78_ZuanshiHuanShengwang", "UI_DiamondToReputation"},
    {E_UINPCSHOUCHONG, "78_Shouchong", "UI_FirstCharge"},
    {E_UIWELFARE, "31_Lingjiang_qiandao", "UI_Welfare"},
    {E_UIBatchBuy, "11Tips_Input", "UI_BatchBuy"},
    {E_UIRole, "06Role", "UI_Role"},
    {E_UIAccount, "08Account", "UI_Account"},
    {UIMESSAGEBOX, "MessageBox", "GUIMessageBox", 101},  // what is waited for may need its answer
    {E_UILEVEL_VIP, "02Guanqia_VIP", "UI_Level_VIP", 2},
    {E_UIWaiting, "UUIWaiting", "UUIWaiting", 110},
    {E_UICOOKIESHOP, "12CookieShop", "UI_CookieShop"},
};

/// A finger meets widgets and models. What has neither can't be touched, whatever its collider says.
void ReportUntouchable(const Node& screen) {
    for (const Ref<engine::Collider>& collider : screen.GetAllBelow<engine::Collider>(true)) {
        const Node& node = collider->node;
        if (node.Get<UIWidget>() || node.GetBelow<engine::Renderer>(true)) continue;
        engine::log::Error("\"{}\" in the layout \"{}\" can't be touched: it has no widget", node.name, screen.name);
    }
}

Ref<Node> loadingScreen;  // lives beside the scenes, so that it covers their change

}  // namespace

Ref<Node> Factory_UI::CreateUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return {};
    CloseUI(kind);
    const auto screen = std::ranges::find(screens, kind, &Screen::kind);
    if (screen == std::end(screens)) return {};
    // One tooltip at a time, whatever it tells of.
    if (kind == E_UIEQUIPTIP) CloseUI(E_UIITEMTIP);
    if (kind == E_UIITEMTIP) CloseUI(E_UIEQUIPTIP);
    if (kind == E_UILOADING && loadingScreen) return loadingScreen;

    const engine::ComponentType* const type = engine::FindComponentType(screen->component);
    const Ref<Node> layout = type ? engine::LoadTemplate(std::string("Prefabs/UI/") + screen->layout) : nullptr;
    if (!layout) {
        engine::log::Warning("the screen \"{}\" has no {} yet", screen->layout, type ? "layout" : "code");
        CommonTip("notReadyYet");
        return {};
    }
    const Ref<Node> node = Instantiate(layout, kind == E_UILOADING ? nullptr : Ref<Node>(root->node));
    if (kind == E_UILOADING) {
        node->localPosition = root->node.localPosition;
        engine::KeepAcrossLoads(node);
        loadingScreen = node;
    }
    node->SetLayerOfAll(root->node.layer);
    ReportUntouchable(*node);
    UI_Base& code = static_cast<UI_Base&>(node->AddComponent(*type));
    code.UITage = kind;
    code.SetPriority(screen->priority);
    code.After(0, &UI_Base::BindClose);
    // Who opens a screen stops walking; a notice or a banner opens none in his eyes.
    const Ref<Node> player = StaticFuns::GetSelfObject();
    if (player && kind != E_UISYSTEMNOTICE && kind != E_UICOMMONTIP) player->Send("StopMove");
    return node;
}

bool Factory_UI::IsThere(int kind) {
    const auto screen = std::ranges::find(screens, kind, &Screen::kind);
    return screen != std::end(screens) && engine::FindComponentType(screen->component);
}

void Factory_UI::CloseUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return;
    for (const Ref<UI_Base>& screen : root->node.GetAllBelow<UI_Base>()) {
        if (screen->UITage == kind) return screen->OnCloseUI();
    }
}

Ref<Node> Factory_UI::GetUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return {};
    for (const Ref<Node>& child : root->node.Children()) {
        const Ref<UI_Base> screen = child->Get<UI_Base>();
        if (screen && screen->UITage == kind) return child;
    }
    return {};
}

std::vector<std::string> Factory_UI::Layouts() {
    std::vector<std::string> names;
    for (const Screen& screen : screens) names.emplace_back(screen.layout);
    return names;
}

void Level_Change::LevelGo(const std::string& scene) {
    engine::log::Debug("Level_Change LevelGo {}", scene);
    Factory_UI::CreateUI(E_UILOADING);
    engine::LoadScene(scene);
}
