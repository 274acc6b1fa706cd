// Starts a part of the tutorial. What shows its steps stands in a later folder: the component "NewGuideMgr", which
// answers to "ShowGuide".
#pragma once

#include <deque>

#include "data/Texts.h"
#include "scene/Data_Body.h"

/// The steps that are still to come.
class Data_NewGuide : public Data_Base {
public:
    std::deque<NewGuideCellData> Datas;
};

namespace StaticFuns {

/// By its trigger: a mission, a moment of a level. Nothing when the tutorial has no such part.
engine::Ref<engine::Node> StartNewGuide(int triggerID);

}  // namespace StaticFuns
