#include "ui/screens/pvp/UI_PVPReal.h"

#include <fmt/format.h>

#include "model/AAvatarClient.h"
#include "protocol/duels.h"
#include "ui/framework/Items.h"

void UI_PVPReal::FirstFrame() { OnClick("Button_quding", &UI_PVPReal::OnExitPvP); }

void UI_PVPReal::Show(const GCPVPRewardInform& result) {
    Cell::Show("Win", result.bWin);
    Cell::Show("Fail", !result.bWin);
    SetText("Label_rongyu", std::to_string(result.iHonorValue));
    SetText("Label_shengwang", std::to_string(result.iPrestige));
    SetSprite("TextureSelf", fmt::format("PlayerHead/suchead0{}", Me().GetContentID()));
    ItemCounts rewards;
    for (const auto& reward : result.rewards) {
        if (const AContentBase* const item = FindItem(reward.iContentID)) rewards.emplace_back(item, reward.iNum);
    }
    ShowItems(*this, "Grid01Suc", rewards, [](const AContentBase&, int) { return ItemLook(); });
}

/// The scene ends when the server has brought him back.
void UI_PVPReal::OnExitPvP() { AClientApis::QuitRealPKRequest(); }
