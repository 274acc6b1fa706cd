/*
 * Queues events by name and hands them out on a tick to the callbacks registered for that name.
 * Queue fills lEvents, and OnTick passes them one by one to HandOut. While isEnuming is set, new
 * events and callbacks go to the pending lists instead, so the containers being walked stay
 * unchanged; TakeInParked merges them on a tick that finds lEvents empty.
 */
#include "core/EventListener.h"

#include "engine/Node.h"

EventListener& EventListener::Instance() {
    static EventListener instance;
    return instance;
}

// The limit grows with what the last tidying left: after 10 survivors, the list is tidied once it
// holds more than 36.
void EventListener::Listeners::Add(EventCallback callback) {
    // What has left doesn't pile up under a name that never comes.
    if (callbacks.size() > 2 * tidied + 16) Tidy();
    callbacks.push_back(std::move(callback));
}

void EventListener::Listeners::Remove(const EventCallback& callback) {
    // The current size is noted so that a later registration of the same function survives:
    // removed at size 3 and added again, it stands at place 3, which is not below 3.
    removals[callback.Target()->Serial()].push_back({callback.Method(), callbacks.size()});
}

const std::vector<EventCallback>& EventListener::Listeners::All() {
    Tidy();
    return callbacks;
}

void EventListener::Listeners::Tidy() {
    std::size_t next = 0;
    std::erase_if(callbacks, [&](const EventCallback& callback) {
        // Counts places as they were before anything was erased, since Removal::before refers to
        // those.
        const std::size_t place = next++;
        if (!callback) return true;
        const auto found = removals.find(callback.Target()->Serial());
        if (found == removals.end()) return false;
        for (Removal& removal : found->second) {
            if (removal.method != callback.Method() || removal.before <= place) continue;
            removal.before = 0;  // takes one only
            return true;
        }
        return false;
    });
    removals.clear();
    tidied = callbacks.size();
}

void EventListener::RegistEventListener(const std::string& sEventName, EventCallback eventCallback) {
    Listeners& listeners = registedCallbacks[sEventName];  // from now on the name is accepted
    if (isEnuming) {
        registedCallbacksPending.emplace_back(sEventName, std::move(eventCallback));
    } else {
        listeners.Add(std::move(eventCallback));
    }
}

void EventListener::UnregistEventListener(const std::string& sEventName, const EventCallback& eventCallback) {
    const auto found = registedCallbacks.find(sEventName);
    // Those of a destroyed component end by themselves.
    if (!isEnuming && found != registedCallbacks.end() && eventCallback) found->second.Remove(eventCallback);
}

void EventListener::Queue(const std::string& eventName, std::any eventValue) {
    if (!registedCallbacks.contains(eventName)) return;
    (isEnuming ? lPendingEvents : lEvents).push_back(std::make_unique<EventBase>(eventName, std::move(eventValue)));
}

void EventListener::Queue(std::unique_ptr<EventBase> event) {
    if (!registedCallbacks.contains(event->sEventName)) return;
    if (isEnuming) {
        lPendingEvents.push_back(std::move(event));
        return;
    }
    // A record of its own class brings the parked events along, in front of itself.
    std::move(lPendingEvents.begin(), lPendingEvents.end(), std::back_inserter(lEvents));
    lPendingEvents.clear();
    lEvents.push_back(std::move(event));
}

void EventListener::OnTick() {
    if (lEvents.empty()) {
        TakeInParked();
        return;
    }
    isEnuming = true;
    // Marked for the whole batch before the first call, so that HandOut can tell a name's last
    // event from earlier ones.
    for (const auto& event : lEvents) registedCallbacks[event->sEventName].last = event.get();
    for (const auto& event : lEvents) HandOut(*event);
    lEvents.clear();
    isEnuming = false;
}

void EventListener::HandOut(const EventBase& event) {
    Listeners& listeners = registedCallbacks[event.sEventName];
    // All that are there for the event get it, also when one of them closes the screen of the next.
    for (const EventCallback& callback : listeners.All()) {
        if (!callback.takesValue && &event != listeners.last) continue;
        // An inactive component misses the event for good; nothing is kept for later.
        if (callback.Target()->node.IsActiveInScene()) callback.Call(event.sEventName, event);
    }
}

void EventListener::TakeInParked() {
    // Callbacks go in before the parked events are handed out, so a listener registered alongside
    // an event still hears it on the next tick.
    for (auto& [name, callback] : registedCallbacksPending) registedCallbacks[name].Add(std::move(callback));
    registedCallbacksPending.clear();
    lEvents.swap(lPendingEvents);
}
