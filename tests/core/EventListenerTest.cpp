// The order in which events reach their listeners.
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "core/Events.h"
#include "engine/World.h"

using engine::Ref;

namespace {

constexpr EventName<int> A{"A"};

// Notes what reaches it, so that a test can compare calls and their order. The methods differ in
// what they take: the value, a record, the base of all records, or nothing.
class Receiver : public engine::Behaviour {
public:
    void OnNumber(int number) { heard.push_back(number); }
    void OnChat(const ChatEvent& chat) { heard.push_back(int(chat.avatarID)); }
    void OnAny(const EventBase& event) { names += event.sEventName + " "; }
    void Count() { ++count; }
    void Refresh() { heard.push_back(-1); }
    void Fail() { throw std::runtime_error("broken"); }
    void CloseScreen() { engine::Destroy(Ref<engine::Node>(node)); }
    // Changes the bus from inside a callback: it leaves, registers another method and raises a new
    // event. The event is raised on the first call only, or the callback would feed itself for
    // ever.
    void LeaveAndSayMore() {
        ++count;
        bus->UnregistEventListener("A", BindEvent(*this, &Receiver::LeaveAndSayMore));
        bus->RegistEventListener(A, *this, &Receiver::OnNumber);
        if (count == 1) bus->DispatchEvent(A, 2);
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
        bus.RegistEventListener(A, *receiver, method);
    }
    // Goes by the plain name instead of the typed A, so the callback gets the record itself and
    // can note its name.
    void ListenToAll(const Ref<Receiver>& receiver) {
        bus.RegistEventListener("A", BindEvent(*receiver, &Receiver::OnAny));
    }

