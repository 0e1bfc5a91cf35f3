/*
 * Prepares a clip's tracks when the clip is made, then answers what holds at a place in it. Places
 * run from 0 to 1, while sizes, faces and events are kept in seconds, so a place is multiplied by
 * the length before a list is searched. The searches are binary and need lists ordered by time.
 */
#include "engine/anim/Clip.h"

#include "engine/anim/Turns.h"
#include "engine/base/program/Log.h"

#include <algorithm>

static Pose RootAt(const ClipTracks& tracks, size_t frame)
{
    Pose pose;
    pose.rotation = tracks.rotations[frame * tracks.joints->size() + static_cast<size_t>(tracks.root)];
    // A root that isn't among the movers keeps the default position in every frame, so Travel
    // finds a turn but no shift.
    auto mover = std::find(tracks.movers.begin(), tracks.movers.end(), tracks.root);
    if (mover != tracks.movers.end())
        pose.position =
            tracks.positions[frame * tracks.movers.size() + static_cast<size_t>(mover - tracks.movers.begin())];
    return pose;
}

Pose ClipTracks::Travel(float place) const
{
    if (root < 0) return {};
    float at = place * static_cast<float>(frames - 1);
    // Stops at the last frame but one, so that place 1 blends fully into the last: with 31 frames,
    // `at` is 30, `frame` 29 and `weight` 1. With a single frame, both indices are 0.
    size_t frame = static_cast<size_t>(std::clamp(static_cast<int>(at), 0, std::max(frames - 2, 0)));
    size_t next = std::min(frame + 1, static_cast<size_t>(frames - 1));
    float weight = at - static_cast<float>(frame);
    Pose start = RootAt(*this, 0), from = RootAt(*this, frame), to = RootAt(*this, next);
    // Without the start's turn, the way is told as seen from the root's first pose, whichever way
    // that one faced.
    Quat back = glm::conjugate(start.rotation);
    return {back * (glm::mix(from.position, to.position, weight) - start.position),
            back * MixNear(from.rotation, to.rotation, weight), Vec3(1.0f)};
}

Clip::Clip(ClipTracks tracks) : m_events(std::make_shared<ClipEvents>())
{
    size_t frames = static_cast<size_t>(tracks.frames);
    ASSERT(tracks.frames > 0 && tracks.rotations.size() == frames * tracks.joints->size() &&
               tracks.positions.size() == frames * tracks.movers.size(),
           "every frame holds every joint");
    // Two quaternions with opposite signs are the same rotation. Neighbouring frames get the same sign, so that they
    // can be blended without a check.
    for (size_t i = tracks.joints->size(); i < tracks.rotations.size(); ++i) {
        Quat& turn = tracks.rotations[i];
        // Runs forwards, since the frame before must already have its final sign.
        if (glm::dot(turn, tracks.rotations[i - tracks.joints->size()]) < 0.0f) turn = -turn;
    }
    auto root = std::find_if(tracks.joints->begin(), tracks.joints->end(),
                             [](const Joint& joint) { return joint.name == "Root"; });
    tracks.root = root == tracks.joints->end() ? -1 : static_cast<int>(root - tracks.joints->begin());
    m_tracks = std::make_shared<ClipTracks>(std::move(tracks));
}

float Clip::OwnSizeAt(float place) const
{
    if (ownSize.empty()) return 1.0f;
    float time = place * Length();
    auto next = std::upper_bound(ownSize.begin(), ownSize.end(), time, [](float at, Vec2 key) { return at < key.x; });
    if (next == ownSize.begin()) return next->y;
    if (next == ownSize.end()) return ownSize.back().y;
    Vec2 before = *(next - 1);
    // The divisor is above 0 even if two keys share a time, because `next` lies strictly after
    // `time`. Keys (0, 1) and (0.5, 0) give 0.5 at the time 0.25.
    return glm::mix(before.y, next->y, (time - before.x) / (next->x - before.x));
}

std::string_view Clip::FaceAt(float place) const
{
    const auto next = std::ranges::upper_bound(faces, place * Length(), {}, &ClipFace::time);
    return next == faces.begin() ? std::string_view() : (next - 1)->name;
}

std::shared_ptr<Clip> Clip::Copy(std::string name) const
{
    auto copy = std::make_shared<Clip>(*this);
    copy->SetName(std::move(name));
    return copy;
}

void Clip::AddEvent(ClipEvent event)
{
    // Changes a copy, since a PassedEvent may still hold the old list and an index into it.
    auto events = std::make_shared<ClipEvents>(*m_events);
    // Events of the same time stay in the order in which they were added.
    auto place = std::upper_bound(events->begin(), events->end(), event.time,
                                  [](float time, const ClipEvent& other) { return time < other.time; });
    events->insert(place, std::move(event));
    m_events = std::move(events);
}

// An empty list, not null: AddEvent and ClipCourse read through the pointer unchecked.
void Clip::ClearEvents() { m_events = std::make_shared<ClipEvents>(); }
