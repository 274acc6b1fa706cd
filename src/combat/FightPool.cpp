#include "combat/FightPool.h"

#include <algorithm>

#include "engine/Template.h"
#include "engine/World.h"

using engine::Node;
using engine::Ref;

namespace {

Ref<FightPool> thePool;

}  // namespace

FightPool& FightPool::Instance() {
    if (!thePool) engine::CreateNode("FightNumControl")->Add<FightPool>();
    return *thePool;
}

void FightPool::Created() { thePool = *this; }

Ref<Node> FightPool::Take(const std::string& path) {
    Kind& kind = kinds[path];
    std::erase_if(kind.unused, [](const Copy& copy) { return !copy.object; });
    if (!kind.unused.empty()) {
        kind.used.push_back(kind.unused.front());
        kind.unused.erase(kind.unused.begin());
    } else if (const Ref<Node> original = engine::LoadTemplate(path)) {
        const Ref<Node> object = Instantiate(original);
        object->SetActive(false);
        const auto components = object->GetAll<Component>();
        kind.used.push_back({object, components.empty() ? 0 : components.back()->Serial()});
    } else {
        return {};
    }
    return kind.used.back().object;
}

void FightPool::ReceiveObj(const Ref<Node>& object) {
    for (auto& [path, kind] : kinds) {
        const auto found = std::ranges::find(kind.used, object, &Copy::object);
        if (found == kind.used.end()) continue;
        const Copy copy = *found;
        kind.used.erase(found);
        if (!object) return;
        for (const Ref<Behaviour>& script : object->GetAll<Behaviour>()) {
            if (script->Serial() > copy.made) engine::Destroy(Ref<Component>(script));
        }
        object->SetActive(false);
        kind.unused.push_back(copy);
        return;
    }
}

std::vector<Ref<Node>> FightPool::InUse(const std::string& path) const {
    std::vector<Ref<Node>> objects;
    const auto found = kinds.find(path);
    if (found == kinds.end()) return objects;
    for (const Copy& copy : found->second.used) {
        if (copy.object) objects.push_back(copy.object);
    }
    return objects;
}
