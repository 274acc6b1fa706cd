// The holy workshop, where wings and holy pieces grow. Its list holds what the open tab can work with.
#pragma once

#include "data/Items.h"
#include "protocol/refinery.h"
#include "ui/framework/UI_Base.h"

class UI_Hallow_Panel;

class UI_Hallow : public UI_Base {
public:
    enum class HallowTab { Stren, Embed, Upgrade, Composite, Shop };

    void FirstFrame() override;
    void SwitchTab(HallowTab tab);

private:
    struct EquipData {
        std::int64_t instID = 0, contentID = 0;
        int count = 0;
        bool onLoad = false;  // it is worn
    };

    std::vector<EquipData> InitEquipList() const;
    static void GetEquips(EEquipType type, std::vector<EquipData>& list);
    static std::vector<EquipData> StrenMaterials();
    void RefreshHallowList();
    void ShowCell(const Cell& cell, const EquipData& data);
    void OnSelectEquip(std::int64_t itemID);
    void Refresh();
    void RefreshFromFirstPage();

    void OnStrenCB(const GCGodEquipStrengthenResult& result);
    void OnUpgradeCB(GCGodEquipUpgradeResult::EGodEquipUpgradeResult result);
    void CompositeCb();

    UI_Hallow_Panel& Panel(HallowTab tab) const;

    HallowTab hallowTab = HallowTab::Stren;
};
