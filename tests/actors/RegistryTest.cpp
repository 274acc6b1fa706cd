// Who is in a scene, while bodies come, die and are thrown away.
#include "Stage.h"

namespace {

using Registry = Stage;

TEST_F(Registry, ForgetsWhoIsGoneAndKeepsWhoWasRegisteredTwice) {
    const Node one = engine::CreateNode("one"), two = engine::CreateNode("two");
    registry->SaveParty(one, PARTY::Enemy, true);
    registry->SaveParty(two, PARTY::Enemy, true);
    // A second registration is a second entry, which is why the party counts three with two
    // bodies.
    registry->SaveParty(two, PARTY::Enemy, false);
    registry->SaveParty(engine::CreateNode("friend"), PARTY::Friend, false);
    EXPECT_EQ(registry->GetParty(PARTY::Enemy).size(), 3u);
    EXPECT_EQ(registry->GetPartyOtherAll({PARTY::Friend}).size(), 3u);
    // Takes out one entry of the two, so the body stays in the party once. It also stays among
    // those of GetUseMonsterAI, as the last check shows.
    registry->DestroyParty(two, PARTY::Enemy, false);
    EXPECT_EQ(registry->GetParty(PARTY::Enemy), (Data_SceneObjs::Nodes{one, two}));
    // The lists have to drop a destroyed body by themselves, since no DestroyParty is called for
    // it.
    engine::Destroy(one);  // nobody took it out
    EXPECT_EQ(registry->GetParty(PARTY::Enemy), Data_SceneObjs::Nodes{two});
    EXPECT_EQ(registry->GetUseMonsterAI(), Data_SceneObjs::Nodes{two});
}

TEST_F(Registry, KeepsMonstersThatCanBeUsedAgain) {
    const Node monster = engine::CreateNode("monster");
    registry->SaveMonster(monster);
    // With true, the monster moves from the living to the inactive list instead of being lost.
    // Saving it again takes it out of there, so it is not in both lists at once.
    registry->DestroyMonster(monster, true);
    EXPECT_TRUE(registry->GetMonsters().empty());
    EXPECT_EQ(registry->GetDeactiveMonsters(), Data_SceneObjs::Nodes{monster});
    registry->SaveMonster(monster);
    EXPECT_TRUE(registry->GetDeactiveMonsters().empty());
}

}  // namespace
