// Components of which the game has one for good, each on a node of its own that is made at the first call.
#pragma once

#include <string>

#include "engine/World.h"

namespace MonoInstancePool {

/// Nothing for a name that another type uses.
template <class T>
engine::Ref<T> getInstance(bool bDontDestroy, const std::string& name = engine::TypeOf<T>().name) {
    for (const engine::Ref<engine::Node>& root : engine::TheWorld().Roots()) {
        if (root->name == name) return root->template Get<T>();
    }
    const engine::Ref<engine::Node> node = engine::CreateNode(name);
    if (bDontDestroy) engine::KeepAcrossLoads(node);
    return node->Add<T>();
}

}  // namespace MonoInstancePool
