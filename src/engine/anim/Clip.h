// A movement of a figure: the turns and places of its joints over time, and events on the way.
// Copies share the tracks and have a name, a wrap mode and events of their own.
#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/anim/WrapMode.h"
#include "engine/base/Argument.h"

/// Evenly spaced frames, the last one at the clip's end.
struct ClipTracks
{
    std::shared_ptr<const Joints> joints;
    int frames = 1;
    float length = 0.0f;         // seconds
    std::vector<Quat> rotations; // frame by frame, one for each joint; neighbours lie less than a half turn apart
    std::vector<int> movers;     // the joints that also change their place
    std::vector<Vec3> positions; // frame by frame, one for each mover
    std::vector<Vec3> rest;      // where each joint lies in its parent on the figure that the clip was made on
    int root = -1;               // the joint named "Root": how the whole figure travels

    /// Where the root is, seen from where it started. 0 is the clip's beginning, 1 its end.
    Pose Travel(float place) const;
};

struct ClipEvent
{
    float time = 0.0f;    // seconds into the clip, whatever its speed
    std::string function; // called by name on the figure's components
    Argument argument;
};
using ClipEvents = std::vector<ClipEvent>;

/// Of a clip made for two: what stays in touch with the partner, so that others than the two it was made on can play
/// it. Spots are places on the skin, such as "Chest.back" (SkinSpots).
struct ClipTouches
{
    struct Grip // of a hand, or a foot that stands on him
    {
        std::string hand;
        std::string partnerSpot;
        float begin = 0.0f, end = 0.0f; // seconds
    };
    struct Contact // what the whole body hangs on, until the next one
    {
        float time = 0.0f;
        std::string partnerSpot;
        std::string ownSpot;
    };
    std::string figure; // that the clip was made on
    float apart = 0.0f; // metres between the two roots as the clips begin
    bool isAttacker = false;
    std::vector<Grip> grips;
    std::vector<Contact> contacts;
};

/// Where a strike lands: what strikes, and the spot of the other one's skin.
struct ClipBlow
{
    float time = 0.0f;
    std::string limb; // such as "HandR", "FootL" or "Head"
    std::string partnerSpot;
};

class Clip final : public Asset
{
public:
    WrapMode wrapMode = WrapMode::Default;
    float hipHeight = 0.0f; // of the figure it was made on, so that others travel as far as their legs go; 0: as it is
    /// For clips made for two: how far the hips' place follows the figure's own size (1) or the partner who holds it
    /// (0), as seconds and share. Both roots then travel as they were made, or the two would drift apart.
    std::vector<Vec2> ownSize;
    std::shared_ptr<const ClipTouches> touches; // null for somebody alone
    std::vector<ClipBlow> blows;

    explicit Clip(ClipTracks tracks);
    std::shared_ptr<Clip> Copy(std::string name) const;

    float Length() const { return m_tracks->length; }
    /// What `ownSize` says at a place between 0, the beginning, and 1, the end.
    float OwnSizeAt(float place) const;
    bool IsLooping() const { return wrapMode == WrapMode::Loop || wrapMode == WrapMode::PingPong; }
    const ClipTracks& Tracks() const { return *m_tracks; }

    /// In order of their times. The list never changes: a new one takes its place.
    const std::shared_ptr<const ClipEvents>& Events() const { return m_events; }
    void AddEvent(ClipEvent event);
    void ClearEvents();

private:
    std::shared_ptr<const ClipTracks> m_tracks;
    std::shared_ptr<const ClipEvents> m_events;
};
