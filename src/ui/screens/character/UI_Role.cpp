#include "ui/screens/character/UI_Role.h"

#include <fmt/format.h>

#include "data/Honours.h"
#include "toolkit/UIWidget.h"

void UI_Role::Refresh() {
    UI_Gear::Refresh();
    const int honour = Me().PVPComponentClient.GetHonorValue();
    FillList("TableJunxian", TemplateJunxian::Instance().GetAllPVPHonor(),
             [&](const Cell& row, const APVPHonorData& rank) {
                 const bool isHis = rank.m_iMinHonor <= honour && honour <= rank.m_iMaxHonor;
                 const char* const color = isHis ? "[00ff00]" : "[ffffff]";
                 row.SetText("Label01", fmt::format("{}{}~{}", color, rank.m_iMinHonor, rank.m_iMaxHonor));
                 row.SetText("Label02", color + rank.m_sMilitaryRank);
                 row.SetSprite("Sprite", rank.m_sMilitaryResource);
             });
}
