/*
 * Tests components that animate materials, turn objects or remove them as time goes by. Each test
 * builds a small scene, lets frames or seconds pass or calls the animation's step itself, and then
 * reads the material, the direction or whether the objects still exist. In a material's
 * textureArea x is the width of the visible part, and z and w are its offset, on which the tests
 * of sprites and UVs rely.
 */
#include "core/components/CoreComponents.h"
#include "core/scenery/CameraFacing.h"
#include "core/scenery/ParticleDestroyOnPlay.h"
#include "core/scenery/SpriteAnimation.h"
#include "core/scenery/UVAnimation.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

// Each picture gets a new material, so two pictures share one only if a component under test makes
// them. With a parent it becomes part of that object's branch, where a crowd finds it.
static MeshRenderer& MakePicture(SceneObject* parent = nullptr)
{
    auto& renderer = SceneObject::Create("Picture", parent).Add<MeshRenderer>();
    renderer.materials = {std::make_shared<Material>()};
    return renderer;
}

TEST(SpriteAnimation, ShowsCellAfterCell)
{
    RegisterCoreComponents();
    struct Sheet
    {
        int rows, columns;
        std::vector<Vec2> corners;
    };
    // The first corner is the one right after the start, so the animation begins at the second
    // cell. Column and row advance together: 4 by 4 goes from (0.25, 0.25) to (0.5, 0.5) and
    // returns to 0 after 0.75. With a single row or column that part stays 0.
    const Sheet sheets[] = {{4, 4, {{0.25f, 0.25f}, {0.5f, 0.5f}, {0.75f, 0.75f}, {0.0f, 0.0f}, {0.25f, 0.25f}}},
                            {1, 4, {{0.25f, 0.0f}, {0.5f, 0.0f}, {0.75f, 0.0f}, {0.0f, 0.0f}}},
                            {3, 1, {{0.0f, 1.0f / 3}, {0.0f, 2.0f / 3}, {0.0f, 0.0f}, {0.0f, 1.0f / 3}}}};
    for (const Sheet& sheet : sheets) {
        MeshRenderer& picture = MakePicture();
        // Kept before the animation starts, because the picture switches to a material of its own
        // and this one must stay unchanged.
        const std::shared_ptr<Material> shared = picture.materials.front();
        auto& animation = picture.Object().Add<SpriteAnimation>();
        animation._NumRows = sheet.rows;
        animation._NumColumns = sheet.columns;
        // Called by hand instead of running frames, so that the cell moves on only through the
        // calls in the loop.
        animation.OnStarted();
        for (Vec2 corner : sheet.corners) {
            const Vec4 area = picture.OwnMaterial()->textureArea;
            EXPECT_LT(glm::distance(Vec2(area.z, area.w), corner), 0.001f) << sheet.rows << "x" << sheet.columns;
            animation.UpdateSpriteOffset();
        }
        EXPECT_EQ(shared->textureArea, Material().textureArea) << "others use it as well";
    }
}

TEST(SpriteAnimation, ACrowdSharesOneMaterial)
{
    SceneObject& stand = SceneObject::Create("Stand");
    MeshRenderer &left = MakePicture(&stand), &right = MakePicture(&stand);
    auto& crowd = stand.Add<CrowdSpriteAnimation>();
    crowd.m_SourceMaterial = std::make_shared<Material>();
    crowd._NumColumns = 2;
    UiPlayer::RunFrames(2);
    // One copy of the source serves all pictures, so a step has to be made only once, and the
    // source itself stays as it was. Two columns make each cell 1 / 2 = 0.5 wide.
    EXPECT_EQ(left.materials, right.materials);
    EXPECT_EQ(left.materials.front()->textureArea.x, 0.5f);
    EXPECT_NE(left.materials.front(), crowd.m_SourceMaterial);
}

TEST(UVAnimation, WandersWithoutEnd)
{
    MeshRenderer& picture = MakePicture();
    picture.Object().Add<UVAnimation>();
    // Both start on the wrong side of the expected range, so the first frame replaces them.
    float lowest = 9.0f, highest = 0.0f;
    for (int i = 0; i < 60; ++i) {
        UiPlayer::RunFrames();
        lowest = std::min(lowest, picture.OwnMaterial()->textureArea.z);
        highest = std::max(highest, picture.OwnMaterial()->textureArea.z);
    }
    // The offset runs from 1 up to but not including 2 and starts over. On a repeating texture a
    // jump by a whole number can't be seen. Going beyond 1.8 shows that it crosses most of the
    // range.
    EXPECT_GE(lowest, 1.0f);
    EXPECT_LT(highest, 2.0f);
    EXPECT_GT(highest, 1.8f);
}

TEST(CameraFacing, TurnsThingsToTheCameraOrAwayFromIt)
{
    SceneObject &eye = SceneObject::Create("Eye"), &sign = SceneObject::Create("Sign");
    eye.SetRotation(FromEuler({0.0f, 60.0f, 0.0f}));
    auto& facing = sign.Add<CameraFacing>();
    facing.referenceCamera = eye.Add<Camera>();
    facing._Transforms = {sign};
    UiPlayer::RunFrames(2);
    // Neither object was given a place, so the direction can't come from the line between them:
    // the sign looks against the camera's own direction, and with reverseFace along it.
    EXPECT_LT(glm::distance(sign.Forward(), -eye.Forward()), 0.001f);
    facing.reverseFace = true;
    UiPlayer::RunFrames(2);
    EXPECT_LT(glm::distance(sign.Forward(), eye.Forward()), 0.001f);
}

TEST(ParticleDestroyOnPlay, GoesOnceItHasPlayed)
{
    // A Ref turns false once its object is destroyed, which a plain reference couldn't tell.
    Ref<SceneObject> sparks = SceneObject::Create("Sparks"), owner = SceneObject::Create("Owner");
    auto& particles = sparks->Add<ParticleSystem>();
    particles.Stop();
    particles.duration = 0.5f;
    owner->Add<ParticleDestroyOnPlay>()._Particles = particles;
    UiPlayer::RunSeconds(1.0f);
    // A whole second, twice the duration, has passed without playing, so time alone must not
    // remove anything.
    ASSERT_TRUE(sparks && owner) << "it waits for them";
    particles.Play();
    UiPlayer::RunSeconds(0.4f);
    EXPECT_TRUE(sparks);
    // 0.4 seconds lie within the duration of 0.5, and 0.4 + 0.3 = 0.7 lies beyond it. Then the
    // particles go together with the object that watched them.
    UiPlayer::RunSeconds(0.3f);
    EXPECT_FALSE(sparks || owner);
}
