// Throwers of all sizes lead the body down to the mat, and then rise again.
#include "fight/presentation/FollowThrough.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

namespace {

struct Thrower
{
    float gap = 0.0f;   // metres between a hand and the thrown body's chest
    float moved = 0.0f; // metres between the place where the thrower's neck is drawn and its place in the clip
};

/// What the thrower does at this moment of a Press Slam. `follows`: whether the thrower leads the body down.
Thrower See(const std::string& one, const std::string& other, float seconds, bool follows)
{
    PosedActor attacker("PressSlamAction", one, 0.0f, false), victim("PressSlamReaction", other, 0.0f, true);
    FollowThrough followThrough;
    followThrough.BelongTo(attacker.figure);
    const SceneObject &neck = *attacker.figure.FindDeep("Neck"), &hand = *attacker.figure.FindDeep("HandL");
    constexpr float frame = 1.0f / 60.0f;
    Thrower seen;
    for (float now = 0.0f; now < seconds; now += frame) {
        attacker.Show(now);
        victim.Show(now);
        Touch(attacker, victim);
        const Vec3 before = neck.Position();
        if (follows) {
            followThrough.Bend(attacker.Played(), victim.Played(), frame);
            followThrough.Remember(attacker.Played(), victim.Played());
        }
        seen = {.gap = glm::distance(hand.Position(), victim.figure.FindDeep("Chest")->Position()),
                .moved = glm::distance(neck.Position(), before)};
    }
    return seen;
}

}

TEST(FollowThrough, HandsStayAtTheBodyUntilItIsNearTheMatAndTheThrowerRisesAgain)
{
    // seconds into the clip at which the body is held, falls, and lies on the mat
    constexpr float held = 3.5f, falling = 4.1f, over = 5.2f;
    for (const auto& [one, other] : {std::pair{"Titan", "Comet"}, {"Comet", "Titan"}}) {
        const float gap = See(one, other, held, true).gap;
        EXPECT_GT(See(one, other, falling, false).gap, gap + 0.15f) << one << " needs no help";
        EXPECT_NEAR(See(one, other, falling, true).gap, gap, 0.05f) << one;
        EXPECT_LT(See(one, other, over, true).moved, 0.02f) << one;
    }
}
