// The pictures behind the first screens, which each edition of the game may have its own of.
#pragma once

#include <string>

#include "engine/Node.h"
#include "toolkit/Theme.h"
#include "toolkit/UIWidget.h"

/// False, and what the layout shows stays, when the edition names no picture or there is no such one.
inline bool ShowBackground(const engine::Ref<UITexture>& place, const std::string& picture) {
    if (!place || picture.size() <= 2 || !Theme::HasPicture("Images/" + picture)) return false;
    place->SetTexture("Images/" + picture);
    return true;
}
