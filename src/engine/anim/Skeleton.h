// The joints of a figure with their rest poses. Shared by all components that animate the figure and its copies.
#pragma once

#include "engine/base/Math.h"
#include "engine/data/Asset.h"

#include <memory>
#include <string>
#include <vector>

class SceneObject;

struct Joint
{
    std::string name;
    int parent = -1;

    bool operator==(const Joint&) const = default;
};

/// A figure's joints. Parents come before their children.
using Joints = std::vector<Joint>;
/// For each joint, its index in `others`; -1 if it is missing there. Topmost joints match by name, all others by path.
std::vector<int> Match(const Joints& joints, const Joints& others);

class Skeleton final : public Asset
{
public:
    Skeleton(Joints joints, std::vector<Pose> rest);
    /// A skeleton from the objects below `object`, in their current pose.
    static std::shared_ptr<const Skeleton> Below(const SceneObject& object);

    const Joints& AllJoints() const { return m_joints; }
    const Pose& Rest(int joint) const { return m_rest[static_cast<size_t>(joint)]; }
    /// The same joint on the other side of the body, found by its name: "HandL" and "HandR", or "LeftHand" and
    /// "RightHand". A joint without a counterpart is its own twin.
    int Twin(int joint) const { return m_twins[static_cast<size_t>(joint)]; }
    /// Height of the hips; 0 without hips. The higher they are, the farther a clip moves the figure, so that tall
    /// figures take longer steps.
    float HipHeight() const { return m_hipHeight; }

private:
    Joints m_joints;
    std::vector<Pose> m_rest;
    std::vector<int> m_twins;
    float m_hipHeight = 0.0f;
};
