/*
 * Decides for each picture which walls of the cage are drawn, and how opaque they are. Activation
 * hands a callback to the picture's SURROUNDINGS stage, and this passes the main camera's position
 * to OpenTowards. There, each wall's place relative to the eye decides whether it is drawn, and
 * the lines of sight to the big screen decide whether it fades. The opacities are kept between
 * pictures, so that a fade can go on.
 */
#include "fight/presentation/CageWalls.h"

#include "engine/anim/Reach.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"

#include <algorithm>

namespace {

constexpr std::array walls{"BackWall", "LeftWall", "RightWall"};

// Null if the level, the arena or its screen is missing, or if no words are shown; then all walls
// return to full opacity.
const BigScreen* ScreenWithWords()
{
    const ArenaManager* arena = KRN::MyLevelManager ? KRN::MyLevelManager->m_arenaManager.Get() : nullptr;
    const BigScreen* screen = arena ? arena->m_mainScreen.Get() : nullptr;
    return screen && screen->ShowsWords() ? screen : nullptr;
}

/// Whether any part of the arena's big screen is seen through this wall of the cage, which is as wide as the ring.
bool IsBefore(const BigScreen& screen, const SceneObject& wall, Vec3 outwards, Vec3 eye)
{
    const float halfWidth = glm::length(wall.LocalPosition()), inside = glm::dot(wall.Position() - eye, outwards);
    // Tests the left edge, the middle and the right edge of the screen; one of them behind the
    // wall is enough.
    return std::ranges::any_of(std::array{-0.5f, 0.0f, 0.5f}, [&](float part) {
        const Vec3 way = screen.Object().ToWorld({part * screen.size.x, 0.0f, 0.0f}) - eye;
        const float ahead = glm::dot(way, outwards);
        // Leaves out a wall that the eye has already passed, and a point of the screen that isn't
        // beyond the wall.
        if (inside <= 0.0f || ahead <= inside) return false;
        // Where the line of sight crosses the wall's plane: with the wall 4 m ahead and the screen
        // 10 m, it is 0.4 of the way. Height is ignored in the comparison below.
        const Vec3 aside = eye + way * (inside / ahead) - wall.Position();
        return glm::length(Vec2(aside.x, aside.z)) < halfWidth;
    });
}

}

void CageWalls::Describe(Fields& f) { SKIPPED(f, m_opacity, m_picture); }

void CageWalls::OnActivated()
{
    m_picture = ForPicture(PictureStage::SURROUNDINGS, [this] {
        if (const Camera* camera = Camera::Main()) OpenTowards(camera->Object().Position());
    });
}

void CageWalls::OpenTowards(Vec3 eye)
{
    constexpr float nearest = 0.4f; // metres from the camera; a wall that is nearer isn't drawn
    constexpr float fadeSeconds = 0.2f, faint = 0.3f;
    const BigScreen* screen = ScreenWithWords();
    for (size_t i = 0; i < walls.size(); ++i) {
        const SceneObject* wall = Object().FindDeep(walls[i]);
        MeshRenderer* fence = wall ? wall->GetInChildren<MeshRenderer>(true) : nullptr;
        if (!fence) continue;
        const Vec3 outwards = wall->Rotation() * glm::normalize(wall->LocalPosition());
        const bool isOpen = screen && IsBefore(*screen, *wall, outwards, eye);
        // The step depends on the frame's time, so that the fade doesn't depend on the frame rate:
        // 0.02 seconds give a step of 0.1.
        m_opacity[i] = Towards(m_opacity[i], isOpen ? faint : 1.0f, Time::Delta() / fadeSeconds);
        fence->SetOpacity(m_opacity[i]);
        // The distance is signed: it is negative for a wall with the camera on its outer side,
        // which therefore disappears, too.
        fence->SetEnabled(glm::dot(wall->Position() - eye, outwards) > nearest);
    }
}
