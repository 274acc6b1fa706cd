// Subscriptions by name that are served at once. What is a component listens to the bus of core/EventListener.h
// instead.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace EventManager {

using Values = std::vector<std::any>;

struct Subscriber {
    std::string name;
    std::function<void(const Values&)> Handler;

    void Unsubscribe() { name.clear(); }
};

/// Hears of that name for as long as it is kept.
std::shared_ptr<Subscriber> Subscribe(const std::string& name);
void UnsubscribeAll();

/// In order of subscription. Who unsubscribes meanwhile hears nothing any more.
void Notify(const std::string& name, const Values& values);

/// Those who want to hear of it subscribe to its name, a colon and the name of the notice.
class Publisher {
public:
    virtual ~Publisher() = default;
    virtual std::string Name() const = 0;
    void Notify(const std::string& name, const Values& values) const {
        EventManager::Notify(Name() + ":" + name, values);
    }
};

}  // namespace EventManager
