// What must not end the server, whatever goes wrong in it.
#pragma once

#include <exception>
#include <functional>
#include <string>
#include <utility>

#include "engine/Log.h"

/// An exception ends the step and nothing else. The log tells of it, but not again and again.
template <class Step, class... Arguments>
void Guarded(Step&& step, Arguments&&... arguments) noexcept {
    try {
        std::invoke(std::forward<Step>(step), std::forward<Arguments>(arguments)...);
    } catch (const std::exception& error) {
        static std::string last;
        if (std::exchange(last, error.what()) != last) engine::log::Error("the server goes on after: {}", last);
    }
}
