#include "game/Game.h"

#include "support/FieldCoverage.h"

#include <gmock/gmock.h>

TEST(Game, NoRegisteredClassForgetsAMember)
{
    Game::Start();
    EXPECT_THAT(ForgottenMembers(), testing::IsEmpty());
}
