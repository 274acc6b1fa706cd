// What a component class tells about itself: the fields that templates set and copies carry over, and the messages by
// name that it answers.
//
//     static void Declare(engine::Declaration& declare) {
//         UIWidget::Declare(declare);
//         declare.Field("text", &UILabel::text);
//         declare.Answer("Revive", &People_Self::Revive);
//     }
#pragma once

#include <any>
#include <charconv>
#include <cmath>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"

namespace engine {

/// From each object of a tree that was copied to its copy.
class Copies {
public:
    void Add(const Object& original, Object& copy) { copies[&original] = &copy; }

    /// The copy of what lies inside the copied tree, and the thing itself for what lies outside.
    template <class T>
    Ref<T> Of(const Ref<T>& original) const {
        const Object* object = dynamic_cast<const Object*>(original.Get());
        const auto found = copies.find(object);
        if (!object || found == copies.end()) return original;
        T* copy = dynamic_cast<T*>(found->second);
        return copy ? Ref<T>(*found->second, *copy) : Ref<T>();
    }

private:
    std::unordered_map<const Object*, Object*> copies;
};

// How a value is read from a template's text: false when the text is no such value. References are names or paths,
// looked for below the component's own node first and then below each parent in turn.

bool ReadValue(bool& value, std::string_view text, const Node& from);
bool ReadValue(std::string& value, std::string_view text, const Node& from);
bool ReadValue(Vector2& value, std::string_view text, const Node& from);
bool ReadValue(Vector3& value, std::string_view text, const Node& from);
bool ReadColor(Color& value, std::string_view text);  // rrggbb or rrggbbaa
inline bool ReadValue(Color& value, std::string_view text, const Node&) { return ReadColor(value, text); }
bool ReadValue(Ref<Node>& value, std::string_view text, const Node& from);

template <class Number>
requires std::is_arithmetic_v<Number>
bool ReadValue(Number& value, std::string_view text, const Node&) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if constexpr (std::is_floating_point_v<Number>) {
        if (!std::isfinite(value)) return false;  // "nan" and "inf" read well
    }
    return error == std::errc() && end == text.data() + text.size();
}
template <class T>
bool ReadValue(Ref<T>& value, std::string_view text, const Node& from);  // the first T of the named node; see Node.h
template <class T>
requires requires(T& value, const Node& node) { ReadValue(value, std::string_view(), node); }
bool ReadValue(std::vector<T>& values, std::string_view text, const Node& from) {
    values.clear();
    while (!text.empty()) {
        const std::size_t space = text.find(' ');
        if (space != 0 && !ReadValue(values.emplace_back(), text.substr(0, space), from)) return false;
        text.remove_prefix(space == text.npos ? text.size() : space + 1);
    }
    return true;
}

// How a value is carried over into a copy.

template <class T>
void CopyValue(T& copy, const T& original, const Copies&) {
    copy = original;
}
template <class T>
void CopyValue(Ref<T>& copy, const Ref<T>& original, const Copies& copies) {
    copy = copies.Of(original);
}
template <class... Arguments>
void CopyValue(Binding<Arguments...>& copy, const Binding<Arguments...>& original, const Copies& copies) {
    copy = original.For(copies.Of(original.Target()));
}
template <class T>
void CopyValue(std::vector<T>& copy, const std::vector<T>& original, const Copies& copies) {
    copy.resize(original.size());
    for (std::size_t i = 0; i < original.size(); ++i) CopyValue(copy[i], original[i], copies);
}

struct ComponentType {
    struct Field {
        std::string name;
        std::function<bool(Component&, std::string_view text)> read;  // empty: templates can't set it
        std::function<void(Component& copy, const Component& original, const Copies&)> copy;
    };
    struct Answer {
        std::string message;
        /// False when the value is not what the function takes.
        std::function<bool(Component&, const std::any& value)> call;
    };

    std::string name;
    std::unique_ptr<Component> (*make)();
    bool hasFixedStep, hasPerFrame, hasLateFrame, hasPaintGui;
    bool hasTriggers;  // TriggerEnter or TriggerStay
    std::vector<Field> fields;
    std::vector<Answer> answers;

    const Field* FindField(std::string_view name) const;
    const Answer* FindAnswer(std::string_view message) const;
};

class Declaration {
public:
    explicit Declaration(ComponentType& type) : type(type) {}

    template <class C, class Value>
    void Field(std::string name, Value C::*member) {
        ComponentType::Field field;
        field.name = std::move(name);
        if constexpr (requires(Value & value, const Node& node) { ReadValue(value, std::string_view(), node); }) {
            field.read = [member](Component& component, std::string_view text) {
                return ReadValue(static_cast<C&>(component).*member, text, component.node);
            };
        }
        field.copy = [member](Component& copy, const Component& original, const Copies& copies) {
            CopyValue(static_cast<C&>(copy).*member, static_cast<const C&>(original).*member, copies);
        };
        type.fields.push_back(std::move(field));
    }

    /// The function takes nothing, or the one value that comes with the message.
    template <class C, class R, class... P>
    void Answer(std::string message, R (C::*method)(P...)) {
        static_assert(sizeof...(P) <= 1);
        type.answers.push_back({std::move(message), [method](Component& component, const std::any& value) {
                                    if constexpr (sizeof...(P) == 0) {
                                        (static_cast<C&>(component).*method)();
                                    } else {
                                        const auto* argument = std::any_cast<std::decay_t<P>...>(&value);
                                        if (!argument) return false;
                                        (static_cast<C&>(component).*method)(*argument);
                                    }
                                    return true;
                                }});
    }

private:
    ComponentType& type;
};

std::string ClassName(const std::type_info& type);  // without its namespaces

template <class T>
const ComponentType& TypeOf() {
    static const ComponentType type = [] {
        // A hook that the class leaves alone is still Component's own member; one that is overridden, or hidden from
        // here because it is private, is not. Only components with a step of their own are visited for it.
        const auto isOwn = []<class Hook>(Hook) {
            return !std::is_same_v<Hook, void (Component::*)()> &&
                   !std::is_same_v<Hook, void (Component::*)(Collider&)>;
        };
        ComponentType type;
        type.name = ClassName(typeid(T));
        type.make = [] { return std::unique_ptr<Component>(new T); };
        type.hasFixedStep = true;
        type.hasPerFrame = true;
        type.hasLateFrame = true;
        type.hasPaintGui = true;
        type.hasTriggers = true;
        if constexpr (requires { &T::FixedStep; }) type.hasFixedStep = isOwn(&T::FixedStep);
        if constexpr (requires { &T::PerFrame; }) type.hasPerFrame = isOwn(&T::PerFrame);
        if constexpr (requires { &T::LateFrame; }) type.hasLateFrame = isOwn(&T::LateFrame);
        if constexpr (requires { &T::PaintGui; }) type.hasPaintGui = isOwn(&T::PaintGui);
        if constexpr (requires { &T::TriggerEnter, &T::TriggerStay; }) {
            type.hasTriggers = isOwn(&T::TriggerEnter) || isOwn(&T::TriggerStay);
        }
        Declaration declaration(type);
        if constexpr (requires { T::Declare(declaration); }) T::Declare(declaration);
        return type;
    }();
    return type;
}

/// Makes components known to templates and scenes by their class names. Each folder has one explicit list.
void RegisterComponents(std::initializer_list<const ComponentType*> types);
const ComponentType* FindComponentType(std::string_view name);

}  // namespace engine
