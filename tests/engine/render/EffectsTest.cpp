/*
 * Checks effects that change over time: particles, contact shadows, trails, ropes, sheets and the
 * screen fade. Tests set an effect up, run frames of 1/60 s and then look at its state or at the
 * vertices it adds to a SceneView. The view collects quads in lists by picture and blend mode, so
 * the helpers empty such a list before each measurement.
 */
#include "engine/render/Camera.h"
#include "engine/render/ScreenFade.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/Trail.h"
#include "engine/render/lights/ContactShadow.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/Rope.h"
#include "engine/render/models/TautSheet.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <gmock/gmock.h>

// Rounds to whole frames. Without the added 0.5, a product just below a whole number would lose a
// frame.
static void RunSeconds(float seconds)
{
    for (int frame = 0; frame < static_cast<int>(seconds * 60.0f + 0.5f); ++frame) Loop::Frame(1.0f / 60.0f);
}

TEST(ParticleSystem, ThrowsOutWhatItsRateAndBurstsSayAndThenDiesDown)
{
    SceneObject& object = SceneObject::Create("sparks");
    // Kept inactive while it is set up, because the system starts by itself once its object
    // becomes active.
    object.SetActive(false);
    ParticleSystem& sparks = object.Add<ParticleSystem>();
    sparks.duration = 1.0f;
    sparks.perSecond = 30.0f;
    sparks.bursts = {{0.0f, 10}, {0.5f, 20}};
    sparks.life = {5.0f, 5.0f};
    object.SetActive(true);
    RunSeconds(0.25f);
    // 0.25 s at 30 per second is 7.5, plus the first burst of 10. The second burst isn't due until
    // 0.5 s.
    EXPECT_NEAR(sparks.Count(), 10 + 7, 1);
    RunSeconds(1.0f);
    // After the full second both bursts and 30 more are out. With a life of 5 s none has died yet,
    // so the system is alive though it no longer plays.
    EXPECT_NEAR(sparks.Count(), 10 + 20 + 30, 1);
    EXPECT_FALSE(sparks.IsPlaying());
    EXPECT_TRUE(sparks.IsAlive());
    RunSeconds(5.0f);
    EXPECT_FALSE(sparks.IsAlive());

    sparks.isLooping = true;
    sparks.mostParticles = 40;
    sparks.Play();
    // One round alone throws out 60, so the limit of 40 is reached.
    RunSeconds(2.5f);
    EXPECT_EQ(sparks.Count(), 40);
    sparks.SetPaused(true);
    // Twice a particle's life: if pausing didn't stop their ageing, all would be gone.
    RunSeconds(10.0f);
    EXPECT_EQ(sparks.Count(), 40);
    sparks.SetPaused(false);
    sparks.Stop();
    RunSeconds(0.1f);
    // Stop ends the supply but lets living particles finish. Clear removes them at once.
    EXPECT_EQ(sparks.Count(), 40);
    sparks.Clear();
    EXPECT_FALSE(sparks.IsAlive());
}

TEST(ParticleSystem, ShinesOnTheGroundWhereItWouldBeBelow)
{
    SceneObject& camera = SceneObject::Create("camera");
    camera.SetPosition({0.0f, 1.5f, -5.0f});
    SceneView view;
    view.Begin(camera.Add<Camera>());
    ParticleSystem& flash = SceneObject::Create("flash").Add<ParticleSystem>();
    flash.bursts = {{0.0f, 1}};
    flash.startSpeed = {0.0f, 0.0f};
    flash.gravity = 0.0f;
    // A quad of size 2 around height 0 would reach below the ground.
    flash.size = {2.0f, 2.0f};
    flash.Play();
    RunSeconds(0.1f);
    const auto corners = [&](bool liesOnGround) {
        flash.liesOnGround = liesOnGround;
        // A reference to the view's own list, which is returned as a copy so that the second call
        // can't change the first result.
        std::vector<CanvasVertex>& quads = view.Quads(GlowPicture(), CanvasBlend::Additive);
        quads.clear();
        flash.AddTo(view);
        return quads;
    };
    const std::vector<CanvasVertex> cut = corners(false), whole = corners(true);
    ASSERT_EQ(whole.size(), 4u);
    for (size_t i = 0; i < whole.size(); ++i) {
        EXPECT_GT(whole[i].position.y, -0.001f);
        // Corners may move only along the line from the eye, so their direction from it stays the
        // same while they rise to the ground.
        const Vec3 before = glm::normalize(cut[i].position - view.eye), now = whole[i].position - view.eye;
        EXPECT_NEAR(glm::dot(glm::normalize(now), before), 1.0f, 0.0001f) << "seen at the same place";
    }
}

TEST(ContactShadow, FadesAsAFootLeavesTheFloor)
{
    SceneObject& foot = SceneObject::Create("foot");
    ContactShadow& shadow = foot.Add<ContactShadow>();
    shadow.parts = {{foot, 0.2f}};
    SceneView view;
    view.Begin(SceneObject::Create("camera").Add<Camera>());
    auto darknessAt = [&](float height) {
        foot.SetPosition({1.0f, height, 2.0f});
        std::vector<CanvasVertex>& quads = view.Quads(GlowPicture(), CanvasBlend::Normal);
        quads.clear();
        shadow.AddTo(view);
        // The top byte of the colour is its opacity. A shadow that adds no quad counts as 0.
        return quads.empty() ? 0u : quads.front().rgba >> 24;
    };
    EXPECT_GT(darknessAt(0.0f), darknessAt(0.1f));
    EXPECT_GT(darknessAt(0.1f), 0u);
    EXPECT_EQ(darknessAt(0.5f), 0u);
}

