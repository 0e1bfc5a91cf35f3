/*
 * Poses three bodies and checks that a skin patch gives the distance from the skin with its sign:
 * negative inside the body, positive outside.
 */
#include "fight/presentation/SkinSurface.h"

#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSpots.h"

#include <gtest/gtest.h>

TEST(SkinSurface, TellsHowFarAPlaceIsFromTheSkinOnBothSidesOfIt)
{
    for (const char* name : {"Comet", "Titan", "Walrus"}) {
        const PosedActor actor("IdleHeavy", name, 0.5f, false);
        SkinSurface skin;
        skin.BelongTo(actor.figure);
        for (const char* spot : {"Chest.back", "Spine.front", "Hips.back", "ThighL.front@0.5"}) {
            const Vec3 place = SkinSpots::PlaceOn(actor.figure, spot);
            const SkinPatch around = skin.Around(place);
            ASSERT_FALSE(around.IsEmpty()) << name << ", " << spot;
            // The part before the dot names the joint, so "Chest.back" gives "Chest". The line
            // from that joint to the spot tells roughly which way leads out of the body.
            const std::string joint = std::string(spot).substr(0, std::string(spot).find('.'));
            const Vec3 away = glm::normalize(place - actor.figure.FindDeep(joint)->Position());
            const Vec3 out = around.To(place, -away).out;
            for (const float metres : {-0.03f, 0.0f, 0.05f})
                EXPECT_NEAR(around.To(place + out * metres, -out).metres, metres, 0.015f) << name << ", " << spot;
        }
    }
}
