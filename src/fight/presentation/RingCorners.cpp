#include "fight/presentation/RingCorners.h"

#include "engine/anim/Reach.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

#include <algorithm>
#include <vector>

namespace {

/// Where the fighters' heads, hands, hips and feet are, as seen from above.
std::vector<Vec2> FightersFromAbove()
{
    std::vector<Vec2> places;
    for (const int player : {1, 2}) {
        const ControlsScript* fighter = KRN::GetControlsScript(player);
        if (!fighter || !fighter->character) continue;
        for (const char* joint : {"Head", "HandL", "HandR", "Hips", "FootL", "FootR"})
            if (const SceneObject* part = fighter->character->FindDeep(joint))
                places.emplace_back(part->Position().x, part->Position().z);
    }
    return places;
}

/// Whether the corner is between the eye and this place, or nearly so.
bool IsBetween(Vec2 corner, Vec2 eye, Vec2 place)
{
    constexpr float width = 0.35f; // metres from the middle of a corner to where it no longer hides anything
    const Vec2 way = place - eye;
    const float share = glm::dot(corner - eye, way) / std::max(glm::dot(way, way), 0.01f);
    return share > 0.0f && share < 1.0f && glm::distance(eye + way * share, corner) < width;
}

}

void RingCorners::OnCreated()
{
    for (size_t i = 0; i < m_corners.size(); ++i)
        for (size_t part = 0; part < m_corners[i].parts.size(); ++part)
            if (const SceneObject* found = Object().Find((part == 0 ? "Post" : "Turnbuckles") + std::to_string(i)))
                m_corners[i].parts[part] = found->Get<MeshRenderer>();
}

void RingCorners::Describe(Fields& f) { SKIPPED(f, m_corners, m_picture); }

void RingCorners::OnActivated()
{
    m_picture = ForPicture(PictureStage::SURROUNDINGS, [this] {
        if (const Camera* camera = Camera::Main()) OpenTowards(camera->Object().Position());
    });
}

void RingCorners::OpenTowards(Vec3 eye)
{
    // metres from the camera: a corner that is nearer isn't drawn, and one that isn't much farther away fades, since it
    // would pass before the fighters as a large block
    constexpr float nearest = 1.6f, near = 3.0f;
    constexpr float fadeSeconds = 0.2f;
    const Vec2 from(eye.x, eye.z);
    const std::vector<Vec2> fighters = FightersFromAbove();
    for (Corner& corner : m_corners) {
        const MeshRenderer* pads = corner.parts.back().Get();
        if (!pads) continue;
        const Vec3 middle = pads->WorldBounds().center;
        const Vec2 place(middle.x, middle.z);
        const bool hides = glm::distance(place, from) < near ||
                           std::ranges::any_of(fighters, [&](Vec2 fighter) { return IsBetween(place, from, fighter); });
        corner.opacity = Towards(corner.opacity, hides ? 0.0f : 1.0f, Time::Delta() / fadeSeconds);
        for (const Ref<MeshRenderer>& part : corner.parts) {
            if (!part) continue;
            part->SetOpacity(corner.opacity);
            part->SetEnabled(corner.opacity > 0.0f && glm::distance(place, from) > nearest);
        }
    }
}
