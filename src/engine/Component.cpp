#include "engine/Component.h"

#include <cxxabi.h>

#include "engine/Declaration.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace engine {
namespace {

std::unordered_map<std::string_view, const ComponentType*>& KnownTypes() {
    static std::unordered_map<std::string_view, const ComponentType*> types;
    return types;
}

}  // namespace

MissingObject::MissingObject(const std::type_info& type) : std::logic_error("missing " + ClassName(type)) {}

std::string ClassName(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    const std::string name = full ? full.get() : type.name();
    const std::size_t colon = name.rfind(':', name.find('<'));
    return colon == name.npos ? name : name.substr(colon + 1);
}

void ReportException(const Component& component, std::string_view callback) {
    const std::string where = fmt::format("{}.{} on \"{}\"", component.Type().name, callback, component.node.name);
    try {
        throw;
    } catch (const std::exception& error) {
        log::Error("{} failed: {}", where, error.what());
    } catch (...) {
        log::Error("{} failed", where);
    }
}

const ComponentType::Field* ComponentType::FindField(std::string_view name) const {
    for (const Field& field : fields) {
        if (field.name == name) return &field;
    }
    return nullptr;
}

const ComponentType::Answer* ComponentType::FindAnswer(std::string_view message) const {
    for (const Answer& answer : answers) {
        if (answer.message == message) return &answer;
    }
    return nullptr;
}

void RegisterComponents(std::initializer_list<const ComponentType*> types) {
    for (const ComponentType* type : types) KnownTypes()[type->name] = type;
}

const ComponentType* FindComponentType(std::string_view name) {
    const auto found = KnownTypes().find(name);
    return found == KnownTypes().end() ? nullptr : found->second;
}

void Component::SetEnabled(bool value) {
    enabled = value;
    TheWorld().Settle(*this);
}

void Component::Schedule(Binding<> call, float first, float period) {
    World& world = TheWorld();
    const bool onRealTime = CallsOnRealTime();
    const double now = onRealTime ? world.clock.realTime : world.clock.time;
    world.calls.push_back({std::move(call), now + first, period, onRealTime, world.clock.frame});
}

void Component::CancelCalls(MethodId method) {
    for (World::DelayedCall& call : TheWorld().calls) {
        if (call.call.Target().Get() == this && (!method || call.call.Method() == method)) call.done = true;
    }
}

bool Component::HasCall(MethodId method) const {
    for (const World::DelayedCall& call : TheWorld().calls) {
        if (!call.done && call.call.Method() == method && call.call.Target().Get() == this) return true;
    }
    return false;
}

void Component::RunRoutine(MethodId method, Routine routine) {
    World& world = TheWorld();
    auto* running = new World::RunningRoutine{this, method, std::move(routine), {}};
    world.routines.emplace_back(running);
    world.Step(*running);
}

void Component::EndRoutines(MethodId method) {
    for (const auto& running : TheWorld().routines) {
        if (running->owner.Get() == this && (!method || running->method == method)) running->done = true;
    }
}

}  // namespace engine