TEST(Trail, FollowsItsObjectAndFades)
{
    SceneObject& fist = SceneObject::Create("fist");
    Trail& trail = fist.Add<Trail>();
    trail.lifeSeconds = 0.2f;
    for (int i = 0; i < 60; ++i) {
        fist.SetPosition(Vec3(static_cast<float>(i) * 0.1f, 0.0f, 0.0f));
        Loop::Frame(1.0f / 60.0f);
    }
    ASSERT_GE(trail.points.size(), 2u);
    EXPECT_EQ(trail.points.front(), fist.Position());
    // The fist moves 0.1 per frame, or 6 per second, so a life of 0.2 s leaves a trail of 1.2.
    EXPECT_NEAR(glm::distance(trail.points.front(), trail.points.back()), 1.2f, 0.2f);
    trail.isDrawing = false;
    RunSeconds(0.5f);
    EXPECT_TRUE(trail.points.empty());
}

TEST(Rope, GivesWayWhereItIsHeldAndComesToRestAgain)
{
    Rope& rope = SceneObject::Create("rope").Add<Rope>();
    rope.start = Vec3(-3.0f, 1.0f, 0.0f);
    rope.end = Vec3(3.0f, 1.0f, 0.0f);
    Camera& camera = SceneObject::Create("eye").Add<Camera>();
    // The rope rests at z = 0, so its largest z less its radius is the deflection. AddTo comes
    // before the vertices are read.
    auto farthest = [&] { // how far the rope's farthest part is from its position at rest
        SceneView view;
        view.Begin(camera);
        rope.AddTo(view);
        float most = 0.0f;
        for (const MeshVertex& vertex : rope.mesh->Vertices()) most = std::max(most, vertex.position.z);
        return most - rope.radius;
    };
    EXPECT_NEAR(farthest(), 0.0f, 1e-3f);
    for (int i = 0; i < 30; ++i) {
        // Repeated before every frame for as long as the rope is held.
        rope.Hold(Vec3(0.5f, 1.0f, 0.4f));
        Loop::Frame(1.0f / 60.0f);
    }
    EXPECT_NEAR(farthest(), 0.4f, 0.06f);
    RunSeconds(0.3f);
    // Shortly after release it must still be out of place, since it swings back and doesn't jump.
    EXPECT_GT(farthest(), 0.02f);
    RunSeconds(4.0f);
    EXPECT_NEAR(farthest(), 0.0f, 1e-3f);
}

TEST(TautSheet, GivesWayUnderAFallAndComesToRestAgain)
{
    MeshRenderer& flat = SceneObject::Create("flat").Add<MeshRenderer>();
    auto corner = [](float x, float z) { return MeshVertex{.position = {x, 0.0f, z}, .uv = {x, z}}; };
    flat.mesh = Mesh::Create({corner(-3, -3), corner(3, -3), corner(-3, 3), corner(3, 3)}, {0, 1, 2, 1, 3, 2});
    SceneObject& object = SceneObject::Create("mat");
    object.SetPosition({10.0f, 0.5f, 0.0f});
    TautSheet& mat = object.Add<TautSheet>();
    mat.Replace(flat);
    RunSeconds(0.1f);
    auto heightAt = [&](float x, float z) {
        const auto far = [&](const MeshVertex& it) {
            return glm::distance(Vec2(it.position.x, it.position.z), Vec2(x, z));
        };
        // Takes the vertex nearest to the point, in the sheet's own coordinates.
        return std::ranges::min_element(mat.mesh->Vertices(), {}, far)->position.y;
    };
    // The strike is given in world space. With the mat at (10, 0.5, 0) it lands at (1, 1) on the
    // sheet, away from the corner, which must stay put.
    TautSheet::StrikeAt({11.0f, 0.5f, 1.0f}, 0.1f);
    RunSeconds(0.05f);
    EXPECT_LT(heightAt(1.0f, 1.0f), -0.04f);
    EXPECT_NEAR(heightAt(-3.0f, -3.0f), 0.0f, 1e-3f);
    RunSeconds(2.0f);
    EXPECT_EQ(heightAt(1.0f, 1.0f), 0.0f);
}

TEST(ScreenFade, RunsInRealTimeAndTurnsBackFromWhereItIs)
{
    // Time stands still for the game, and the fade must run regardless.
    Time::SetScale(0.0f);
    ScreenFade::ToColor(Color{1.0f, 1.0f, 1.0f, 1.0f}, 1.0f);
    RunSeconds(0.5f);
    EXPECT_NEAR(ScreenFade::Now().a, 0.5f, 0.02f);
    EXPECT_EQ(ScreenFade::Now().r, 1.0f); // the screen becomes white from the start, without a grey transition
    // Starts from the 0.5 reached so far and takes 0.5 s from there, so half of that time leaves
    // 0.25.
    ScreenFade::Back(0.5f);
    RunSeconds(0.25f);
    EXPECT_NEAR(ScreenFade::Now().a, 0.25f, 0.02f);
    RunSeconds(0.3f);
    EXPECT_FALSE(ScreenFade::IsRunning());
    EXPECT_EQ(ScreenFade::Now().a, 0.0f);
    // A fade of 0 seconds applies at once, without a frame in between.
    ScreenFade::ToColor(Color{0.0f, 0.0f, 0.0f, 1.0f}, 0.0f);
    EXPECT_EQ(ScreenFade::Now().a, 1.0f);
}
