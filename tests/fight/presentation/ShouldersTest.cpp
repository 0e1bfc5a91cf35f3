#include "engine/data/Resources.h"
#include "engine/render/models/Model.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"

#include <glm/gtx/quaternion.hpp>
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

/// How far the skin reaches from the left shoulder's joint while the arm is turned, in directions around the arm that
/// turn with it.
static std::array<float, 8> AroundShoulder(SceneObject& figure, Vec3 hanging, Quat turn)
{
    const SkinnedMesh& body = *figure.GetInChildren<SkinnedMesh>();
    SceneObject& arm = *figure.FindDeep("ArmL");
    const Vec3 joint = arm.Position();
    constexpr float slice = 0.03f; // metres along the arm, to both sides of the joint
    arm.SetLocalRotation(turn);
    const Flex::Amounts flexed = body.FlexNow();
    std::array<float, 8> reaches{};
    for (size_t i = 0; i < body.mesh->Vertices().size(); ++i) {
        MeshVertex vertex = body.mesh->Vertices()[i];
        if (vertex.position.x * joint.x < 0.0f) continue;
        body.mesh->Flexes().at(i).Apply(flexed, vertex.position, vertex.normal);
        Vec3 place(0.0f);
        for (size_t k = 0; k < vertex.joints.size(); ++k)
            place += Vec3(body.ToWorld(vertex.joints[k]) * Vec4(vertex.position, 1.0f)) *
                     (static_cast<float>(vertex.weights[k]) / 255.0f);
        const Vec3 way = glm::inverse(turn) * (place - joint);
        if (std::abs(glm::dot(way, hanging)) > slice) continue;
        const Vec3 ahead(0.0f, 0.0f, 1.0f), aside = glm::cross(hanging, ahead);
        for (size_t k = 0; k < reaches.size(); ++k) {
            const float angle = 2.0f * Pi * static_cast<float>(k) / static_cast<float>(reaches.size());
            reaches[k] = std::max(reaches[k], glm::dot(way, std::cos(angle) * ahead + std::sin(angle) * aside));
        }
    }
    return reaches;
}

TEST(Shoulders, KeepTheirRoundnessWhileArmsAreRaisedAndTwisted)
{
    constexpr float round = 0.8f;
    constexpr float thickest = 0.07f; // metres: what reaches farther at rest may belong to the trunk
    for (const char* name : {"Titan", "Falcon", "Juniper", "Granite", "Baker", "Polar", "Comet", "Oak", "Walrus",
                             "Thistle", "Anvil", "Ray", "Thunder", "Mantis", "Scarecrow", "Velvet"}) {
        SceneObject& figure = Resources::Load<Model>(std::string("characters/") + name)->Instantiate();
        const Vec3 hanging =
            glm::normalize(figure.FindDeep("ForearmL")->Position() - figure.FindDeep("ArmL")->Position());
        const auto atRest = AroundShoulder(figure, hanging, Quat(1.0f, 0.0f, 0.0f, 0.0f));
        const Vec3 outwards(std::copysign(1.0f, hanging.x), 0.0f, 0.0f);
        for (const Vec3& way : {Vec3(0.0f, 0.0f, 1.0f), outwards, Vec3(0.0f, 1.0f, 0.0f) + 0.5f * outwards})
            for (const float twist : {-90.0f, 0.0f, 90.0f}) {
                const Quat swing = glm::rotation(hanging, glm::normalize(way));
                const auto turned = AroundShoulder(figure, hanging, swing * glm::angleAxis(Radians(twist), hanging));
                for (size_t i = 0; i < atRest.size(); ++i)
                    EXPECT_GT(turned[i], round * std::min(atRest[i], thickest))
                        << name << ", arm to " << way.x << ", " << way.y << ", " << way.z << ", twisted by " << twist
                        << ", direction " << i;
            }
        figure.DestroyNow();
    }
}
