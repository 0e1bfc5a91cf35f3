// Points of a figure's skin, as the figure is drawn now.
#pragma once

#include "engine/base/Contains.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <string>
#include <vector>

/// Returns every point of the skin, or only one of so many. With names of joints, it leaves out the points that other
/// joints move, too.
inline std::vector<Vec3> SkinOf(const SceneObject& figure, size_t oneOf = 1,
                                const std::vector<std::string>& joints = {})
{
    constexpr int nearlyAll = 200; // the share of a point that these joints must have together; 255 is all of it
    const SkinnedMesh& body = *figure.GetInChildren<SkinnedMesh>();
    std::vector<Vec3> skin;
    std::vector<Mat4> toWorld;
    for (size_t joint = 0; joint < body.bones.size(); ++joint) toWorld.push_back(body.ToWorld(joint));
    const Flex::Amounts flexed = body.FlexNow();
    for (size_t i = 0; i < body.mesh->Vertices().size(); i += oneOf) {
        MeshVertex vertex = body.mesh->Vertices()[i];
        body.mesh->Flexes().at(i).Apply(flexed, vertex.position, vertex.normal);
        Vec3 point(0.0f);
        int share = 0;
        for (size_t k = 0; k < vertex.joints.size(); ++k) {
            const size_t joint = vertex.joints[k];
            if (Contains(joints, body.bones[joint]->Name())) share += vertex.weights[k];
            point +=
                Vec3(toWorld[joint] * Vec4(vertex.position, 1.0f)) * (static_cast<float>(vertex.weights[k]) / 255.0f);
        }
        if (joints.empty() || share > nearlyAll) skin.push_back(point);
    }
    return skin;
}

/// The height of the lowest point that only these joints move, in metres above the mat.
inline float LowestSkinOfTrunk(const SceneObject& figure, const std::vector<std::string>& joints)
{
    constexpr size_t oneOf = 4;
    return std::ranges::min(SkinOf(figure, oneOf, joints), {}, &Vec3::y).y;
}
