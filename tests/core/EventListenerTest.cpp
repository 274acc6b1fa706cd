// The order in which events reach their listeners.
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "core/Events.h"
#include "engine/World.h"

using engine::Ref;

namespace {

class Receiver : public engine::Behaviour {
public:
    void OnNumber(int number) { heard.push_back(number); }
    void OnChat(const ChatEvent& chat) { heard.push_back(int(chat.avatarID)); }
    void OnAny(const EventBase& event) { names += event.sEventName + " "; }
    void Count() { ++count; }
    void Fail() { throw std::runtime_error("broken"); }
    void CloseScreen() { engine::Destroy(Ref<engine::Node>(node)); }
    void LeaveAndSayMore() {
        ++count;
        bus->UnregistEventListener("A", BindEvent(*this, &Receiver::LeaveAndSayMore));
        bus->RegistEventListener("A", BindEvent(*this, &Receiver::OnNumber));
        if (count == 1) bus->DispatchEvent("A", 2);
    }

    EventListener* bus = nullptr;
    std::vector<int> heard;
    std::string names;
    int count = 0;
};

class EventBus : public testing::Test {
protected:
    Ref<Receiver> Make() {
        const Ref<Receiver> receiver = engine::CreateNode("receiver")->Add<Receiver>();
        receiver->bus = &bus;
        return receiver;
    }
    template <class Method>
    void Listen(const Ref<Receiver>& receiver, Method method) {
        bus.RegistEventListener("A", BindEvent(*receiver, method));
    }

    engine::World world;
    EventListener bus;
    Ref<Receiver> a = Make(), b = Make();
};
using Numbers = std::vector<int>;

TEST_F(EventBus, EventsComeInOrderOnTheNextTickAndUnknownNamesAreDropped) {
    bus.DispatchEvent("A", 0);
    Listen(a, &Receiver::OnNumber);
    Listen(a, &Receiver::OnNumber);
    bus.DispatchEvent("A", 1);
    bus.DispatchEvent("A", 2);
    EXPECT_TRUE(a->heard.empty());
    bus.OnTick();
    EXPECT_EQ(a->heard, (Numbers{1, 1, 2, 2}));
    bus.UnregistEventListener("A", BindEvent(*a, &Receiver::OnNumber));
    bus.DispatchEvent("A", 3);
    bus.OnTick();
    EXPECT_EQ(a->heard, (Numbers{1, 1, 2, 2, 3}));
}

TEST_F(EventBus, AnUnregistrationTakesTheFirstEqualCallbackThatIsThereByThen) {
    const auto tell = [&] {
        a->names.clear();
        b->names.clear();
        bus.DispatchEvent("A", 1);
        bus.OnTick();
        return std::pair(a->names.size() / 2, b->names.size() / 2);
    };
    const auto leave = [&](const Ref<Receiver>& receiver) {
        bus.UnregistEventListener("A", BindEvent(*receiver, &Receiver::OnAny));
    };
    leave(a);  // nobody there yet
    for (const Ref<Receiver>& receiver : {a, a, b}) Listen(receiver, &Receiver::OnAny);
    leave(a);
    Listen(a, &Receiver::OnAny);
    Listen(a, &Receiver::Count);
    EXPECT_EQ(tell(), std::pair(2ul, 1ul));
    for (int i = 0; i < 3; ++i) leave(a);
    Listen(a, &Receiver::OnAny);
    leave(b);
    EXPECT_EQ(tell(), std::pair(1ul, 0ul));
    EXPECT_EQ(a->count, 2);
}

TEST_F(EventBus, WhatACallbackDispatchesAndRegistersWaitsForAnEmptyQueue) {
    Listen(a, &Receiver::LeaveAndSayMore);
    bus.DispatchEvent("A", 1);
    bus.OnTick();
    bus.DispatchEvent("A", 7);  // overtakes the parked event
    bus.OnTick();
    EXPECT_EQ(a->count, 2);  // leaving during the hand-out had no effect
    EXPECT_TRUE(a->heard.empty());
    bus.OnTick();
    bus.OnTick();
    EXPECT_EQ(a->heard, (Numbers{2, 2}));  // registered twice by now
}

TEST_F(EventBus, ARecordOfItsOwnClassGoesByItsNameAndBringsParkedEventsAlong) {
    bus.RegistEventListener("ChatEvent", BindEvent(*b, &Receiver::OnChat));
    Listen(a, &Receiver::LeaveAndSayMore);
    bus.DispatchEvent("A", 1);
    bus.OnTick();
    ChatEvent chat;
    chat.avatarID = 5;
    bus.DispatchEvent(chat);
    bus.OnTick();
    EXPECT_EQ(b->heard, Numbers{5});
    EXPECT_EQ(a->count, 2);
}

TEST_F(EventBus, HiddenReceiversMissEventsAndDestroyedOnesAreLeftOut) {
    Listen(a, &Receiver::CloseScreen);
    Listen(a, &Receiver::Count);  // on the screen that the first one closes: this event still reaches it
    Listen(b, &Receiver::Count);
    b->node.SetActive(false);
    bus.DispatchEvent("A");
    bus.DispatchEvent("A");
    bus.OnTick();
    EXPECT_EQ(a->count, 1);
    EXPECT_EQ(b->count, 0);
    b->node.SetActive(true);
    bus.DispatchEvent("A");
    bus.OnTick();
    EXPECT_EQ(b->count, 1);
}

TEST_F(EventBus, AFailingCallbackOrAWrongValueStopsNobodyElse) {
    const LogCapture log;
    Listen(a, &Receiver::Fail);
    Listen(a, &Receiver::OnNumber);
    Listen(b, &Receiver::OnAny);
    bus.DispatchEvent("A", std::string("seven"));
    bus.DispatchEvent("A", 7);
    bus.OnTick();
    EXPECT_EQ(a->heard, Numbers{7});
    EXPECT_EQ(b->names, "A A ");
    EXPECT_TRUE(log.Has("Receiver.A on \"receiver\" failed: broken"));
    EXPECT_TRUE(log.Has("Receiver takes another kind of value than \"A\" brings"));
}

}  // namespace
