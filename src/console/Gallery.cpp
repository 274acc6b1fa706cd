#include "console/Gallery.h"

#include <iostream>
#include <set>

#include "core/Factory_UI.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "toolkit/UISample.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr int inFront = 10000;

std::set<std::string> AllLayouts() {
    std::set<std::string> names;
    const auto any = engine::ContentFile("Prefabs/UI/Sample", {".xml"});
    if (!any) return names;
    for (const auto& entry : std::filesystem::directory_iterator(any->parent_path())) {
        if (entry.path().extension() == ".xml") names.insert(entry.path().stem());
    }
    return names;
}

}  // namespace

Ref<Node> ShowLayout(const std::string& name) {
    const Ref<Node> root = engine::FindNode("UIParent");
    const Ref<Node> layout = root ? engine::LoadTemplate("Prefabs/UI/" + name) : nullptr;
    if (!layout) return {};
    for (const Ref<Node>& other : root->Children()) other->SetActive(false);
    const Ref<Node> screen = engine::Instantiate(layout, root);
    screen->SetLayerOfAll(root->layer);
    int depth = inFront;
    for (const Ref<UIPanel>& panel : screen->GetAllBelow<UIPanel>(true)) panel->depth = depth++;
    ShowSamples(*screen);
    return screen;
}

void Gallery::Show(std::filesystem::path into, std::function<bool(const std::filesystem::path&)> save) {
    folder = std::move(into);
    savePicture = std::move(save);
    showing = StartRoutine(&Gallery::ShowAll);
}

engine::Routine Gallery::ShowAll() {
    while (!engine::FindNode("UIParent")) co_await engine::NextFrame{};
    std::filesystem::create_directories(folder);
    const std::set<std::string> layouts = AllLayouts();
    for (const std::string& name : layouts) {
        const Ref<Node> screen = ShowLayout(name);
        for (int frame = 0; frame < 3; ++frame) co_await engine::NextFrame{};
        savePicture(folder / (name + ".png"));
        engine::Destroy(screen);
        co_await engine::NextFrame{};
    }
    std::cout << layouts.size() << " layouts in " << folder.string() << "\n";
    for (const std::string& name : Factory_UI::Layouts()) {
        if (!layouts.contains(name)) std::cout << "missing: " << name << "\n";
    }
}
