// Rewards for what the player has paid in three days: one after the other.
#pragma once

#include <cstdint>

#include "ui/framework/UI_Base.h"

class UI_PayPlusReward : public UI_Page {
public:
    /// Of the running offer. Seconds on the player's clock; see core/ApiDateTime.h.
    static std::int64_t GetEndDateTime(std::int64_t now);

    void FirstFrame() override;
    void Enabled() override;

private:
    void Refresh();
    void OnGetReward();
    void OnRecharge();
};
