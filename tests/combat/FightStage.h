// A scene with players who fight, and dummies that count what they get.
#pragma once

#include "Stage.h"
#include "actors/ScenePlayer.h"
#include "model/AAvatarClient.h"

/// Stands there and counts.
class Dummy : public Body_Base {
public:
    // When the hit came, in the time of the engine, and how far the blow would push at that
    // moment.
    struct Hit {
        double time;
        float pushBack;
    };
    std::vector<Hit> hits;
    // Kept apart from the hits, because one blow may both take life and make the body react.
    std::vector<int> reactions;

    // Reports a hit that got through but takes no life, so the dummy goes on counting however much
    // it gets.
    bool HitBloodReduce(int, int, engine::Node&, ACreatureBase&, NetHurtType, const std::vector<int>&) override {
        Count();
        return true;
    }
    void HitBloodReduceDirect(float, ACreatureBase&, int) override { Count(); }
    void GoHitCallBack(int type, int) override { reactions.push_back(type); }

private:
    void Count() {
        // Read at once, since the next attack may write another distance. A body without Data_Hit
        // counts as not pushed.
        const engine::Ref<Data_Hit> hit = node.Get<Data_Hit>();
        hits.push_back({engine::Time().time, hit ? hit->DistanceBack : 0});
    }
};

class FightStage : public Stage {
protected:
    Node CreatePlayer(int profession, PARTY party = PARTY::Friend) {
        const auto avatar = std::make_shared<AAvatarClient>();
        avatar->reinit(100 + profession, "Gwen", profession);
        avatar->SetParamValue(ParamNameDefs::Hp, 100);
        avatar->SetParamValue(ParamNameDefs::CurHp, 100);
        avatar->SetParamValue(ParamNameDefs::Mp, 100);
        CreatePara p(*avatar);
        p.InCity = false;
        p.party = party;
        p.avatarInstance = avatar;
        const Node player = StaticFuns::CreateScenePlayer(p);
        // One frame, so that the new components have started before a test lets the player fight.
        world.Frame(0.02);
        return player;
    }
    // The data and the entry in the registry come before the Dummy, so attackers can find the body
    // by its party. Tests get the component and reach the body through its node.
    engine::Ref<Dummy> CreateDummy(engine::Vector3 place, PARTY party = PARTY::Enemy) {
        const Node body = engine::CreateNode("dummy");
        body->SetPosition(place);
        const engine::Ref<Data_Body> data = body->Add<Data_Body>();
        data->Party = party;
        data->SetHP(100);
        data->creatureInstance = std::make_shared<AAvatarClient>();
        registry->SaveParty(body, party, false);
        return body->Add<Dummy>();
    }
};
