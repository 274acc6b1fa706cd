#include "ui/framework/Covers.h"

#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/Util_Plugins.h"
#include "engine/World.h"

using engine::Ref;

void Util_Plugins::Util_WaitBegin(const std::string& text, bool isHeld) {
    Ref<UI_CommonCover> cover = OpenScreen<UI_CommonCover>();
    if (!cover) {
        const Ref<engine::Node> node = Factory_UI::CreateUI(E_UICommonCover);
        if (!node) return;
        cover = node->Get<UI_CommonCover>();
    }
    cover->Begin(text, isHeld);
}

void Util_Plugins::Util_WaitEnd() {
    if (const Ref<UI_CommonCover> cover = OpenScreen<UI_CommonCover>()) cover->End();
}

void UI_CommonCover::Begin(const std::string& text, bool isHeld) {
    SetText("labelCommonCover", text);
    deltaTime = 10;
    bDontAutoDestroy = isHeld;
}

void UI_CommonCover::End() {
    deltaTime = std::min(deltaTime, 0.5f);
    bDontAutoDestroy = false;
}

void UI_CommonCover::PerFrame() {
    if (bDontAutoDestroy) return;
    deltaTime -= engine::Time().realDelta;
    if (deltaTime < 0) OnCloseUI();
}

Ref<UUIWaiting> UUIWaiting::Create() {
    const Ref<engine::Node> node = Factory_UI::CreateUI(E_UIWaiting);
    return node ? node->Get<UUIWaiting>() : nullptr;
}

void UUIWaiting::Close() { Factory_UI::CloseUI(E_UIWaiting); }

void UUIWaiting::PerFrame() {
    if (!AutoDestroy) return;
    elipseTime += engine::Time().realDelta;
    if (elipseTime > float(GameConfig::GetUIWaitDur())) OnCloseUI();
}
