// A fighter who is doubled up doesn't stand up to be thrown, but is pulled up by the attacker.
#include "fight/presentation/DrawnStoop.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>

TEST(DrawnStoop, DoubledUpFightersStraightenUnderTheHandsThatSeizeThem)
{
    constexpr float frame = 1.0f / 60.0f, doubledUp = 0.5f; // seconds; the latter after the beginning of a kick
    PosedActor attacker("KickInit1Action", "Titan", doubledUp, false),
        victim("KickInit1Reaction", "Falcon", doubledUp, true);
    const BodyJoints body(victim.figure);
    DrawnStoop stoop;
    stoop.BelongTo(victim.figure);
    stoop.Bend(victim.Played(), attacker.Played(), frame);
    const auto steepness = [&] { return body.chest->Up().y; };
    const float bent = steepness();
    ASSERT_LT(bent, 0.8f);

    attacker.clip = Resources::Load<Clip>("animations/BodySlamAction");
    victim.clip = Resources::Load<Clip>("animations/BodySlamReaction");
    const auto& grips = attacker.clip->touches->grips;
    const float seized = std::ranges::min_element(grips, {}, &ClipTouches::Grip::begin)->begin;
    float before = bent, fastest = 0.0f, inClip = 0.0f;
    for (float now = 0.0f; now < seized + 0.5f; now += frame) {
        attacker.Show(now);
        victim.Show(now);
        const std::array feet{body.legs[0].end->Position(), body.legs[1].end->Position()};
        inClip = steepness();
        stoop.Bend(victim.Played(), attacker.Played(), frame);
        if (now < seized) {
            EXPECT_NEAR(steepness(), bent, 0.2f) << now;
            for (size_t i = 0; i < feet.size(); ++i)
                EXPECT_LT(glm::distance(body.legs[i].end->Position(), feet[i]), 0.03f) << now;
        }
        fastest = std::max(fastest, steepness() - before);
        before = steepness();
    }
    EXPECT_NEAR(before, inClip, 0.1f);
    EXPECT_LT(fastest, (1.0f - bent) / 5.0f); // so the fighter doesn't jump up within a few frames
}
