#include "toolkit/UISample.h"

#include <map>
#include <sstream>

#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/UIControls.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

bool IsList(const Node& node) { return node.Get<UIGrid>() || node.Get<UITable>(); }

}  // namespace

void UISample::Show(std::size_t index) {
    if (sample.empty()) return;
    std::vector<std::string> parts;
    std::istringstream all(sample + "|");  // so that an empty last part counts, too
    for (std::string part; std::getline(all, part, '|');) parts.push_back(part);
    const std::string& part = parts[index % parts.size()];
    const bool isOn = part == "on";
    const Ref<UIToggle> toggle = node.Get<UIToggle>();
    if (isOn || part == "off") return toggle ? toggle->SetValue(isOn) : node.SetActive(isOn);
    if (!node.Get<UIWidget>()) {
        if (const Ref<Node> model = engine::Attach(part, node)) model->SetLayerOfAll(node.layer);
        return;
    }
    float value = 0;
    if (const Ref<UILabel> label = node.Get<UILabel>())
        label->text = UILabel::translate ? UILabel::translate(part) : part;
    else if (const Ref<UISlider> slider = node.Get<UISlider>(); slider && ReadValue(value, part, node))
        slider->SetValue(value);
    else if (const Ref<UISprite> sprite = node.Get<UISprite>())
        sprite->spriteName = part;
}

void ShowSamples(Node& screen) {
    auto samples = screen.GetAllBelow<UISample>(true);
    for (auto inner = samples.rbegin(); inner != samples.rend(); ++inner) {
        Node& list = (*inner)->node;
        int count = 0;
        const bool isCount = IsList(list) && engine::ReadValue(count, (*inner)->sample, list);
        const Ref<Node> first = isCount ? list.Child(0) : nullptr;
        if (!first) continue;
        first->SetActive(true);
        while (list.ChildCount() < count) engine::Instantiate(first, list)->name = first->name;
    }
    std::map<std::pair<std::string, std::string>, std::size_t> shown;
    for (const Ref<UISample>& sample : screen.GetAllBelow<UISample>(true)) {
        if (!IsList(sample->node)) sample->Show(shown[{sample->node.name, sample->sample}]++);
    }
}
