// Shows every layout in turn, without its code, and saves a picture of each: for a look at them all. The tips of items
// follow, filled.
#pragma once

#include <filesystem>
#include <functional>

#include "engine/Node.h"

/// Opens content/Prefabs/UI/NAME instead of all other screens, with its samples; nothing when it can't be read.
engine::Ref<engine::Node> ShowLayout(const std::string& name);

class Gallery : public engine::Behaviour {
public:
    /// Into that folder. At the end it lists the screens that have no layout yet.
    void Show(std::filesystem::path folder, std::function<void(const std::filesystem::path&)> savePicture);
    bool IsDone() const { return showing && showing->IsOver(); }

private:
    engine::Routine ShowAll();
    engine::Routine SaveAndClose(engine::Ref<engine::Node> screen, std::string name);

    std::filesystem::path folder;
    std::function<void(const std::filesystem::path&)> savePicture;
    engine::Routine::Started showing;
};
