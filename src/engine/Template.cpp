#include "engine/Template.h"

#include <pugixml.hpp>

#include "engine/Content.h"
#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace engine {
namespace {

std::unordered_map<std::string, std::vector<const ComponentType*>>& Elements() {
    static std::unordered_map<std::string, std::vector<const ComponentType*>> elements{{"node", {}}, {"scene", {}}};
    return elements;
}

std::unordered_map<std::string, const ComponentType*>& Attributes() {
    static std::unordered_map<std::string, const ComponentType*> attributes;
    return attributes;
}

constexpr int mostRepeats = 1000;

class TemplateReader {
public:
    TemplateReader(std::string file, std::string text) : file(std::move(file)), text(std::move(text)) {}

    Ref<Node> Read(const std::string& name, Node& parent) {
        pugi::xml_document document;
        const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
        if (!result) {
            Complain(result.offset, result.description());
            return {};
        }
        Node& root = TheWorld().CreateNode(name, parent);
        ReadNode(document.document_element(), root);
        // References need the whole tree, so values come last.
        for (const Value& value : values) ReadField(value);
        return root;
    }

private:
    struct Value {
        pugi::xml_node element;
        pugi::xml_attribute attribute;
        Component* component;
        const ComponentType::Field* field;
    };

    void ReadNode(const pugi::xml_node& element, Node& node) {
        const auto kind = Elements().find(element.name());
        if (kind == Elements().end()) {
            Complain(element.offset_debug(), fmt::format("unknown element <{}>", element.name()));
            return;
        }
        std::vector<Component*> components;
        for (const ComponentType* type : kind->second) components.push_back(&node.AddComponent(*type));
        for (const pugi::xml_attribute& attribute : element.attributes()) {
            if (SetOwnValue(node, attribute)) continue;
            const auto bringer = Attributes().find(attribute.name());
            const auto isThere = [&](const Component* component) { return &component->Type() == bringer->second; };
            if (bringer != Attributes().end() && std::none_of(components.begin(), components.end(), isThere)) {
                components.push_back(&node.AddComponent(*bringer->second));
            }
            AddValue(element, attribute, components);
        }
        for (const pugi::xml_node& child : element.children()) {
            if (child.type() != pugi::node_element) continue;
            if (const ComponentType* type = FindComponentType(child.name())) {
                Component& component = node.AddComponent(*type);
                for (const pugi::xml_attribute& attribute : child.attributes())
                    AddValue(child, attribute, {&component});
                continue;
            }
            const std::string name = child.attribute("name").as_string(child.name());
            const int count = std::min(child.attribute("repeat").as_int(), mostRepeats);
            if (count == 0) ReadNode(child, TheWorld().CreateNode(name, node));
            for (int i = 1; i <= count; ++i) ReadNode(child, TheWorld().CreateNode(name + std::to_string(i), node));
        }
    }

    /// What every node has.
    static bool SetOwnValue(Node& node, const pugi::xml_attribute& attribute) {
        const std::string_view name = attribute.name(), value = attribute.value();
        if (name == "name" || name == "repeat") return true;
        if (name == "tag") return ReadValue(node.tag, value, node);
        if (name == "layer") return node.layer = Layer(value), true;
        if (name == "position") return ReadValue(node.localPosition, value, node);
        if (name == "scale") return ReadValue(node.localScale, value, node);
        if (name == "active") {
            node.SetActive(value != "false");
            return value == "true" || value == "false";
        }
        if (name == "rotation") {
            Vector3 degrees;
            const bool isRead = ReadValue(degrees, value, node);
            node.localRotation = Quaternion::Euler(degrees);
            return isRead;
        }
        return false;
    }

    void AddValue(const pugi::xml_node& element, const pugi::xml_attribute& attribute,
                  const std::vector<Component*>& components) {
        for (Component* component : components) {
            if (std::string_view(attribute.name()) == "enabled") {
                component->SetEnabled(attribute.as_bool());
                return;
            }
            const ComponentType::Field* field = component->Type().FindField(attribute.name());
            if (!field || !field->read) continue;
            values.push_back({element, attribute, component, field});
            return;
        }
        ComplainOf(element, attribute);
    }

    void ReadField(const Value& value) {
        if (!value.field->read(*value.component, value.attribute.value())) ComplainOf(value.element, value.attribute);
    }

    void ComplainOf(const pugi::xml_node& element, const pugi::xml_attribute& attribute) {
        Complain(element.offset_debug(),
                 fmt::format("<{}> can't have {}=\"{}\"", element.name(), attribute.name(), attribute.value()));
    }

    void Complain(std::ptrdiff_t offset, std::string_view what) {
        log::Error("{}:{}: {}", file, 1 + std::count(text.begin(), text.begin() + offset, '\n'), what);
    }

    std::string file, text;
    std::vector<Value> values;
};

}  // namespace

void RegisterAttribute(std::string attribute, const ComponentType& component) {
    Attributes()[std::move(attribute)] = &component;
}

void RegisterElement(std::string element, std::initializer_list<const ComponentType*> components) {
    Elements()[std::move(element)] = components;
}

Ref<Node> ReadTemplate(const std::string& path, Node& parent) {
    const auto file = ContentFile(path, {".xml"});
    if (!file) return {};
    std::optional<std::string> text = ReadFile(*file);
    if (!text) return {};
    return TemplateReader(file->string(), std::move(*text)).Read(path.substr(path.rfind('/') + 1), parent);
}

}  // namespace engine
