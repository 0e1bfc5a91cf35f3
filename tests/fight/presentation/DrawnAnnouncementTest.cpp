/*
 * Runs a real fight to the bell for each of three builds, lets fighter 1 start MOVE_1 and measures
 * how near the arms come to the line of sight in the pictures that show this fighter's face. A
 * handler on the draw signal gathers the number of pictures and the smallest distance, which are
 * checked once the view has left the face.
 */
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/presentation/SkinSpots.h"
#include "support/RealFight.h"

#include <algorithm>
#include <gtest/gtest.h>

TEST(DrawnAnnouncement, KeepsHandsAndForearmsOffTheFaceThatThePictureShows)
{
    for (const char* name : {"Anvil", "Walrus", "Velvet"}) {
        RealFight fight(name, "Granite");
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        const SceneObject& figure = *fight.Fighter(1).character;
        int pictures = 0;
        float nearest = 1.0f; // metres from an arm to the line between the camera and the mouth
        const Connection draw = Loop::Draw().Connect([&] {
            if (!ViewKeeper::ShowsFaceOf(1)) return;
            ++pictures;
            const Vec3 mouth = SkinSpots::PlaceOn(figure, "Head.front"), eye = Camera::Main()->Object().Position();
            // With a radius of zero the capsule is a bare line, so the negated depth of a joint is
            // its distance from that line.
            const Capsule sight{mouth, eye, 0.0f, false};
            for (const char* joint : {"ForearmL", "ForearmR", "HandL", "HandR", "FingersL", "FingersR"})
                nearest = std::min(nearest, -sight.DepthOf(figure.FindDeep(joint)->Position()));
        });
        fight.Press(1, eButton::MOVE_1);
        // The view does not show the face yet when the button is pressed, so without the count the
        // run could end at once.
        fight.RunUntil([&] { return pictures > 0 && !ViewKeeper::ShowsFace(); }, 10.0f);
        EXPECT_GT(pictures, 30) << name;
        EXPECT_GT(nearest, 0.1f) << name;
    }
}
