/*
 * Calls the subscribers of a name directly, inside Notify. The list holds weak pointers, so a
 * subscription ends when its owner drops it.
 */
#include "core/EventManager.h"

#include <utility>

namespace EventManager {
namespace {

std::vector<std::weak_ptr<Subscriber>> subscribers;

}  // namespace

std::shared_ptr<Subscriber> Subscribe(const std::string& name) {
    std::erase_if(subscribers, [](const auto& subscriber) { return subscriber.expired(); });
    const auto subscriber = std::make_shared<Subscriber>(name);
    subscribers.push_back(subscriber);
    return subscriber;
}

void UnsubscribeAll() {
    for (const auto& each : std::exchange(subscribers, {})) {
        if (const auto subscriber = each.lock()) subscriber->Unsubscribe();
    }
}

void Notify(const std::string& name, const Values& values) {
    // Walks a copy, so a handler may subscribe others without upsetting the loop; newcomers hear
    // from the next notice on.
    for (const auto& each : std::vector(subscribers)) {
        const auto subscriber = each.lock();
        if (!subscriber || subscriber->name != name) continue;
        const auto handler = subscriber->Handler;  // it may take itself away
        if (handler) handler(values);
    }
}

}  // namespace EventManager
