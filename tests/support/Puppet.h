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
    float leftArmDegrees = 90.0f; // the clip raises the arm evenly by this angle, about z
    Vec3 travel{0.0f};            // the way that the root moves evenly during the clip
    float turnDegrees = 0.0f;     // the angle by which the root turns evenly during the clip, about y
};
std::shared_ptr<Clip> MakeClip(const std::string& name, const ClipPlan& plan = {});

/// How far the arm is raised, in degrees.
float LeftArm(const SceneObject& puppet);
float RightArm(const SceneObject& puppet);
/// The bits of all joints' poses, for exact comparisons.
std::vector<uint32_t> PoseBits(const SceneObject& object);

}
