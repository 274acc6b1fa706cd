// Routines: member functions that wait. Each belongs to the component that started it and ends with it.
//
//     engine::Routine UI_Suit::Turn() {
//         while (angle < 90) { angle += 5; co_await NextFrame{}; }
//         co_await Seconds{0.25f};                 // game time
//         co_await StartRoutine(&UI_Suit::Flash);  // another routine, until it ends or is stopped
//     }
//     StartRoutine(&UI_Suit::Turn);
//
// An exception reaches the one that waits, and without such a one the log.
#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

#include "engine/Binding.h"

namespace engine {

struct NextFrame {};
struct Seconds {
    float seconds;
};

class Routine {
public:
    /// One that was started: what others wait for.
    struct Run;
    using Started = std::shared_ptr<Run>;

    struct promise_type {
        float seconds = 0;  // until its next step
        Started awaited;    // before its next step, this one must end
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        std::suspend_always await_transform(NextFrame) { return await_transform(Seconds{0}); }
        std::suspend_always await_transform(Seconds wait) {
            seconds = wait.seconds;
            return {};
        }

        struct End {
            promise_type& promise;
            bool await_ready() const;
            void await_suspend(std::coroutine_handle<>) const {}
            void await_resume() const;
        };
        End await_transform(const Started& other) {
            seconds = 0;
            awaited = other;
            return {*this};
        }
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    /// Runs to the next wait. False when it has come to its end.
    bool Step() {
        handle.resume();
        return !handle.done();
    }
    promise_type& Progress() { return handle.promise(); }

private:
    using Handle = std::coroutine_handle<promise_type>;
    explicit Routine(Handle handle) : handle(handle) {}

    Handle handle;
};

struct Routine::Run {
    Ref<Component> owner;
    MethodId method;
    int round;
    Routine routine;
    double due = 0;
    int steppedIn = -1;
    bool hasEnded = false;
    std::exception_ptr failure;  // until somebody has taken it

    /// Also when it was stopped, or its component is gone.
    bool IsOver() const;
};

inline bool Routine::promise_type::End::await_ready() const { return promise.awaited->IsOver(); }
inline void Routine::promise_type::End::await_resume() const {
    const Started ended = std::exchange(promise.awaited, nullptr);
    if (ended->failure) std::rethrow_exception(std::exchange(ended->failure, nullptr));
}

}  // namespace engine
