#include "fight/presentation/RingCorners.h"

#include "engine/render/Camera.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

TEST(RingCorners, DoNotHideAFighter)
{
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    SceneObject& ring = SceneObject::Create("Ring");
    std::array<MeshRenderer*, 3> pads{};
    for (size_t i = 0; i < pads.size(); ++i) {
        pads[i] = &SceneObject::Create("Turnbuckles" + std::to_string(i), &ring).Add<MeshRenderer>();
        pads[i]->mesh = Mesh::Create({{.position = {0.0f, 0.0f, 0.0f}}}, {0, 0, 0});
    }
    ring.Add<RingCorners>();
    const Vec3 eye = Camera::Main()->Object().Position(),
               fighter = fight.Fighter(1).character->FindDeep("Hips")->Position();
    pads[0]->Object().SetPosition(glm::mix(eye, fighter, 0.6f));
    pads[1]->Object().SetPosition(fighter + (fighter - eye) * 0.3f);
    pads[2]->Object().SetPosition(eye + Camera::Main()->Object().Right() * 2.0f);
    fight.RunFrames(20);
    EXPECT_FALSE(pads[0]->IsEnabled()) << "stands between the camera and the fighter";
    EXPECT_FALSE(pads[2]->IsEnabled()) << "would pass before the fighters when the camera turns";
    EXPECT_TRUE(pads[1]->IsEnabled()) << "stands behind the fighter";
    EXPECT_EQ(pads[1]->tint.a, 1.0f);
}
