// Routines: member functions that wait. Each belongs to the component that started it and ends with it.
//
//     engine::Routine UI_Suit::Turn() {
//         while (angle < 90) { angle += 5; co_await NextFrame{}; }
//         co_await Seconds{0.25f};              // game time
//         co_await Flash();                     // another routine, to its end
//     }
//     StartRoutine(&UI_Suit::Turn);
#pragma once

#include <coroutine>
#include <exception>
#include <utility>

namespace engine {

struct NextFrame {};
struct Seconds {
    float seconds;
};

class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    /// What the outermost routine and those it waits for share.
    struct Progress {
        Handle innermost;
        float wait = 0;
        std::exception_ptr failure;
    };

    struct promise_type {
        Progress* progress = nullptr;
        Handle waiting;  // the routine that waits for this one
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        struct End {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(Handle ended) noexcept {
                promise_type& promise = ended.promise();
                promise.progress->innermost = promise.waiting;
                if (promise.waiting) return promise.waiting;
                promise.progress->failure = promise.failure;
                return std::noop_coroutine();
            }
            void await_resume() noexcept {}
        };
        End final_suspend() noexcept { return {}; }

        std::suspend_always await_transform(NextFrame) {
            progress->wait = 0;
            return {};
        }
        std::suspend_always await_transform(Seconds wait) {
            progress->wait = wait.seconds;
            return {};
        }

        struct Inner {
            Handle inner;
            bool await_ready() { return !inner || inner.done(); }
            Handle await_suspend(Handle outer) {
                inner.promise().waiting = outer;
                inner.promise().progress = outer.promise().progress;
                return outer.promise().progress->innermost = inner;
            }
            void await_resume() {
                if (inner && inner.promise().failure) std::rethrow_exception(inner.promise().failure);
            }
        };
        Inner await_transform(const Routine& inner) { return {inner.handle}; }
    };

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    /// Runs to the next wait. False when the routine has ended; `progress` must be the same at every step.
    bool Step(Progress& progress) {
        if (!progress.innermost) progress.innermost = handle;
        handle.promise().progress = &progress;
        progress.innermost.resume();
        return !handle.done();
    }

private:
    explicit Routine(Handle handle) : handle(handle) {}

    Handle handle;
};

}  // namespace engine
