#include "fight/presentation/CageWalls.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

void CageWalls::Describe(Fields& f) { SKIPPED(f, m_draw); }

/// Connects again in each frame, so that this runs after all that moves the camera for drawing.
void CageWalls::OnLateFrame()
{
    m_draw = Loop::BeforeDraw().Connect([this] {
        if (const Camera* camera = Camera::Main()) OpenTowards(camera->Object().Position());
    });
}

void CageWalls::OpenTowards(Vec3 eye) const
{
    constexpr float nearest = 0.4f; // metres from the camera to a wall that is drawn
    for (const char* name : {"BackWall", "LeftWall", "RightWall"}) {
        const SceneObject* wall = Object().FindDeep(name);
        MeshRenderer* fence = wall ? wall->GetInChildren<MeshRenderer>(true) : nullptr;
        if (!fence) continue;
        const Vec3 outwards = wall->Rotation() * glm::normalize(wall->LocalPosition());
        fence->SetEnabled(glm::dot(wall->Position() - eye, outwards) > nearest);
    }
}
