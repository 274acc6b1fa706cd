/*
 * Keeps lists of the bodies in the scene and answers who is there. Fighters come in through
 * SaveParty, which also hangs them below a node for their side, and leave through DestroyParty;
 * monsters also move between a list in use and one set aside. Questions about sides and monsters
 * read these lists, those about players search below this node, and those about townsmen search
 * the whole scene.
 */
#include "scene/Data_SceneObjs.h"

#include "engine/Log.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "scene/Data_People.h"

using engine::Ref;

namespace {

Ref<Data_SceneObjs> theRegistry;

/// The first one only: a body that was registered twice is there twice.
void RemoveOne(Data_SceneObjs::Nodes& nodes, const Data_SceneObjs::Node& node) {
    const auto found = std::ranges::find(nodes, node);
    if (found != nodes.end()) nodes.erase(found);
}

}  // namespace

Ref<Data_SceneObjs> Data_SceneObjs::Instance() { return theRegistry; }
// The registry created last is the one that Instance gives.
void Data_SceneObjs::Created() { theRegistry = *this; }

// Leaves out references whose node is gone. The result is a copy, so a caller may register or take
// out bodies while walking through it.
Data_SceneObjs::Nodes Data_SceneObjs::Alive(const Nodes& nodes) {
    Nodes alive;
    std::ranges::copy_if(nodes, std::back_inserter(alive), [](const Node& node) { return bool(node); });
    return alive;
}

// The pointer leads into curParty and holds only until SaveParty adds another side, which may move
// the elements.
const Data_SceneObjs::PartyInfo* Data_SceneObjs::FindParty(PARTY party) const {
    const auto found = std::ranges::find(curParty, party, &PartyInfo::party);
    return found == curParty.end() ? nullptr : &*found;
}
Data_SceneObjs::PartyInfo* Data_SceneObjs::FindParty(PARTY party) {
    return const_cast<PartyInfo*>(std::as_const(*this).FindParty(party));
}

void Data_SceneObjs::SaveParty(const Node& body, PARTY party, bool isMonsterAI) {
    if (!body) return;
    PartyInfo* info = FindParty(party);
    // The first body of a side makes the side's entry and its node.
    if (!info) info = &curParty.emplace_back(PartyInfo{party, engine::CreateNode(NameOf(party), node), {}});
    body->SetParent(info->collection);
    info->members.push_back(body);
    if (isMonsterAI) useMosnterAI.push_back(body);
}

void Data_SceneObjs::DestroyParty(const Node& body, PARTY party, bool isMonsterAI) {
    if (PartyInfo* const info = FindParty(party)) {
        RemoveOne(info->members, body);
    } else {
        engine::log::Error("there is nobody on the side {}", NameOf(party));
    }
    // Done even when the side is unknown, so that the mind of monsters lets go of the body in
    // either case.
    if (isMonsterAI) RemoveOne(useMosnterAI, body);
}

Data_SceneObjs::Nodes Data_SceneObjs::GetParty(PARTY party) const {
    const PartyInfo* const info = FindParty(party);
    return info ? Alive(info->members) : Nodes();
}

Data_SceneObjs::Nodes Data_SceneObjs::GetPartyOtherAll(const std::vector<PARTY>& parties) const {
    Nodes others;
    for (const PartyInfo& info : curParty) {
        if (std::ranges::count(parties, info.party) == 0)
            std::ranges::copy(Alive(info.members), std::back_inserter(others));
    }
    return others;
}

void Data_SceneObjs::SaveMonster(const Node& monster) {
    mUsed.push_back(monster);
    // A newly made monster was never set aside, and then this does nothing.
    RemoveOne(mUnused, monster);
}

void Data_SceneObjs::DestroyMonster(const Node& monster, bool isKept) {
    RemoveOne(mUsed, monster);
    if (isKept) mUnused.push_back(monster);
}

Data_SceneObjs::Nodes Data_SceneObjs::GetNpcs() const {
    Nodes npcs;
    for (const Ref<INpc>& npc : engine::TheWorld().Scene().GetAllBelow<INpc>()) {
        // INpc is no component itself, so the cast goes across to the component that implements
        // it; it throws if there is none.
        npcs.push_back(dynamic_cast<engine::Component&>(*npc).node);
    }
    return npcs;
}

Data_SceneObjs::Node Data_SceneObjs::GetNpcObject(std::int64_t id) const {
    for (const Node& npc : GetNpcs()) {
        const Ref<Data_Base> data = npc->Get<Data_Base>();
        if (data && data->instanceId == id) return npc;
    }
    return {};
}

Data_SceneObjs::Node Data_SceneObjs::GetSendNpc(int id) const {
    for (const Node& npc : GetNpcs()) {
        // GetNpcs chose these nodes by their INpc. An id of 0 finds the first townsman who keeps
        // no gate.
        if (npc->Get<INpc>()->npcid() == id) return npc;
    }
    return {};
}

Data_SceneObjs::Nodes Data_SceneObjs::GetPeoples() const {
    Nodes peoples;
    for (const Ref<Data_People>& people : node.GetAllBelow<Data_People>(true)) peoples.push_back(people->node);
    return peoples;
}

Data_SceneObjs::Node Data_SceneObjs::GetPeopleObject(std::int64_t avatarID) const {
    for (const Node& people : GetPeoples()) {
        const auto avatar = people->Get<Data_People>()->avatarInstance();
        // A body without an avatar is passed over.
        if (avatar && avatar->AvatarID == avatarID) return people;
    }
    return {};
}

Ref<engine::Node> StaticFuns::GetSelfObject() {
    static Ref<engine::Node> self;
    // The node is remembered between calls and looked up again once it is gone or no longer has
    // the tag.
    if (!self || self->tag != "Player") self = engine::FirstTagged("Player");
    return self;
}
