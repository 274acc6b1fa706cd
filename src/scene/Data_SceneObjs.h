// Who is in the scene: everybody who fights, by side, the monsters that wait to be used again, and the townsmen. One is
// made with each scene, and its node holds the bodies.
#pragma once

#include "scene/Data_Body.h"

/// Townsmen answer to this.
struct INpc {
    virtual ~INpc() = default;
    /// Of the gate that he keeps; 0 for none.
    virtual int npcid() const { return 0; }
};

class Data_SceneObjs : public engine::Behaviour {
public:
    using Node = engine::Ref<engine::Node>;
    using Nodes = std::vector<Node>;

    static engine::Ref<Data_SceneObjs> Instance();
    void Created() override;

    // Sides. A body is registered when it comes in, and taken out when it dies. The mind of monsters ticks those that
    // are registered for it.

    void SaveParty(const Node& body, PARTY party, bool isMonsterAI);
    void DestroyParty(const Node& body, PARTY party, bool isMonsterAI);
    Nodes GetParty(PARTY party) const;
    /// Everybody who is on none of these sides.
    Nodes GetPartyOtherAll(const std::vector<PARTY>& parties) const;
    Nodes GetUseMonsterAI() const { return Alive(useMosnterAI); }

    // Monsters. One that is set aside can be used again for another of its kind.

    void SaveMonster(const Node& monster);
    void DestroyMonster(const Node& monster, bool isKept);
    Nodes GetMonsters() const { return Alive(mUsed); }
    Nodes GetDeactiveMonsters() const { return Alive(mUnused); }

    // Townsmen, and the bodies of players, also of those who are hidden for a moment.

    Nodes GetNpcs() const;
    Node GetNpcObject(std::int64_t id) const;
    Node GetSendNpc(int id) const;
    Nodes GetPeoples() const;
    Node GetPeopleObject(std::int64_t avatarID) const;

private:
    struct PartyInfo {
        PARTY party;
        Node collection;  // the parent of its members
        Nodes members;
    };
    static Nodes Alive(const Nodes& nodes);
    const PartyInfo* FindParty(PARTY party) const;
    PartyInfo* FindParty(PARTY party);

    std::vector<PartyInfo> curParty;  // in the order in which they first came
    Nodes useMosnterAI, mUsed, mUnused;
};

namespace StaticFuns {

/// The player's own body, also while a blast hides it for a moment.
engine::Ref<engine::Node> GetSelfObject();

}  // namespace StaticFuns
