#include "fight/presentation/SkinOutline.h"

#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <array>
#include <cmath>

static std::vector<Vec3> Farthest(const std::vector<Vec3>& points)
{
    constexpr int around = 16;
    // The farthest points are searched in directions all around. These are the directions' slopes: 0 is level, and 4
    // leads almost straight up, to the top of a hat.
    constexpr std::array rises{-0.8f, -0.4f, 0.0f, 0.4f, 0.8f, 4.0f};
    std::vector<Vec3> farthest;
    for (int i = 0; i < around && !points.empty(); ++i)
        for (const float rise : rises) {
            const float angle = 2.0f * Pi * static_cast<float>(i) / around;
            const Vec3 way{std::cos(angle), rise, std::sin(angle)};
            const Vec3 point = *std::ranges::max_element(points, {}, [&](Vec3 at) { return glm::dot(at, way); });
            if (std::ranges::find(farthest, point) == farthest.end()) farthest.push_back(point);
        }
    return farthest;
}

std::vector<Vec3> SkinOutline(const SceneObject& joint, const SkinnedMesh& figure,
                              const std::function<bool(const SceneObject& bone)>& isPart)
{
    if (!figure.skin || !figure.mesh) return {};
    // a point belongs to the part if its bones have more than this share of the point together; 255 is all of it
    constexpr int most = 165;
    const size_t place =
        static_cast<size_t>(std::ranges::find(figure.bones, &joint, &Ref<SceneObject>::Get) - figure.bones.begin());
    if (place >= figure.bones.size()) return {};
    std::vector<bool> areParts;
    for (const Ref<SceneObject>& bone : figure.bones) areParts.push_back(bone && isPart(*bone));
    std::vector<Vec3> points;
    for (const MeshVertex& vertex : figure.mesh->Vertices()) {
        int share = 0;
        for (size_t i = 0; i < vertex.joints.size(); ++i)
            if (areParts[vertex.joints[i]]) share += vertex.weights[i];
        if (share > most) points.push_back(Vec3(figure.skin->meshToJoint[place] * Vec4(vertex.position, 1.0f)));
    }
    return Farthest(points);
}
