// The camera follows a fighter who walks in, until the walk is over or the player skips it.
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

TEST(Entrance, GivesTheCameraBackEvenWhenItIsCutShort)
{
    for (const bool isCutShort : {false, true}) {
        BareFight fight("Titan", "Falcon");
        ASSERT_TRUE(fight.IsReady());
        const auto hasCamera = [](const ControlsScript& fighter) {
            const SceneObject* rig = Camera::Main()->Object().Parent();
            return rig && rig->IsBelow(fighter.Object());
        };
        for (int player : {1, 2}) {
            EXPECT_TRUE(fight.RunUntil([&] { return hasCamera(fight.Fighter(player)); }, 5.0f)) << player;
            if (!isCutShort) continue;
            fight.Fighter(player).introPlayed = true;
            fight.Fighter(player).KillCurrentMove(false);
            KRN::CastNewRound();
        }
        ASSERT_TRUE(fight.RunToBell());
        EXPECT_FALSE(Camera::Main()->Object().Parent());
        for (int player : {1, 2})
            EXPECT_FALSE(fight.Fighter(player).special.isInSpecialMoveFlow)
                << "a fighter should be able to strike after the entrance";
    }
}

TEST(Entrance, IsNeverTheOneThatWasSeenJustBefore)
{
    for (const auto* opponent : {"Titan", "Polar", "Baker"}) {
        RealFight fight("Titan", opponent);
        const auto clip = [&](int player) { return fight.Fighter(player).myMoveSetScript->intro->animationClip; };
        EXPECT_NE(clip(1), clip(2)) << opponent;
    }
}
