/*
 * Plays three holds through a DrawnPair and compares the middles of the attacker's palms, which
 * must end up close together with the right one farther behind the victim's back.
 */
#include "fight/presentation/DrawnClasp.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

TEST(DrawnClasp, OneHandLiesOverTheOtherBehindTheOpponent)
{
    for (const auto& [move, by, on, seconds] : {std::tuple{"BearHug", "Anvil", "Oak", 1.5f},
                                                {"BearHug", "Walrus", "Comet", 1.5f},
                                                {"grips/POWERHOUSE/GrappleInit2", "Titan", "Falcon", 0.7f}}) {
        PosedActor attacker(std::string(move) + "Action", by, 0.0f, false),
            victim(std::string(move) + "Reaction", on, 0.0f, true);
        DrawnPair pair;
        PlayTogether(pair, attacker, victim, seconds);
        const auto palm = [&](const std::string& side) {
            const SceneObject& hand = *attacker.figure.FindDeep("Hand" + side);
            return hand.ToWorld(HandAxes(hand).MiddleOfPalm(*attacker.figure.FindDeep("Fingers" + side)));
        };
        // The way leads from the left palm to the right one. Its part against the spine's forward
        // direction must exceed 3 cm, so the right hand lies outside, and its whole length stays
        // under 12 cm.
        const Vec3 way = palm("R") - palm("L");
        EXPECT_GT(-glm::dot(way, victim.figure.FindDeep("Spine")->Forward()), 0.03f) << by << " holds " << on;
        EXPECT_LT(glm::length(way), 0.12f) << by << " holds " << on;
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}
