// Gold for diamonds, the way into the monster treasury, and the gold mine.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Exchange : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    /// The button swells and shrinks while it is worth a tap.
    void Invite(std::string_view button, bool isWorthIt);
    void Celebrate(const char* trade);
    void OnExchanged();
    void OnMined();
    void OnExchange();
    void OnMonsterTreasury();
    void OnMine();
};