    engine::World world;
    EventListener bus;
    // Declared last because members are built in order: Make needs the world for the node and
    // takes the address of the bus.
    Ref<Receiver> a = Make(), b = Make();
};
using Numbers = std::vector<int>;

TEST_F(EventBus, EventsComeInOrderOnTheNextTickAndUnknownNamesAreDropped) {
    // Nobody listens to A yet, so 0 is dropped at once. It does not wait for the tick, by which
    // time there are listeners.
    bus.DispatchEvent(A, 0);
    Listen(a, &Receiver::OnNumber);
    Listen(a, &Receiver::OnNumber);
    bus.DispatchEvent(A, 1);
    bus.DispatchEvent(A, 2);
    EXPECT_TRUE(a->heard.empty());
    bus.OnTick();
    // Two registrations of one method mean two calls. Each event goes to all its listeners before
    // the next one starts, hence 1, 1, 2, 2 and not 1, 2, 1, 2.
    EXPECT_EQ(a->heard, (Numbers{1, 1, 2, 2}));
    bus.UnregistEventListener("A", BindEvent<int>(*a, &Receiver::OnNumber));
    bus.DispatchEvent(A, 3);
    bus.OnTick();
    EXPECT_EQ(a->heard, (Numbers{1, 1, 2, 2, 3}));
}

TEST_F(EventBus, AnUnregistrationTakesTheFirstEqualCallbackThatIsThereByThen) {
    // Raises one event and returns how often OnAny ran on a and on b. Each call appends "A ", two
    // characters, so half the length is the number of calls.
    const auto tell = [&] {
        a->names.clear();
        b->names.clear();
        bus.DispatchEvent(A, 1);
        bus.OnTick();
        return std::pair(a->names.size() / 2, b->names.size() / 2);
    };
    const auto leave = [&](const Ref<Receiver>& receiver) {
        bus.UnregistEventListener("A", BindEvent(*receiver, &Receiver::OnAny));
    };
    leave(a);  // nobody there yet
    for (const Ref<Receiver>& receiver : {a, a, b}) ListenToAll(receiver);
    leave(a);
    ListenToAll(a);
    Listen(a, &Receiver::Count);
    // For a: the early leave takes nothing, two registrations, one leave, one more registration,
    // which makes 2. Had the early leave been kept for later, it would be 1.
    EXPECT_EQ(tell(), std::pair(2ul, 1ul));
    // One leave more than there are registrations. The third takes nothing and does not cancel the
    // registration that follows, so a ends with 1.
    for (int i = 0; i < 3; ++i) leave(a);
    ListenToAll(a);
    leave(b);
    EXPECT_EQ(tell(), std::pair(1ul, 0ul));
    // Count was registered once and called by both events: leaving with OnAny does not touch
    // another method of the same receiver.
    EXPECT_EQ(a->count, 2);
}

TEST_F(EventBus, WhatACallbackDispatchesAndRegistersWaitsForAnEmptyQueue) {
    Listen(a, &Receiver::LeaveAndSayMore);
    bus.DispatchEvent(A, 1);
    bus.OnTick();
    bus.DispatchEvent(A, 7);  // overtakes the parked event
    bus.OnTick();
    EXPECT_EQ(a->count, 2);  // leaving during the hand-out had no effect
    EXPECT_TRUE(a->heard.empty());
    // With no other event queued, the parked 2 and the parked registrations get their turn within
    // these two ticks. Each of the two calls registered OnNumber, so it hears 2 twice.
    bus.OnTick();
    bus.OnTick();
    EXPECT_EQ(a->heard, (Numbers{2, 2}));  // registered twice by now
}

TEST_F(EventBus, ARecordOfItsOwnClassGoesByItsNameAndBringsParkedEventsAlong) {
    bus.RegistEventListener(EventDefs::ChatEvent, *b, &Receiver::OnChat);
    Listen(a, &Receiver::LeaveAndSayMore);
    bus.DispatchEvent(A, 1);
    bus.OnTick();
    ChatEvent chat;
    chat.avatarID = 5;
    bus.DispatchEvent(chat);
    bus.OnTick();
    EXPECT_EQ(b->heard, Numbers{5});
    // The chat event lets the parked 2 through in the same tick, where it causes the second call.
    // In the test before, a plain event 7 overtook it.
    EXPECT_EQ(a->count, 2);
}

TEST_F(EventBus, HiddenReceiversMissEventsAndDestroyedOnesAreLeftOut) {
    Listen(a, &Receiver::CloseScreen);
    Listen(a, &Receiver::Count);  // on the screen that the first one closes: this event still reaches it
    Listen(b, &Receiver::Count);
    b->node.SetActive(false);
    bus.DispatchEvent(A, 1);
    bus.DispatchEvent(A, 1);
    bus.OnTick();
    // Two events were raised, but the second finds the receiver gone with its screen.
    EXPECT_EQ(a->count, 1);
    EXPECT_EQ(b->count, 0);
    b->node.SetActive(true);
    bus.DispatchEvent(A, 1);
    bus.OnTick();
    // What was missed while hidden is not made up for: the count is 1 and not 3.
    EXPECT_EQ(b->count, 1);
}

TEST_F(EventBus, WhoTakesNoValueIsCalledOnceAFrameAfterTheLast) {
    Listen(a, &Receiver::Refresh);
    Listen(a, &Receiver::OnNumber);
    for (const int number : {1, 2, 3}) bus.DispatchEvent(A, number);
    bus.OnTick();
    // Refresh stands before OnNumber in the list, so at the last event it runs first: -1 comes
    // before 3. For the events 1 and 2 it is passed over.
    EXPECT_EQ(a->heard, (Numbers{1, 2, -1, 3}));
    bus.DispatchEvent(A, 4);
    bus.OnTick();
    EXPECT_EQ(a->heard, (Numbers{1, 2, -1, 3, -1, 4}));
}

/// Whether a function hears of an event that brings such a value, and whether that may be raised with such another.
template <class Value, class... Parameters>
constexpr bool Hears = requires(EventListener bus, Receiver receiver, void (Receiver::*method)(Parameters...)) {
    bus.RegistEventListener(EventName<Value>{"A"}, receiver, method);
};
// Value is what the event is declared to bring, Values what the caller hands over. A call that
// does not compile makes the constant false instead of breaking the build.
template <class Value, class... Values>
constexpr bool Brings = requires(EventListener bus, Values... values) {
    bus.DispatchEvent(EventName<Value>{"A"}, values...);
};

static_assert(Hears<int> && Hears<int, int> && Hears<int, const int&> && Hears<void>);
// No conversion is made for the listener: an int event does not reach a method that takes a 64-bit
// number, although the value would fit.
static_assert(!Hears<int, std::string> && !Hears<int, std::int64_t> && !Hears<void, int> && !Hears<int, int, int>);
// An event declared with a variant can be raised with one of its alternatives directly.
static_assert(Brings<int, int> && Brings<void> && Brings<std::variant<std::string, bool>, bool>);
static_assert(!Brings<int, std::string> && !Brings<int> && !Brings<void, int> && !Brings<int, TIPTYPE>);

TEST_F(EventBus, AFailingCallbackStopsNobodyElse) {
    const LogCapture log;
    Listen(a, &Receiver::Fail);
    Listen(a, &Receiver::OnNumber);
    ListenToAll(b);
    bus.DispatchEvent(A, 6);
    bus.DispatchEvent(A, 7);
    bus.OnTick();
    // The failing callback is registered first, so an exception that left the loop would cost
    // OnNumber and b their calls.
    EXPECT_EQ(a->heard, (Numbers{6, 7}));
    EXPECT_EQ(b->names, "A A ");
    EXPECT_TRUE(log.Has("Receiver.A on \"receiver\" failed: broken"));
}

}  // namespace
