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

/// Parents come before their children.
using Joints = std::vector<Joint>;
/// The index of each joint among the others; -1 if it is missing there. Topmost joints match by name, the others by
/// path.
std::vector<int> Match(const Joints& joints, const Joints& others);

class Skeleton final : public Asset
{
public:
    Skeleton(Joints joints, std::vector<Pose> rest);
    /// A skeleton from the objects below `object`, in their current pose.
    static std::shared_ptr<const Skeleton> Below(const SceneObject& object);

    const Joints& AllJoints() const { return m_joints; }
    const Pose& Rest(int joint) const { return m_rest[static_cast<size_t>(joint)]; }
    /// The same joint on the other side of the body; itself in the middle. Names tell: a last "L" or "R", or the word.
    int Twin(int joint) const { return m_twins[static_cast<size_t>(joint)]; }
    /// 0 for what has no hips. Clips travel as far as the figure's legs are long.
    float HipHeight() const { return m_hipHeight; }

private:
    Joints m_joints;
    std::vector<Pose> m_rest;
    std::vector<int> m_twins;
    float m_hipHeight = 0.0f;
};
