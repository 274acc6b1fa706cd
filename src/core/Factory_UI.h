// Opens and closes screens by kind.
#pragma once

#include <string>
#include <vector>

#include "engine/Node.h"

enum ENUM_UI {
    E_UILOGIN = 40,
    E_UIALLServerList = 68,
};

namespace Factory_UI {

/// Opens a screen of that kind under the root of all screens, in place of the one that is open. Nothing when there is
/// no root.
engine::Ref<engine::Node> CreateUI(int kind);
void CloseUI(int kind);
/// Of all screens, as the table names them.
std::vector<std::string> Layouts();

}  // namespace Factory_UI
