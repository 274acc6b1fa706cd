#include "engine/Template.h"

#include <pugixml.hpp>

#include <algorithm>
#include <unordered_map>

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

std::vector<std::string>& PartFolders() {
    static std::vector<std::string> folders;
    return folders;
}

/// The part that is an element by itself; empty when there is none.
std::string PartNamed(const std::string& name) {
    for (const std::string& folder : PartFolders()) {
        if (ContentFile(folder + "/" + name, {".xml"})) return folder + "/" + name;
    }
    return {};
}

// What a file may ask for. A template that wants more nodes than that isn't made.
constexpr int mostRepeats = 1000, mostNodes = 10000;
constexpr int deepestElement = 50, deepestPart = 10;
struct TooManyNodes {};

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

bool HasWord(std::string_view text, const std::string& word) {
    return text.find("{" + word + "}") != text.npos || text.find("{" + word + "=") != text.npos;
}

/// Goes through a whole file, however deep, before anything is made of it: fills in its words, and stops at an element
/// that stands too deep.
class Preparation : public pugi::xml_tree_walker {
public:
    explicit Preparation(const pugi::xml_node& values) : values(values) {}
    bool for_each(pugi::xml_node& element) override {
        if (depth() >= deepestElement) return false;
        for (pugi::xml_attribute attribute : element.attributes()) {
            const std::string_view text = attribute.value();
            if (values && text.find('{') != text.npos) attribute.set_value(Filled(text, values).c_str());
        }
        return true;
    }

private:
    const pugi::xml_node& values;
};

class TemplateReader {
public:
    /// `outer` reads the file that this one is a part of.
    TemplateReader(std::string file, std::string text, TemplateReader* outer = nullptr)
        : file(std::move(file)), text(std::move(text)), outer(outer) {}

    Ref<Node> Read(const std::string& name, Node& parent) {
        const Ref<Node> root = TheWorld().CreateNode(name, parent);
        try {
            if (ReadInto(*root, {})) return root;
        } catch (const TooManyNodes&) {
            log::Error("{}: a template can't have more than {} nodes", file, mostNodes);
        }
        Destroy(root);
        return {};
    }

private:
    struct Value {
        pugi::xml_node element;
        pugi::xml_attribute attribute;
        Component* component;
        const ComponentType::Field* field;
    };

