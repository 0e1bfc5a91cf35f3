// Points of a figure's skin, as the figure is drawn now.
#pragma once

#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"

#include <vector>

/// Returns every point of the skin, or only one of so many.
inline std::vector<Vec3> SkinOf(SceneObject& figure, size_t oneOf = 1)
{
    const SkinnedMesh& body = *figure.GetInChildren<SkinnedMesh>();
    std::vector<Vec3> skin;
    for (size_t i = 0; i < body.mesh->Vertices().size(); i += oneOf) {
        const MeshVertex& vertex = body.mesh->Vertices()[i];
        Vec3 point(0.0f);
        for (size_t k = 0; k < vertex.joints.size(); ++k) {
            const size_t joint = vertex.joints[k];
            point += body.bones[joint]->ToWorld(Vec3(body.skin->meshToJoint[joint] * Vec4(vertex.position, 1.0f))) *
                     (static_cast<float>(vertex.weights[k]) / 255.0f);
        }
        skin.push_back(point);
    }
    return skin;
}
