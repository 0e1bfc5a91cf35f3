// A blow that the fight lets miss is seen to miss: the body leaves the fist's path in time.
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/controller/ControlsScript.h"
#include "fight/presentation/BodyVolume.h"
#include "support/RealFight.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <limits>
#include <string>

// Three pairs with delays of 0, 2, 4, 6 and 8 frames make fifteen tries. Those in which the blow
// lands or no dodge is counted are passed over, so the count at the end makes sure that enough
// remain to prove something.
TEST(DrawnDodge, TakesTheBodyOutOfTheBlowsPathHoweverLateItBegins)
{
    int dodges = 0;
    for (const auto& [striker, dodger] : {std::pair{"Titan", "Falcon"}, {"Mantis", "Scarecrow"}, {"Polar", "Baker"}})
        for (int delay = 0; delay < 10; delay += 2) {
            SCOPED_TRACE(std::string(striker) + ":" + dodger + ", dodges after " + std::to_string(delay) + " frames");
            RealFight fight(striker, dodger);
            ASSERT_TRUE(fight.RunToBell());
            fight.ComeTogether();
            fight.RunFrames(60);
            const SceneObject& head = *fight.Fighter(2).character->FindDeep("Head");
            BodyVolume body;
            body.BelongTo(*fight.Fighter(2).character);
            // The depth starts at the lowest value, so that the first measurement replaces it even
            // when it is negative, as it is for a hand outside the trunk.
            float deepest = std::numeric_limits<float>::lowest(), place = 0.0f, nearest = 0.0f;
            const Connection draw = Loop::Draw().Connect([&] {
                // The head's place along the striker's forward direction shrinks when the head
                // comes towards the striker.
                place = glm::dot(head.Position(), fight.Fighter(1).character->Forward());
                nearest = std::min(nearest, place);
                for (const char* hand : {"HandL", "HandR", "FingersL", "FingersR"})
                    for (const Capsule& part : body.Trunk())
                        deepest =
                            std::max(deepest, part.DepthOf(fight.Fighter(1).character->FindDeep(hand)->Position()));
            });
            fight.Press(1, eButton::TAP);
            fight.RunFrames(delay);
            // The smallest place starts anew as the dodge is pressed, so earlier swaying does not
            // count against it.
            nearest = place;
            const float before = place, health = fight.Health(2);
            fight.Press(2, eButton::DASH_BACK);
            fight.RunFrames(24);
            if (fight.Health(2) < health || fight.Fighter(2).m_GameplayQVA->dodgeCount == 0) continue;
            ++dodges;
            EXPECT_LT(deepest, 0.0f) << "metres of the fist in the dodger's body";
            EXPECT_GT(nearest, before - 0.05f) << "the head comes towards the blow";
        }
    EXPECT_GT(dodges, 8);
}
