/*
 * Feeds the places of a camera, picture by picture, to the code that tells when the view has
 * changed, and checks that each change is told once. The rig is moved, and the camera below it
 * goes along.
 */
#include "fight/camera/FightCuts.h"

#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraShot.h"

#include <gtest/gtest.h>

#include <utility>

TEST(FightCuts, TellsOfOneCutThoughTheCameraNeedsSeveralPicturesForIt)
{
    SceneObject& rig = SceneObject::Create("Rig");
    SceneObject& camera = SceneObject::Create("Camera", &rig);
    const CameraShot last{.parent = rig};
    FightCuts cuts;
    constexpr Vec3 from(0.0f, 2.7f, -2.8f), to(-2.8f, 0.5f, -1.1f);
    int count = 0;
    Vec3 after(0.0f); // where the camera is when the view has changed
    for (const float way : {0.0f, 0.0f, 0.0f, 0.3f, 0.6f, 0.9f, 1.0f, 1.0f, 1.0f}) { // as in slow motion
        rig.SetPosition(glm::mix(from, to, way));
        const FightCuts::Since since = cuts.RecordView(camera, last, 1.0f / 60.0f);
        // Cuts at the start are left out, since the first view is itself told as a cut once it has
        // stayed for a picture.
        if (since != FightCuts::Since::CUT || way == 0.0f) continue;
        ++count;
        after = cuts.Place();
    }
    EXPECT_EQ(count, 1);
    // The cut is told on arrival, not at a place on the way such as 0.6.
    EXPECT_LT(glm::distance(after, to), 0.01f);
    rig.DestroyNow();
}

TEST(FightCuts, TellsOfNoSecondCutIfTheCameraIsPutAsideJustAfterOne)
{
    SceneObject& rig = SceneObject::Create("Rig");
    SceneObject& camera = SceneObject::Create("Camera", &rig);
    const CameraShot last{.parent = rig};
    FightCuts cuts;
    using enum FightCuts::Since;
    // The step of 0.2 metres right after the cut is no new view.
    for (const auto& [place, told] : {std::pair{0.0f, ON_WAY}, {0.0f, CUT}, {0.2f, NOTHING}, {0.2f, NOTHING}}) {
        rig.SetPosition({place, 0.0f, -3.0f});
        EXPECT_EQ(cuts.RecordView(camera, last, 1.0f / 60.0f), told) << place;
    }
    rig.DestroyNow();
}
