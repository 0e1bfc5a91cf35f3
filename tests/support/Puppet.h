// A small figure and its clips, made in code.
#pragma once

#include "engine/anim/Clip.h"

class SceneObject;

namespace Puppet {

/// The figure's bones are Root, Hips (1 m high), Spine, and below it ArmL and ArmR.
SceneObject& Create(const std::string& name = "Puppet");

struct ClipPlan
{
    float length = 1.0f;
    WrapMode wrapMode = WrapMode::Once;
    float leftArmDegrees = 90.0f; // raised evenly, about z
    Vec3 travel{0.0f};            // even movement of the root
    float turnDegrees = 0.0f;     // even turn of the root, about y
};
std::shared_ptr<Clip> MakeClip(const std::string& name, const ClipPlan& plan = {});

/// How far the arm is raised, in degrees.
float LeftArm(const SceneObject& puppet);
float RightArm(const SceneObject& puppet);
/// Every bit of every joint's pose.
std::vector<uint32_t> PoseBits(const SceneObject& object);

}
