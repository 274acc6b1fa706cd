// What stands in a layout for what the game fills in while it runs, so that a screen can be judged before its code is
// written. Only the gallery shows it.
//
//     <label name="Label_jinbi" sample="128,400"/>
//     <grid name="Tabs_eqlist" sample="6">…</grid>        copies of its first child
//     <sprite name="Icon03" sample="sword|ring|boots"/>   one after the other; "on" and "off" show and hide
//     <node name="Avatar" sample="Prefabs/Player/…"/>     a model
#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Declaration.h"

class UISample : public engine::Component {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("sample", &UISample::sample); }

    std::string sample;

    void Show(std::size_t index);
};

/// On all of the screen.
void ShowSamples(engine::Node& screen);
