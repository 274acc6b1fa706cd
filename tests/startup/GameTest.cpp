// The boot object. This test leaves a program behind that is about to end.
#include "Stage.h"
#include "engine/Application.h"
#include "net/Connection.h"

namespace {

class Boot : public Stage {};

TEST_F(Boot, EndsTheGameWhenAHeartbeatIsAnsweredWithThatOrder) {
    world.LoadScene("Boot");
    Run(0.1f);
    net::Answer(GCHeartBeatResultData{0});
    Run(0.1f);
    EXPECT_FALSE(engine::IsQuitting());
    net::Answer(GCHeartBeatResultData{3});
    Run(0.1f);
    EXPECT_TRUE(engine::IsQuitting());
}

}  // namespace
