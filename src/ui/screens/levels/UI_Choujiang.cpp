#include "ui/screens/levels/UI_Choujiang.h"

#include <cmath>
#include <numbers>

#include "combat/battle/SBattleControl.h"
#include "core/ApiRandom.h"
#include "core/Level_Change.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "protocol/levels.h"
#include "results/Tips.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float turnSpeed = 200;  // degrees a second; twice that for one that was picked
constexpr float longestWait = 3;  // when no draw is left, for what the last one has brought

}  // namespace

void UI_Choujiang::SetReward(std::vector<ItemInfo> rewards, int stars) {
    lRewards = std::move(rewards);
    levelStar = stars;
}

void UI_Choujiang::FirstFrame() {
    for (const Ref<Node>& each : Find("Cards")->Children()) {
        cards.push_back({each, each->localPosition.x});
        OnClick(Cell(*each), &UI_Choujiang::OnChou, cards.size() - 1);
        if (cards.size() <= lRewards.size()) SetItem(cards.back(), lRewards[cards.size() - 1]);
        ShowFace(cards.back(), 0);
    }
    levelStar = std::min(levelStar, int(cards.size()));
    OnClick("btnConfirm", &UI_Choujiang::OnConfirm);
    ShowVipMark(*this, "VipLevel", EVipWelfare::OnekeyChoujiang);
    SetConfirm("fetchAllLevelReward", false);
    SetText("labelResult", TemplateLocalText::Format("levelRewardNum", levelStar, levelStar));
    Listen(EventDefs::FetchOneLevelRewardEvent, &UI_Choujiang::FetchLevelRewardCb);
    if (levelStar > 0) {
        StartRoutine(&UI_Choujiang::Shuffle);
    } else {
        After(longestWait, &UI_Choujiang::AllowClose);
    }
}

void UI_Choujiang::SetConfirm(const char* key, bool isEnabled) {
    Find("btnConfirm")->GetBelow<UILabel>(true)->text = GetText(key);
    StaticFuns::EnableObject(Find("btnConfirm"), isEnabled);
    Show("VipLevel", levelStar > 0);  // anybody may close
}

// ---- the cards

void UI_Choujiang::SetItem(const Card& card, const ItemInfo& item) const {
    const AContentBase* const content = FindItem(item.contentID);
    if (!content) return;
    const Cell cell(*card.node->At("Item"));
    ShowItem(cell, *content, {std::to_string(item.num), LevelOf(*content)});
    Cell(*card.node)
        .SetText("Name", GetText(fmt::format("qualityC{}", int(content->m_ePropQuality))) + content->m_sName);
}

/// Its back at 0 degrees, its face at 180, and an edge in between.
void UI_Choujiang::ShowFace(const Card& card, float degrees) const {
    const bool isFace = degrees > 90, isReadable = degrees > 150;  // letters keep their width
    card.node->localScale.x = std::max(std::abs(std::cos(degrees * std::numbers::pi_v<float> / 180)), 0.02f);
    card.node->Get<UISprite>()->spriteName = isFace ? "Card02" : "Card01";
    card.node->At("Back")->SetActive(!isFace);
    card.node->At("Item")->SetActive(isFace);
    card.node->At("Name")->SetActive(isReadable);
}

engine::Routine UI_Choujiang::Shuffle() {
    co_await StartRoutine(&UI_Choujiang::TurnAll, true);
    co_await engine::Seconds{1};
    co_await StartRoutine(&UI_Choujiang::TurnAll, false);
    co_await StartRoutine(&UI_Choujiang::Slide, true);
    co_await engine::Seconds{0.5f};
    co_await StartRoutine(&UI_Choujiang::Slide, false);
    isDealt = true;
    SetConfirm("fetchAllLevelReward", true);
}

engine::Routine UI_Choujiang::TurnAll(bool isFaceUp) {
    for (float turned = 0; turned < 180;) {
        turned = std::min(turned + turnSpeed * engine::Time().realDelta, 180.f);
        for (const Card& card : cards) ShowFace(card, isFaceUp ? turned : 180 - turned);
        co_await engine::NextFrame{};
    }
}

/// To the middle of the row, or back: a fifth of what is left for each frame that the scene should have, however many
/// it has.
engine::Routine UI_Choujiang::Slide(bool isTogether) {
    const float middle = cards.empty() ? 0 : (cards.front().place + cards.back().place) / 2;
    for (float farthest = 2; farthest >= 1;) {
        farthest = 0;
        const float frames = engine::Time().realDelta * float(engine::Time().targetFrameRate);
        const float part = 1 - std::pow(0.8f, frames);
        for (const Card& card : cards) {
            const float way = (isTogether ? middle : card.place) - card.node->localPosition.x;
            card.node->localPosition.x += std::abs(way) < 1 ? way : way * part;
            farthest = std::max(farthest, std::abs(way));
        }
        co_await engine::NextFrame{};
    }
}

engine::Routine UI_Choujiang::Reveal(std::size_t card) {
    for (float turned = 0; turned < 180;) {
        turned = std::min(turned + turnSpeed * 2 * engine::Time().realDelta, 180.f);
        ShowFace(cards[card], turned);
        co_await engine::NextFrame{};
    }
}

// ---- drawing

void UI_Choujiang::OnChou(std::size_t card) {
    if (!isDealt || levelStar < 1 || std::exchange(cards[card].isPicked, true)) return;
    if (--levelStar == 0) After(longestWait, &UI_Choujiang::AllowClose);
    pending.push_back(card);
    AClientApis::FetchOneLevelRewardRequest(false);
}

void UI_Choujiang::FetchLevelRewardCb(const std::vector<ItemInfo>& drawn) {
    for (const ItemInfo& item : drawn) {
        if (pending.empty()) break;
        const std::size_t card = pending.front();
        pending.erase(pending.begin());
        SetItem(cards[card], item);
        cards[card].node->At("Splash")->SetActive(true);
        StartRoutine(&UI_Choujiang::Reveal, card);
    }
    if (levelStar > 0) return;
    SetConfirm("guanbi", false);
    After(1, &UI_Choujiang::AllowClose);
}

void UI_Choujiang::OnConfirm() {
    if (levelStar > 0) return DrawAll();
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) return battle->DoExitLevel();
    Level_Change::LevelGo(LevelCtrl::main_city);
}

/// For the player's VIP level: any of those that are left.
void UI_Choujiang::DrawAll() {
    const int needed = AVipDataLoader::Instance().GetMinVipLvWithWelfare(EVipWelfare::OnekeyChoujiang);
    if (Me().GetVipLevel() < needed || needed < 0) return OnlineSubsystem::vipNotEnough(needed);
    std::vector<std::size_t> left;
    for (std::size_t card = 0; card < cards.size(); ++card) {
        if (!cards[card].isPicked) left.push_back(card);
    }
    for (; levelStar > 0 && !left.empty(); --levelStar) {
        const std::size_t card = ApiRandom::AnyOf(left);
        std::erase(left, card);
        cards[card].isPicked = true;
        pending.push_back(card);
    }
    levelStar = 0;
    SetConfirm("guanbi", false);
    After(longestWait, &UI_Choujiang::AllowClose);
    AClientApis::FetchOneLevelRewardRequest(true);
}
