#include "support/Puppet.h"

#include "engine/scene/SceneObject.h"

#include <cstring>

SceneObject& Puppet::Create(const std::string& name)
{
    SceneObject& puppet = SceneObject::Create(name);
    SceneObject& hips = SceneObject::Create("Hips", &SceneObject::Create("Root", &puppet));
    hips.SetLocalPosition({0, 1, 0});
    SceneObject& spine = SceneObject::Create("Spine", &hips);
    spine.SetLocalPosition({0, 0.4f, 0});
    SceneObject::Create("ArmL", &spine).SetLocalPosition({0.2f, 0.1f, 0});
    SceneObject::Create("ArmR", &spine).SetLocalPosition({-0.2f, 0.1f, 0});
    return puppet;
}

std::shared_ptr<Clip> Puppet::MakeClip(const std::string& name, const ClipPlan& plan)
{
    static const auto joints =
        std::make_shared<const Joints>(Joints{{"Root", -1}, {"Hips", 0}, {"Spine", 1}, {"ArmL", 2}, {"ArmR", 2}});
    ClipTracks tracks{.joints = joints, .length = plan.length, .movers = {0}};
    int steps = static_cast<int>(std::ceil(plan.length * 30.0f));
    tracks.frames = steps + 1;
    for (int frame = 0; frame <= steps; ++frame) {
        float part = steps > 0 ? static_cast<float>(frame) / static_cast<float>(steps) : 0.0f;
        for (const Joint& joint : *joints) {
            Vec3 turn{0.0f};
            if (joint.name == "Root") turn.y = plan.turnDegrees * part;
            if (joint.name == "ArmL") turn.z = plan.leftArmDegrees * part;
            tracks.rotations.push_back(FromEuler(turn));
        }
        tracks.positions.push_back(plan.travel * part);
    }
    auto clip = std::make_shared<Clip>(std::move(tracks));
    clip->SetName(name);
    clip->wrapMode = plan.wrapMode;
    clip->hipHeight = 1.0f;
    return clip;
}

float Puppet::LeftArm(const SceneObject& puppet) { return ToEuler(puppet.FindDeep("ArmL")->LocalRotation()).z; }
float Puppet::RightArm(const SceneObject& puppet) { return ToEuler(puppet.FindDeep("ArmR")->LocalRotation()).z; }

std::vector<uint32_t> Puppet::PoseBits(const SceneObject& object)
{
    std::vector<uint32_t> bits(sizeof(Pose) / sizeof(uint32_t));
    std::memcpy(bits.data(), &object.LocalPose(), sizeof(Pose));
    for (int i = 0; i < object.ChildCount(); ++i) {
        std::vector<uint32_t> below = PoseBits(object.Child(i));
        bits.insert(bits.end(), below.begin(), below.end());
    }
    return bits;
}
