// The tutorial. A row of its table is a few steps: each points at a control, says what it is for, and waits until the
// player has pressed it. In the city all else lies in the dark meanwhile, and takes no touch.
//
// A townsman is pointed at as soon as he has a mark over his head, until he talks to the player or has it no more. The
// way there is free.
//
// Nobody is ever locked in: dialogs lie above the dark, and the step ends with its control, and for whoever keeps
// tapping elsewhere.
#pragma once

#include "engine/Declaration.h"
#include "scene/NewGuide.h"
#include "toolkit/UIEvents.h"

class NewGuideMgr : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare);
    /// The one that runs; a new one takes its place.
    static engine::Ref<NewGuideMgr> Instance();

    /// The next step; without one it ends.
    void ShowGuide();
    void End();

    // Whether what the tutorial introduces is open to the player yet, by the screen that it opens or by its row.
    // Without such a row it never is; whoever has skipped the tutorial has all the others.

    static bool IsModelOpen(int uiTag) { return WhatOpensModel(uiTag).empty(); }
    static bool IsModelOpenById(int id) { return WhatOpensModelById(id).empty(); }
    /// What he has to do before, in words.
    static std::string WhatOpensModel(int uiTag);
    static std::string WhatOpensModelById(int id);

    /// All that the player has opened: neither what is always there nor what tells or asks him something.
    static std::vector<engine::Ref<class UI_Base>> OpenWindows();

    /// Lets the city's row of buttons slide in once more, where its layout has them slide.
    static void TweenUIMain();

    void Created() override;
    void PerFrame() override;
    void LateFrame() override;
    void Disabled() override { EndStep(); }

private:
    std::deque<NewGuideCellData>& Steps() { return node.Get<Data_NewGuide>()->Datas; }
    void Point(const NewGuideCellData& step);
    void ShowText(const NewGuideCellData& step);
    /// All that have nothing to do with this step and the next ones.
    std::vector<engine::Ref<class UI_Base>> OtherScreens();
    void CloseOtherScreens();
    void ToNext();
    void OnTapBeside();
    void EndStep();
    /// Nothing of the tutorial is shown, or a townsman may begin to talk: the first of the steps that are left begins
    /// as soon as its screen is there.
    bool IsNextDue();
    /// What he was to hear there is said, in whatever way.
    bool HasOtherMark() const;

    int screen = 0;  // of this step
    int tapsBeside = 0;
    engine::Ref<engine::Node> townsman;  // whom this step is about
    std::string mark;                    // which he had over his head then
    engine::Ref<engine::Node> target, pointer, text;
    engine::Ref<UIButtonMessage> press;
    engine::Ref<class UIPanel> front;  // lifts the control above the dark
};
