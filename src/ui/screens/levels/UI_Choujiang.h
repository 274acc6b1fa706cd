// A card for each star of a level that was won: all are shown, shuffled, and the player turns over as many as he may.
#pragma once

#include "protocol/common.h"
#include "ui/framework/UI_Base.h"

class UI_Choujiang : public UI_Base {
public:
    /// Before the screen is opened.
    static void SetReward(std::vector<ItemInfo> rewards, int stars);

    void FirstFrame() override;

private:
    struct Card {
        engine::Ref<engine::Node> node;
        float place = 0;  // in the row
        bool isPicked = false;
    };
    engine::Routine Shuffle();
    engine::Routine TurnAll(bool isFaceUp);
    engine::Routine Slide(bool isTogether);
    engine::Routine Reveal(std::size_t card);
    void ShowFace(const Card& card, float degrees) const;
    void SetItem(const Card& card, const ItemInfo& item) const;

    void OnChou(std::size_t card);
    void FetchLevelRewardCb(const std::vector<ItemInfo>& drawn);
    void OnConfirm();
    void DrawAll();
    void SetConfirm(const char* key, bool isEnabled);
    void AllowClose() {
        SetConfirm("guanbi", true);
        Find("btnConfirm")->tag = "only";  // for Escape and Return
    }

    std::vector<Card> cards;
    std::vector<std::size_t> pending;  // those that wait for their item, in order
    bool isDealt = false;              // now he may pick

    static inline std::vector<ItemInfo> lRewards;
    static inline int levelStar = 0;  // draws left
};
