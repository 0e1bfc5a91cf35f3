#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/FightTypes.h"

#include <gtest/gtest.h>

TEST(CageWalls, DoNotStandBetweenCameraAndRing)
{
    RegisterFightTypes();
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.Add<Camera>();
    for (const char* name :
         {"Ring/Vexhold", "Modifiers/Cage_Star", "Modifiers/Cage_StarPanels", "Modifiers/Cage_Top"}) {
        SceneObject& cage = Resources::Load<ObjectTemplate>(std::string("18_ModifierAssets/") + name)->Instantiate();
        const auto seenWalls = [&](Vec3 from) {
            eye.SetPosition(from);
            Loop::Frame(0.0f);
            std::string seen;
            for (const std::string wall : {"LeftWall", "BackWall", "RightWall"})
                if (cage.FindDeep(wall)->GetInChildren<MeshRenderer>(true)->IsEnabled()) seen += wall[0];
            return seen;
        };
        EXPECT_EQ(seenWalls({0.0f, 1.5f, -4.0f}), "LBR") << name;
        EXPECT_EQ(seenWalls({-5.0f, 1.5f, -2.0f}), "BR") << name;
        EXPECT_EQ(seenWalls({5.0f, 1.5f, 5.0f}), "L") << name;
        cage.DestroyNow();
    }
    eye.DestroyNow();
}
