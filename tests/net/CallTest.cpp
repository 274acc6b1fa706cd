#include <gtest/gtest.h>

#include "LogCapture.h"
#include "net/Connection.h"
#include "protocol/game.h"

namespace {

TEST(Calls, ThatCannotGoOutSaySoAndThrowNothing) {
    const LogCapture log;
    EXPECT_FALSE(net::Call(CGBagSortCellRequestData{}));  // nobody answers this one
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_FALSE(net::Call(CGCombatActionRequest{}));
    EXPECT_TRUE(log.Has("GameServerEnter.CombatActionRequest wasn't sent: CGCombatActionRequest.eType can't be 0"));
}

}  // namespace
