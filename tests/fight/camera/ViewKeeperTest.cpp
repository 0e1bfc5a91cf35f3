#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXManager.h"
#include "support/RealFight.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <vector>

TEST(ViewKeeper, ShakesThePictureWhereABodyLandsAndMoreIfItIsHeavy)
{
    const auto shake = [](const std::string& wrestler, eVFXName effect) {
        RealFight fight(wrestler);
        EXPECT_TRUE(fight.RunToBell());
        fight.RunFrames(120); // enough for the camera to come to rest
        VFXManager::PlayVFX(effect, *fight.Fighter(1).character, 1, Vec3(0.0f), false, 0.0f);
        std::vector<float> heights;
        const Connection draw = Loop::Draw().Connect([&] { heights.push_back(Camera::Main()->Object().Position().y); });
        fight.RunFrames(10);
        const auto [least, most] = std::ranges::minmax(heights);
        return most - least;
    };
    const float heavy = shake("Titan", eVFXName::FX_Ground_Impact_Heavy);
    EXPECT_GT(heavy, 0.05f);
    EXPECT_GT(heavy, 1.3f * shake("Titan", eVFXName::FX_Ground_Impact_Normal));
    EXPECT_GT(heavy, 1.3f * shake("Falcon", eVFXName::FX_Ground_Impact_Heavy));
    EXPECT_LT(shake("Titan", eVFXName::Heavy), 0.005f) << "a blow is no landing";
}