    /// False when the file is no template. Its words stand for the attributes of `given`.
    bool ReadInto(Node& root, const pugi::xml_node& given) {
        pugi::xml_document document;
        const pugi::xml_parse_result result =
            document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8);
        if (!result) {
            Complain(result.offset, result.description());
            return false;
        }
        Preparation preparation(given);
        if (!document.traverse(preparation)) {
            Complain(0, fmt::format("elements can't stand within more than {} others", deepestElement));
            return false;
        }
        ReadNode(document.document_element(), root);
        // References need the whole tree, so values come last.
        for (const Value& value : values) ReadField(value);
        return true;
    }

    void ReadNode(const pugi::xml_node& element, Node& node) {
        const std::string name = element.name();
        const auto kind = Elements().find(name);
        if (name == "use") {
            ReadPart(element, node, element.attribute("part").value());
        } else if (kind != Elements().end()) {
            for (const ComponentType* type : kind->second) node.AddComponent(*type);
            for (const pugi::xml_attribute& attribute : element.attributes()) ReadAttribute(element, attribute, node);
        } else if (const std::string part = PartNamed(name); !part.empty()) {
            ReadPart(element, node, part);
        } else {
            return Complain(element.offset_debug(), fmt::format("unknown element <{}>", name));
        }
        ReadChildren(element, node);
    }

    /// What the other file holds, and then what this one says besides.
    void ReadPart(const pugi::xml_node& use, Node& node, const std::string& path) {
        const auto from = ContentFile(path, {".xml"});
        const std::optional<std::string> part = from ? ReadFile(*from) : std::nullopt;
        if (!part) return Complain(use.offset_debug(), fmt::format("there is no part \"{}\"", path));
        if (!MayHold(*from)) return Complain(use.offset_debug(), fmt::format("\"{}\" can't be a part here", path));
        TemplateReader(from->string(), *part, this).ReadInto(node, use);
        for (const pugi::xml_attribute& attribute : use.attributes()) {
            // What the part has a word for is its own business.
            const std::string name = attribute.name();
            if (name != "part" && !HasWord(*part, name)) ReadAttribute(use, attribute, node);
        }
    }

    /// A part can't hold itself, nor can parts stand in each other without end.
    bool MayHold(const std::string& part) const {
        int depth = 0;
        for (const TemplateReader* reader = this; reader; reader = reader->outer, ++depth) {
            if (reader->file == part) return false;
        }
        return depth <= deepestPart;
    }

    void ReadChildren(const pugi::xml_node& element, Node& node) {
        for (const pugi::xml_node& child : element.children()) {
            if (child.type() != pugi::node_element) continue;
            if (const ComponentType* type = FindComponentType(child.name())) {
                Component& component = node.AddComponent(*type);
                for (const pugi::xml_attribute& attribute : child.attributes()) {
                    if (!AddValue(child, attribute, component)) ComplainOf(child, attribute);
                }
                continue;
            }
            const std::string name = child.attribute("name").as_string(child.name());
            const int count = std::min(child.attribute("repeat").as_int(), mostRepeats);
            if (count == 0) ReadNode(child, MakeChild(name, node));
            for (int i = 1; i <= count; ++i) ReadNode(child, MakeChild(name + std::to_string(i), node));
        }
    }

    Node& MakeChild(const std::string& name, Node& parent) {
        TemplateReader* outermost = this;
        while (outermost->outer) outermost = outermost->outer;
        if (++outermost->nodes > mostNodes) throw TooManyNodes();
        return TheWorld().CreateNode(name, parent);
    }

    void ReadAttribute(const pugi::xml_node& element, const pugi::xml_attribute& attribute, Node& node) {
        if (SetOwnValue(node, attribute)) return;
        std::vector<Ref<Component>> components = node.GetAll<Component>();
        const auto bringer = Attributes().find(attribute.name());
        const auto isThere = [&](const Ref<Component>& component) { return &component->Type() == bringer->second; };
        if (bringer != Attributes().end() && std::ranges::none_of(components, isThere)) {
            components.push_back(node.AddComponent(*bringer->second));
        }
        const auto takes = [&](const Ref<Component>& component) { return AddValue(element, attribute, *component); };
        if (std::ranges::none_of(components, takes)) ComplainOf(element, attribute);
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

    /// False when the component doesn't declare it.
    bool AddValue(const pugi::xml_node& element, const pugi::xml_attribute& attribute, Component& component) {
        if (std::string_view(attribute.name()) == "enabled") {
            component.SetEnabled(attribute.as_bool());
            return true;
        }
        const ComponentType::Field* const field = component.Type().FindField(attribute.name());
        if (!field || !field->read) return false;
        values.push_back({element, attribute, &component, field});
        return true;
    }

    void ReadField(const Value& value) {
        if (!value.field->read(*value.component, value.attribute.value())) ComplainOf(value.element, value.attribute);
    }

    void ComplainOf(const pugi::xml_node& element, const pugi::xml_attribute& attribute) {
        Complain(element.offset_debug(),
                 fmt::format("<{}> can't have {}=\"{}\"", element.name(), attribute.name(), attribute.value()));
    }

    void Complain(std::ptrdiff_t offset, std::string_view what) {
        const auto place = text.begin() + std::clamp(offset, std::ptrdiff_t(0), std::ptrdiff_t(text.size()));
        log::Error("{}:{}: {}", file, 1 + std::count(text.begin(), place, '\n'), what);
    }

    std::string file, text;
    TemplateReader* outer;
    int nodes = 0;  // made so far, with all parts; only of the outermost
    std::vector<Value> values;
};

}  // namespace

void RegisterAttribute(std::string attribute, const ComponentType& component) {
    Attributes()[std::move(attribute)] = &component;
}

void RegisterParts(std::string folder) {
    if (std::ranges::find(PartFolders(), folder) == PartFolders().end()) PartFolders().push_back(std::move(folder));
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
