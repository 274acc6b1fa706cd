#include "ui/screens/pvp/UI_PVPTower_End.h"

#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/towers.h"
#include "toolkit/Markup.h"
#include "ui/screens/pvp/UI_PVPLuandou.h"

void UI_PVPTower_End::ShowResult(const GCPvpTowerResultInform& fight, engine::Binding<> leaveBy) {
    leave = std::move(leaveBy);
    for (const char* const button : {"Buttons_BackCity", "Button_Close"}) OnClick(button, &UI_PVPTower_End::Leave);
    const bool isFirst = fight.winCamp == 1;
    ShowCamp("Child_Friend", isFirst ? fight.datas1 : fight.datas2);
    ShowCamp("Child_Enery", isFirst ? fight.datas2 : fight.datas1);
    SetText("Label_yuanbao", std::to_string(fight.gold));
    SetText("Label_sw", std::to_string(fight.prestige));
    SetText("Label_ry", std::to_string(fight.honor));
}

void UI_PVPTower_End::ShowCamp(const char* panel, const std::vector<PvpTowerData>& camp) {
    constexpr std::size_t campSize = 3;
    auto next = camp.begin();
    for (const Cell& cell : Rows(panel, campSize)) {
        if (next == camp.end()) break;
        const PvpTowerData& fighter = *next++;
        const auto avatar = fighter.avatarID == Me().AvatarID
                                ? AGameClient::KeepMyAvatar()
                                : Me().otherAvatarComponentClient.OnGetAvatar(fighter.avatarID);
        if (!avatar) continue;
        cell.SetSprite("Sprite_name", fmt::format("Head0{}", avatar->GetContentID()));
        cell.SetText("Label_name", PlainText(avatar->AvatarName()));
        const std::tuple<const char*, const char*, int> figures[] = {{"Label_jisha", "tower_kills", fighter.killNum},
                                                                     {"Label_siwang", "siwang", fighter.loseNum},
                                                                     {"Label_jifen", "jifen", fighter.score}};
        for (const auto& [label, key, figure] : figures) {
            cell.SetText(label, fmt::format("{}：{}", GetText(key), figure));
        }
    }
}

void UI_PVPTower_End::OnShare() { StaticFuns::ShareResult({}); }
