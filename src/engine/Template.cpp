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

std::string& PartFolder() {
    static std::string folder;
    return folder;
}

constexpr int mostRepeats = 1000;
constexpr int deepestPart = 10;

/// The text with the value of each {word}, or of {word=value} when the element has none.
std::string Filled(std::string_view text, const pugi::xml_node& values) {
    std::string filled;
    while (true) {
        const std::size_t start = text.find('{'), end = text.find('}', start);
        filled += text.substr(0, start);
        if (end == text.npos) return start == text.npos ? filled : filled.append(text.substr(start));
        const std::string_view word = text.substr(start + 1, end - start - 1);
        const std::size_t equals = std::min(word.find('='), word.size());
        const pugi::xml_attribute value = values.attribute(std::string(word.substr(0, equals)).c_str());
        filled += value ? value.value() : word.substr(std::min(equals + 1, word.size()));
        text.remove_prefix(end + 1);
    }
}

void Fill(pugi::xml_node element, const pugi::xml_node& values) {
    for (pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view text = attribute.value();
        if (text.find('{') != text.npos) attribute.set_value(Filled(text, values).c_str());
    }
    for (const pugi::xml_node& child : element.children()) Fill(child, values);
}

class TemplateReader {
public:
    TemplateReader(std::string file, std::string text, int partDepth = 0)
        : file(std::move(file)), text(std::move(text)), partDepth(partDepth) {}

    Ref<Node> Read(const std::string& name, Node& parent) {
        const Ref<Node> root = TheWorld().CreateNode(name, parent);
        if (ReadInto(*root, {})) return root;
        Destroy(root);
        return {};
    }

    /// False when the text is no XML. The words in braces stand for the attributes of `given`.
    bool ReadInto(Node& root, const pugi::xml_node& given) {
        pugi::xml_document document;
        const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
        if (!result) {
            Complain(result.offset, result.description());
            return false;
        }
        if (given) Fill(document, given);
        ReadNode(document.document_element(), root);
        // References need the whole tree, so values come last.
        for (const Value& value : values) ReadField(value);
        return true;
    }

private:
    struct Value {
        pugi::xml_node element;
        pugi::xml_attribute attribute;
        Component* component;
        const ComponentType::Field* field;
    };

    void ReadNode(const pugi::xml_node& element, Node& node) {
        if (std::string_view(element.name()) == "use")
            return ReadPart(element, node, element.attribute("part").value());
        const auto kind = Elements().find(element.name());
        if (kind == Elements().end()) {
            const std::string part = PartFolder() + "/" + element.name();
            if (!PartFolder().empty() && ContentFile(part, {".xml"})) return ReadPart(element, node, part);
            Complain(element.offset_debug(), fmt::format("unknown element <{}>", element.name()));
            return;
        }
        std::vector<Component*> components;
        for (const ComponentType* type : kind->second) components.push_back(&node.AddComponent(*type));
        for (const pugi::xml_attribute& attribute : element.attributes()) {
            if (SetOwnValue(node, attribute)) continue;
            Bring(attribute, node, components);
            AddValue(element, attribute, components);
        }
        ReadChildren(element, node);
    }

    /// The component that comes with the attribute, unless it is there.
    static void Bring(const pugi::xml_attribute& attribute, Node& node, std::vector<Component*>& components) {
        const auto bringer = Attributes().find(attribute.name());
        const auto isThere = [&](const Component* component) { return &component->Type() == bringer->second; };
        if (bringer == Attributes().end() || std::any_of(components.begin(), components.end(), isThere)) return;
        components.push_back(&node.AddComponent(*bringer->second));
    }

    /// What the other file holds, and then what this one adds.
    void ReadPart(const pugi::xml_node& use, Node& node, const std::string& path) {
        const auto from = ContentFile(path, {".xml"});
        auto part = from && partDepth < deepestPart ? ReadFile(*from) : std::nullopt;
        if (!part) return ComplainOf(use, use.attribute("part"));
        const std::string words = *part;
        TemplateReader(from->string(), std::move(*part), partDepth + 1).ReadInto(node, use);
        std::vector<Component*> brought;
        for (const pugi::xml_attribute& attribute : use.attributes()) {
            // What the part has a word for is its own business.
            if (SetOwnValue(node, attribute) || words.find(std::string("{") + attribute.name()) != words.npos) continue;
            Bring(attribute, node, brought);
            const auto has = [&](const Component* component) { return component->Type().FindField(attribute.name()); };
            if (std::any_of(brought.begin(), brought.end(), has)) AddValue(use, attribute, brought);
        }
        ReadChildren(use, node);
    }

    void ReadChildren(const pugi::xml_node& element, Node& node) {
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
    int partDepth;  // how many files stand around this one
    std::vector<Value> values;
};

}  // namespace

void RegisterAttribute(std::string attribute, const ComponentType& component) {
    Attributes()[std::move(attribute)] = &component;
}

void RegisterParts(std::string folder) { PartFolder() = std::move(folder); }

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
