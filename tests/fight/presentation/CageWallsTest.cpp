/*
 * Places a camera around a cage, runs a frame of the loop and notes which walls are drawn. One
 * test expects walls between the camera and the ring to be switched off. The other expects walls
 * in front of a lit big screen to turn faint but stay. Both write the visible walls as a string of
 * initials, in the order left, back, right.
 */
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/FightTypes.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"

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
            // The frame lasts no time, so the walls have to be switched by the camera's place
            // alone, without any fading.
            Loop::Frame(0.0f);
            std::string seen;
            for (const std::string wall : {"LeftWall", "BackWall", "RightWall"})
                if (cage.FindDeep(wall)->GetInChildren<MeshRenderer>(true)->IsEnabled()) seen += wall[0];
            return seen;
        };
        EXPECT_EQ(seenWalls({0.0f, 1.5f, -4.0f}), "LBR") << name;
        EXPECT_EQ(seenWalls({-5.0f, 1.5f, -2.0f}), "BR") << name;
        // From behind and to the right, two walls are in the way at once, and only the left one
        // remains.
        EXPECT_EQ(seenWalls({5.0f, 1.5f, 5.0f}), "L") << name;
        cage.DestroyNow();
    }
    eye.DestroyNow();
}

TEST(CageWalls, AreFaintBeforeTheBigScreensWords)
{
    RegisterFightTypes();
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.Add<Camera>();
    SceneObject& hall = SceneObject::Create("Hall");
    hall.SetActive(false); // the hall stays hidden: it only exists because the fight finds the big screen through it
    // The level manager is reached through a global pointer, so it has to be set, together with
    // its arena manager and screen, before the first frame runs.
    KRN::MyLevelManager = hall.Add<LevelManager>();
    KRN::MyLevelManager->m_arenaManager = hall.Add<ArenaManager>();
    BigScreen& screen = SceneObject::Create("BigScreen").Add<BigScreen>();
    KRN::MyLevelManager->m_arenaManager->m_mainScreen = screen;
    screen.Object().SetPosition({0.0f, 3.1f, 17.2f});
    SceneObject& cage = Resources::Load<ObjectTemplate>("18_ModifierAssets/Modifiers/Cage_Star")->Instantiate();
    const auto seenWalls = [&](Vec3 from) {
        eye.SetPosition(from);
        // Half a second gives the walls time to finish fading before their tint is read.
        Loop::Frame(0.5f);
        std::string seen;
        for (const std::string wall : {"LeftWall", "BackWall", "RightWall"}) {
            const MeshRenderer& fence = *cage.FindDeep(wall)->GetInChildren<MeshRenderer>(true);
            EXPECT_GT(fence.tint.a, 0.1f) << "a wall that disappears leaves no cage";
            // Only a wall at full opacity counts as seen here. A faint one is still enabled, so
            // the switch alone wouldn't tell them apart.
            if (fence.IsEnabled() && fence.tint.a == 1.0f) seen += wall[0];
        }
        return seen;
    };
    const Vec3 ahead{0.0f, 1.5f, -4.0f}, fromTheSide{-3.1f, 1.5f, 0.0f};
    EXPECT_EQ(seenWalls(ahead), "LBR");
    screen.Show("You win!", {}, {});
    // The screen stands far behind the ring, at z = 17.2, so from straight ahead its words are
    // read through the back wall.
    EXPECT_EQ(seenWalls(ahead), "LR");
    EXPECT_EQ(seenWalls(fromTheSide), "R") << "the screen's end is seen through a wall at the side";
    // Without words there is nothing to read, so the back wall must regain its full opacity.
    screen.Clear();
    EXPECT_EQ(seenWalls(ahead), "LBR");
    for (SceneObject* object : {&cage, &screen.Object(), &hall, &eye}) object->DestroyNow();
}
