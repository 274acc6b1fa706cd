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
    ReportException(fmt::format("{}.{} on \"{}\"", component.Type().name, callback, component.node.name));
}

void ReportException(std::string_view where) {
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

int Rounds::Add(MethodId method) {
    for (Entry& entry : entries) {
        if (entry.method != method) continue;
        ++entry.count;
        return entry.round;
    }
    entries.push_back({method, 0, 1});
    return 0;
}

void Rounds::End(MethodId method, int round) {
    for (Entry& entry : entries) {
        if (entry.method == method && entry.round == round) --entry.count;
    }
}

void Rounds::Cancel(MethodId method) {
    for (Entry& entry : entries) {
        if (!method || entry.method == method) entry = {entry.method, entry.round + 1, 0};
    }
}

bool Rounds::Has(MethodId method) const {
    return std::any_of(entries.begin(), entries.end(),
                       [&](const Entry& entry) { return entry.method == method && entry.count > 0; });
}

bool Rounds::IsInForce(MethodId method, int round) const {
    return std::any_of(entries.begin(), entries.end(),
                       [&](const Entry& entry) { return entry.method == method && entry.round == round; });
}

void Component::Schedule(Binding<> call, float first, float period) {
    World& world = TheWorld();
    const bool onRealTime = CallsOnRealTime();
    const double now = onRealTime ? world.clock.realTime : world.clock.time;
    const int round = calls.Add(call.Method());
    world.calls.push_back({std::move(call), now + first, period, onRealTime, world.clock.frame, round});
}

Routine::Started Component::RunRoutine(MethodId method, Routine routine) {
    const auto run = std::make_shared<Routine::Run>(this, method, routines.Add(method), std::move(routine));
    TheWorld().routines.push_back(run);
    TheWorld().Step(*run);
    return run;
}

bool Routine::Run::IsOver() const { return hasEnded || !owner || !owner->routines.IsInForce(method, round); }

}  // namespace engine
