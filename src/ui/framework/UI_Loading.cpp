/*
 * Dresses the loading screen and sees to its end, which comes by Close from outside or by its own
 * timer. Created notes the new screen in theScreen, where Close finds it, and FirstFrame starts
 * the timer.
 */
#include "ui/framework/UI_Loading.h"

#include "core/GameConfig.h"
#include "core/Level_Change.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "ui/framework/Background.h"

namespace {

constexpr float longest = 10;  // seconds
engine::Ref<UI_Loading> theScreen;

}  // namespace

void UI_Loading::Close() {
    if (theScreen) theScreen->OnCloseUI();
}

void UI_Loading::Created() {
    theScreen = *this;
    const GameParam* const edition = TemplateGamesParams::Instance().GetGameParam(GameConfig::GetGameId());
    if (edition) ShowBackground(Find<UITexture>("BG01"), edition->bgLoading);
    // Without a row for this game the circle is shown, and the background stays as the layout has
    // it.
    Show("SpriteCircle", !edition || edition->loadCircle);
}

void UI_Loading::FirstFrame() {
    const std::string tip = TemplateLoadingtips::Instance().GetRandomText();
    if (!tip.empty()) SetText("Label_Tips", tip);
    After(longest, &UI_Loading::Expire);
}

/// The first scene has nothing else to show, however long its settings take.
void UI_Loading::Expire() {
    // Here the wait starts over, so the scene is looked at again after another ten seconds.
    if (engine::TheWorld().SceneName() == LevelCtrl::sceneInit) {
        After(longest, &UI_Loading::Expire);
    } else {
        OnCloseUI();
    }
}
