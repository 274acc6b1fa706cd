// What is kept about the player's avatar outside of it, such as by a screen from one opening to the next. It goes with
// the avatar: whoever chooses another one begins anew.
#pragma once

#include <memory>
#include <utility>

#include "model/AAvatarClient.h"

template <class T>
class KeptForAvatar {
public:
    T& operator*() {
        if (std::shared_ptr<AAvatarClient> mine = AGameClient::KeepMyAvatar(); owner.lock() != mine) {
            value = T();
            owner = mine;
        }
        return value;
    }
    T* operator->() { return &**this; }
    operator T&() { return **this; }
    T& operator=(T newValue) { return **this = std::move(newValue); }

private:
    T value{};
    std::weak_ptr<AAvatarClient> owner;
};
