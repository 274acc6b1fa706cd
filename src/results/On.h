// What a reply or a push does, told as steps in their order:
//
//     On<GCStrenghthenResult>()
//         .Raise(EventDefs::EquipStrengthenEvent, &GCStrenghthenResult::eResult)
//         .When({{"NotEnoughMoney", goldNotEnough}, {"MaxLevel", "strenghthenMaxLevel"}});
//
// First comes what it changes in the model, then tips and events, then requests that follow. A code that isn't listed
// does nothing.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/EventListener.h"
#include "net/Connection.h"
#include "results/Tips.h"

/// A code by its declared name; a name that the contract doesn't declare doesn't compile.
template <class Enumeration>
struct Code {
    consteval Code(const char* name) : value() {
        constexpr int highest = 4096;
        for (int number = 0; number <= highest; ++number) {
            const char* const declared = NameOf(Enumeration(number));
            if (declared && std::string_view(declared) == name) {
                value = Enumeration(number);
                return;
            }
        }
        throw "no such code";
    }
    Enumeration value;
};
template <>
struct Code<bool> {
    constexpr Code(bool value) : value(value) {}
    bool value;
};

inline void Raise(EventName<> event) { EventListener::Instance().DispatchEvent(event); }
template <class Value>
void Raise(EventName<Value> event, std::type_identity_t<Value> value) {
    EventListener::Instance().DispatchEvent(event, std::move(value));
}

/// An event that carries nothing, or that field of the record.
template <class Record>
auto Event(EventName<> name) {
    return [name] { ::Raise(name); };
}
template <class Record, class Value, class Field>
auto Event(EventName<Value> name, Field Record::*field) {
    return [name, field](const Record& record) { ::Raise(name, record.*field); };
}

/// What is done about a record: a tip by its key, or a function that may take the record.
template <class Record>
struct Step {
    Step(const char* tip) : run([tip](const void*) { CommonTip(tip); }) {}
    template <class Function>
    requires std::invocable<Function> Step(Function function) : run([function](const void*) { function(); }) {}
    template <class Function>
    requires std::invocable<Function, const Record&> Step(Function function)
        : run(net::HandlerOf<Record>(std::move(function))) {}

    net::Handler run;
};

/// The steps of each code, and those of all others.
struct StepsByCode {
    void Run(int code, const void* record) const {
        for (const auto& [its, step] : listed) {
            if (its == code) return step(record);
        }
        for (const net::Handler& step : otherwise) step(record);
    }

    std::vector<std::pair<int, net::Handler>> listed;
    net::Handlers otherwise;
};

/// Where a record comes from; nearly all do the same either way.
enum class Road { Both, Reply, Push };

template <class Record>
class On {
public:
    explicit On(Road road = Road::Both) {
        const net::Handler run = [steps = steps](const void* record) {
            for (const net::Handler& step : *steps) step(record);
        };
        if (road != Road::Push) net::HandleReply<Record>(run);
        if constexpr (requires { Record::pushIds; }) {
            if (road != Road::Reply) net::HandlePush<Record>(run);
        }
    }

    On& Do(Step<Record> step) {
        steps->push_back(std::move(step.run));
        return *this;
    }

    On& Raise(EventName<> event) { return Do(Event<Record>(event)); }
    template <class Value, class Field>
    On& Raise(EventName<Value> event, Field Record::*field) {
        return Do(Event(event, field));
    }
    /// The event carries the whole record.
    On& RaiseAll(EventName<Record> event) {
        return Do([event](const Record& record) { ::Raise(event, record); });
    }

    template <class Value>
    struct Case {
        Code<Value> code;
        Step<Record> step;
    };
    /// The step of the code in that field; or `otherwise` for all that aren't listed.
    template <class Value>
    On& When(Value Record::*field, std::initializer_list<Case<std::type_identity_t<Value>>> cases,
             std::initializer_list<Step<Record>> otherwise = {}) {
        return WhenNumber<Value>(field, cases, otherwise);
    }
    /// For a code that travels as a plain number.
    template <class Value, class Number>
    On& WhenNumber(Number Record::*field, std::initializer_list<Case<std::type_identity_t<Value>>> cases,
                   std::initializer_list<Step<Record>> otherwise = {}) {
        StepsByCode all;
        for (const Case<Value>& each : cases) all.listed.emplace_back(int(each.code.value), each.step.run);
        for (const Step<Record>& step : otherwise) all.otherwise.push_back(step.run);
        return Do([field, all](const Record& record) { all.Run(int(Value(record.*field)), &record); });
    }
    /// The same for the field that most results have.
    template <class Same = Record>
    On& When(std::initializer_list<Case<decltype(Same::eResult)>> cases,
             std::initializer_list<Step<Record>> otherwise = {}) {
        return When(&Same::eResult, cases, otherwise);
    }

private:
    std::shared_ptr<net::Handlers> steps = std::make_shared<net::Handlers>();
};
