#include "engine/data/Resources.h"
#include "engine/render/models/Model.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"

#include <glm/gtx/quaternion.hpp>
#include <gtest/gtest.h>

#include <algorithm>

/// How near the skin around the left shoulder comes to the joint when the arm is turned: the least part of its distance
/// in the pose in which the figure was made. Leaves out the nearest twentieth of the points, which lie in the armpit.
static float LeftOfShoulder(SceneObject& figure, Quat turn)
{
    const SkinnedMesh& body = *figure.GetInChildren<SkinnedMesh>();
    SceneObject& arm = *figure.FindDeep("ArmL");
    const Vec3 joint = arm.Position();
    constexpr float around = 0.13f, inwards = 0.03f; // metres from the joint, and from it towards the neck
    std::vector<float> parts;
    arm.SetLocalRotation(turn);
    for (const MeshVertex& vertex : body.mesh->Vertices()) {
        const float before = glm::distance(vertex.position, joint);
        if (before > around || std::abs(vertex.position.x) < std::abs(joint.x) - inwards) continue;
        if (vertex.position.x * joint.x < 0.0f) continue;
        Vec3 now(0.0f);
        for (size_t k = 0; k < vertex.joints.size(); ++k)
            now += Vec3(body.ToWorld(vertex.joints[k]) * Vec4(vertex.position, 1.0f)) *
                   (static_cast<float>(vertex.weights[k]) / 255.0f);
        parts.push_back(glm::distance(now, joint) / before);
    }
    std::ranges::sort(parts);
    return parts.at(parts.size() / 20);
}

TEST(Shoulders, KeepTheirRoundnessWhileArmsAreRaisedAndTwisted)
{
    constexpr float round = 0.8f;
    for (const char* name : {"Titan", "Falcon", "Juniper", "Granite", "Baker", "Polar", "Comet", "Oak", "Walrus",
                             "Thistle", "Anvil", "Ray", "Thunder", "Mantis", "Scarecrow", "Velvet"}) {
        SceneObject& figure = Resources::Load<Model>(std::string("characters/") + name)->Instantiate();
        const Vec3 hanging =
            glm::normalize(figure.FindDeep("ForearmL")->Position() - figure.FindDeep("ArmL")->Position());
        const Vec3 outwards(std::copysign(1.0f, hanging.x), 0.0f, 0.0f);
        for (const Vec3& way : {Vec3(0.0f, 0.0f, 1.0f), outwards, Vec3(0.0f, 1.0f, 0.0f) + 0.5f * outwards})
            for (const float twist : {-90.0f, 0.0f, 90.0f}) {
                const Quat swing = glm::rotation(hanging, glm::normalize(way));
                EXPECT_GT(LeftOfShoulder(figure, swing * glm::angleAxis(Radians(twist), hanging)), round)
                    << name << ", arm to " << way.x << ", " << way.y << ", " << way.z << ", twisted by " << twist;
            }
        figure.DestroyNow();
    }
}
