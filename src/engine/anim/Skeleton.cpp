/*
 * Builds a figure's list of joints and relates them to the joints of other lists and to their
 * twins on the other side of the body. Collect walks the objects depth-first, which puts parents
 * before their children. Match needs this order, because it reads the parent's result to find the
 * child. The constructor works out twins and hip height once, from names and rest poses.
 */
#include "engine/anim/Skeleton.h"

#include "engine/base/program/Log.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

static std::string OtherSide(std::string name)
{
    if (name.empty()) return name;
    if (size_t at = name.find("Left"); at != std::string::npos) return name.replace(at, 4, "Right");
    if (size_t at = name.find("Right"); at != std::string::npos) return name.replace(at, 5, "Left");
    if (name.back() == 'L')
        name.back() = 'R';
    else if (name.back() == 'R')
        name.back() = 'L';
    return name;
}

static int IndexOf(const Joints& joints, std::string_view name)
{
    auto found = std::find_if(joints.begin(), joints.end(), [&](const Joint& joint) { return joint.name == name; });
    return found == joints.end() ? -1 : static_cast<int>(found - joints.begin());
}

std::vector<int> Match(const Joints& joints, const Joints& others)
{
    std::vector<int> places;
    for (const Joint& joint : joints) {
        int parent = joint.parent < 0 ? -1 : places[static_cast<size_t>(joint.parent)];
        auto fits = [&](const Joint& other) {
            return other.name == joint.name && (joint.parent < 0 || other.parent == parent);
        };
        // Without this check, a joint whose parent is missing would look for parent -1 and could
        // match a topmost joint of the same name. So everything below a missing joint counts as
        // missing, too.
        bool hasParent = joint.parent < 0 || parent >= 0;
        auto found = hasParent ? std::find_if(others.begin(), others.end(), fits) : others.end();
        places.push_back(found == others.end() ? -1 : static_cast<int>(found - others.begin()));
    }
    return places;
}

Skeleton::Skeleton(Joints joints, std::vector<Pose> rest) : m_joints(std::move(joints)), m_rest(std::move(rest))
{
    ASSERT(m_joints.size() == m_rest.size(), "every joint has a rest pose");
    for (size_t i = 0; i < m_joints.size(); ++i) {
        int twin = IndexOf(m_joints, OtherSide(m_joints[i].name));
        m_twins.push_back(twin < 0 ? static_cast<int>(i) : twin);
    }
    // Adds up the local heights from the hips to the topmost joint, regardless of rotation and
    // scale: hips at 0.9 below a joint at 0.1 give 1.0.
    for (int at = IndexOf(m_joints, "Hips"); at >= 0; at = m_joints[static_cast<size_t>(at)].parent)
        m_hipHeight += Rest(at).position.y;
}

static void Collect(const SceneObject& object, int parent, Joints& joints, std::vector<Pose>& rest)
{
    for (int i = 0; i < object.ChildCount(); ++i) {
        const SceneObject& child = object.Child(i);
        // The size before the push is the child's own index, which its children then store as
        // their parent.
        int index = static_cast<int>(joints.size());
        joints.push_back({child.Name(), parent});
        rest.push_back(child.LocalPose());
        Collect(child, index, joints, rest);
    }
}

std::shared_ptr<const Skeleton> Skeleton::Below(const SceneObject& object)
{
    Joints joints;
    std::vector<Pose> rest;
    Collect(object, -1, joints, rest);
    auto skeleton = std::make_shared<Skeleton>(std::move(joints), std::move(rest));
    skeleton->SetName(object.Name());
    return skeleton;
}
