/*
 * Blends samples of clips into one pose and copies it to the scene objects. Bind must come first,
 * as it sizes the arrays, which all use the skeleton's joint indexes; a pose then takes Begin,
 * BlendIn for each clip, and Write. Sample marks the joints that a clip touches. These marks last
 * until the next Bind, so a joint returns to rest when later clips lack it.
 */
#include "engine/anim/Poser.h"

#include "engine/anim/Turns.h"
#include "engine/base/Contains.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void Poser::Bind(SceneObject& object, std::shared_ptr<const Skeleton> skeleton)
{
    *this = {};
    m_skeleton = std::move(skeleton);
    const Joints& joints = m_skeleton->AllJoints();
    for (size_t i = 0; i < joints.size(); ++i) {
        // Parents come before their children, so the parent's object is already in the list. A
        // joint without an object still gets an entry, which keeps the indexes aligned, and joints
        // below it get none either.
        int parent = joints[i].parent;
        SceneObject* above = parent < 0 ? &object : m_objects[static_cast<size_t>(parent)].Get();
        SceneObject* found = above ? above->Find(joints[i].name) : nullptr;
        if (!found && parent < 0) found = object.FindDeep(joints[i].name);
        m_objects.emplace_back(found);
        const Pose& rest = m_skeleton->Rest(static_cast<int>(i));
        m_rest.push_back({rest.rotation, rest.position});
    }
    m_isTurned.resize(joints.size());
    m_isMoved.resize(joints.size());
    m_pose = m_sample = m_rest;
}

const std::vector<int>& Poser::PlacesOf(const Clip& clip)
{
    const ClipTracks& tracks = clip.Tracks();
    // Only clips that point to the same list of joints share a binding; an equal copy of the list
    // gets its own.
    for (const Binding& binding : m_bindings)
        if (binding.joints == tracks.joints) return binding.places;
    m_bindings.push_back({tracks.joints, Match(*tracks.joints, m_skeleton->AllJoints())});
    return m_bindings.back().places;
}

float Poser::TravelScaleOf(const Clip& clip) const { return clip.ownSize.empty() ? SizeFor(clip) : 1.0f; }

float Poser::SizeFor(const Clip& clip) const
{
    float own = m_skeleton->HipHeight();
    return clip.hipHeight > 0.0f && own > 0.0f ? own / clip.hipHeight : 1.0f;
}

std::vector<uint8_t> Poser::MaskOf(const std::vector<std::string>& names) const
{
    const Joints& joints = m_skeleton->AllJoints();
    std::vector<uint8_t> mask(joints.size(), names.empty());
    for (size_t i = 0; i < joints.size(); ++i) {
        bool isNamed = Contains(names, joints[i].name);
        if (isNamed || (joints[i].parent >= 0 && mask[static_cast<size_t>(joints[i].parent)])) mask[i] = 1;
    }
    return mask;
}

void Poser::Begin() { m_pose = m_rest; }

// Each call takes its share from everything blended before, so the order counts: weights 1 and
// then 0.25 leave 75% of the first clip. Joints that the clip lacks are drawn towards the rest
// pose.
void Poser::BlendIn(const ClipSample& sample, float weight, const std::vector<uint8_t>* mask)
{
    if (weight <= 0.0f) return;
    if (weight >= 1.0f && !mask) {
        Sample(sample, m_pose);
        return;
    }
    Sample(sample, m_sample);
    for (size_t i = 0; i < m_pose.size(); ++i) {
        if (mask && !(*mask)[i]) continue;
        m_pose[i].rotation = Mix(m_pose[i].rotation, m_sample[i].rotation, weight);
        m_pose[i].position = glm::mix(m_pose[i].position, m_sample[i].position, weight);
    }
}

void Poser::Sample(const ClipSample& sample, std::vector<JointPose>& into)
{
    const ClipTracks& tracks = sample.clip.Tracks();
    const std::vector<int>& places = PlacesOf(sample.clip);
    size_t jointCount = places.size(), moverCount = tracks.movers.size();

    float at = std::clamp(sample.place, 0.0f, 1.0f) * static_cast<float>(tracks.frames - 1);
    // With 31 frames, place 0.55 gives 16.5: frame 16, weight 0.5. Place 1 gives frame 29 with
    // weight 1, so that a next frame still exists. A single frame is blended with itself, because
    // `step` is 0.
    size_t frame = static_cast<size_t>(std::min(static_cast<int>(at), std::max(tracks.frames - 2, 0)));
    size_t step = tracks.frames > 1 ? 1 : 0;
    float weight = at - static_cast<float>(frame);
    auto placeOf = [&](int joint) {
        int place = places[static_cast<size_t>(joint)];
        return sample.isMirrored && place >= 0 ? m_skeleton->Twin(place) : place;
    };

    into = m_rest;
    const Quat* turns = &tracks.rotations[frame * jointCount];
    for (size_t i = 0; i < jointCount; ++i) {
        int place = placeOf(static_cast<int>(i));
        if (place < 0) continue;
        bool isHeld = sample.isRootHeld && static_cast<int>(i) == tracks.root;
        // A held root keeps its rotation from the clip's first frame, whose values start at index
        // 0.
        Quat turn = isHeld ? tracks.rotations[i] : MixNear(turns[i], turns[i + step * jointCount], weight);
        into[static_cast<size_t>(place)].rotation = sample.isMirrored ? Mirrored(turn) : turn;
        m_isTurned[static_cast<size_t>(place)] = 1;
    }
    float travelScale = TravelScaleOf(sample.clip);
    float scale = glm::mix(1.0f, SizeFor(sample.clip), sample.clip.OwnSizeAt(sample.place));
    const Vec3* positions = tracks.positions.data() + frame * moverCount;
    for (size_t i = 0; i < moverCount; ++i) {
        int place = placeOf(tracks.movers[i]);
        if (place < 0) continue;
        bool isHeld = sample.isRootHeld && tracks.movers[i] == tracks.root;
        Vec3 position = isHeld ? tracks.positions[i] : glm::mix(positions[i], positions[i + step * moverCount], weight);
        // The root's height is scaled along with its travel: at a travel scale of 0.8, a root at
        // height 0.9 is placed at 0.72.
        position *= tracks.movers[i] == tracks.root ? travelScale : scale;
        into[static_cast<size_t>(place)].position = sample.isMirrored ? Mirrored(position) : position;
        m_isMoved[static_cast<size_t>(place)] = 1;
    }
}

void Poser::Write()
{
    for (size_t i = 0; i < m_pose.size(); ++i) {
        // Rotation and position have separate marks, so a joint that clips have only turned keeps
        // the position that other code gave it.
        if (!m_isTurned[i] && !m_isMoved[i]) continue;
        SceneObject* object = m_objects[i].Get();
        if (!object) continue;
        if (m_isTurned[i]) object->SetLocalRotation(m_pose[i].rotation);
        if (m_isMoved[i]) object->SetLocalPosition(m_pose[i].position);
    }
}

void Poser::WriteRest()
{
    for (size_t i = 0; i < m_rest.size(); ++i)
        if (SceneObject* object = m_objects[i].Get()) object->SetLocalPose(m_skeleton->Rest(static_cast<int>(i)));
}
