// A movement of a figure: the turns and places of its joints over time, and events on the way.
// Copies share the tracks and have a name, a wrap mode and events of their own.
#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/anim/WrapMode.h"
#include "engine/base/Argument.h"

/// How a clip's joints move: frames at even intervals, of which the last one lies at the clip's end.
struct ClipTracks
{
    std::shared_ptr<const Joints> joints;
    int frames = 1;
    float length = 0.0f; // length of the clip in seconds
    // each joint's rotation, frame after frame; neighbouring frames differ by less than a half turn
    std::vector<Quat> rotations;
    std::vector<int> movers;     // joints that also change their position
    std::vector<Vec3> positions; // positions of the joints in `movers`, frame after frame
    std::vector<Vec3> rest;      // each joint's position in its parent, on the figure for which the clip was made
    int root = -1;               // index of the joint "Root", by which the whole figure travels; -1: there is none

    /// How far the root has moved since the clip's start. `place` is the moment in the clip: 0 is its beginning, 1 its
    /// end.
    Pose Travel(float place) const;
};

struct ClipEvent
{
    // when the event happens, in seconds from the start of the clip, as if it played at normal speed
    float time = 0.0f;
    std::string function; // name of the method that the event calls on the figure's components
    Argument argument;
};
using ClipEvents = std::vector<ClipEvent>;

/// For clips of two figures: where they touch each other, so that figures of other sizes can play the clip. Spots are
/// points on the skin, such as "Chest.back" (SkinSpots).
struct ClipTouches
{
    struct Grip // a hand that holds the clip's other figure, or a foot that stands on it
    {
        std::string hand;
        std::string partnerSpot;
        float begin = 0.0f, end = 0.0f; // when the grip begins and ends, in seconds from the start of the clip
    };
    // from this time until the next contact, a carried figure hangs on its partner so that the two spots touch
    struct Contact
    {
        float time = 0.0f;
        std::string partnerSpot;
        std::string ownSpot;
    };
    std::string figure; // name of the figure for which the clip was made
    float apart = 0.0f; // metres between the two figures' roots when their clips begin
    bool isAttacker = false;
    std::vector<Grip> grips;
    std::vector<Contact> contacts;
};

/// The moment at which a strike lands, the striking limb, and the spot it hits on the opponent's skin.
struct ClipBlow
{
    float time = 0.0f;
    std::string limb; // limb that strikes, such as "HandR", "FootL" or "Head"
    std::string partnerSpot;
};

/// An expression that the figure's face takes, by name.
struct ClipFace
{
    float time = 0.0f;
    std::string name;
};

class Clip final : public Asset
{
public:
    WrapMode wrapMode = WrapMode::Default;
    // hip height of the figure for which the clip was made, in metres: other figures travel in proportion to theirs. 0:
    // no scaling
    float hipHeight = 0.0f;
    /// For clips of two figures: whether the movement of the hips is scaled by the size of this figure or of the other
    /// one, which holds it. Each pair is a time in seconds and a share: 1 is this figure's size, 0 the other's. The way
    /// that both figures travel isn't scaled, or they would drift apart.
    std::vector<Vec2> ownSize;
    // where the two figures of the clip touch each other; null for clips of one figure
    std::shared_ptr<const ClipTouches> touches;
    std::vector<ClipBlow> blows;
    std::vector<ClipFace> faces; // in order of their times; without any, the face is calm

    explicit Clip(ClipTracks tracks);
    std::shared_ptr<Clip> Copy(std::string name) const;

    float Length() const { return m_tracks->length; }
    /// The share of the figure's own size (see `ownSize`) at a place of the clip: 0 is its beginning, 1 its end.
    float OwnSizeAt(float place) const;
    /// The face's expression at `place` (0 to 1); empty if the face is calm.
    std::string_view FaceAt(float place) const;
    bool IsLooping() const { return wrapMode == WrapMode::Loop || wrapMode == WrapMode::PingPong; }
    const ClipTracks& Tracks() const { return *m_tracks; }

    /// Events in order of their times. The list never changes: AddEvent replaces it by a new one.
    const std::shared_ptr<const ClipEvents>& Events() const { return m_events; }
    void AddEvent(ClipEvent event);
    void ClearEvents();

private:
    std::shared_ptr<const ClipTracks> m_tracks;
    std::shared_ptr<const ClipEvents> m_events;
};
