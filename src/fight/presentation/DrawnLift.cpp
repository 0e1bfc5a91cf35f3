#include "fight/presentation/DrawnLift.h"

#include "engine/anim/Reach.h"
#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

/// How the hips of a clip's figure move from frame to frame.
class HipTrack
{
public:
    explicit HipTrack(const ClipTracks& tracks) : m_tracks(tracks)
    {
        const auto joint = std::ranges::find(*tracks.joints, "Hips", &Joint::name);
        m_joint = static_cast<size_t>(joint - tracks.joints->begin());
        m_mover =
            static_cast<size_t>(std::ranges::find(tracks.movers, static_cast<int>(m_joint)) - tracks.movers.begin());
    }
    bool IsKnown() const { return m_mover < m_tracks.movers.size() && m_tracks.frames > 1; }
    float SecondsAt(int frame) const
    {
        return m_tracks.length * static_cast<float>(frame) / static_cast<float>(m_tracks.frames - 1);
    }
    int FrameAt(float seconds) const
    {
        const int last = m_tracks.frames - 1;
        return std::clamp(static_cast<int>(std::lround(seconds / SecondsAt(1))), 0, last);
    }
    /// Metres above the figure's root.
    float HeightIn(int frame) const { return m_tracks.positions[At(frame, m_tracks.movers.size()) + m_mover].y; }
    /// Metres a second, until the next frame.
    float RiseIn(int frame) const { return (HeightIn(frame + 1) - HeightIn(frame)) / SecondsAt(1); }
    /// Radians a second, until the next frame.
    float TurnIn(int frame) const
    {
        const auto facing = [&](int at) { return m_tracks.rotations[At(at, m_tracks.joints->size()) + m_joint]; };
        const float same = std::abs(glm::dot(facing(frame), facing(frame + 1)));
        return 2.0f * std::acos(std::min(same, 1.0f)) / SecondsAt(1);
    }

private:
    static size_t At(int frame, size_t width) { return static_cast<size_t>(frame) * width; }

    const ClipTracks& m_tracks;
    size_t m_joint, m_mover;
};

/// A lift as the clip has it, in seconds from its beginning.
struct Lift
{
    float begins = 0.0f; // the feet leave the mat
    float half = 0.0f;   // the body is at the lifter's hip
    float up = 0.0f;     // the body rises no farther
    float goesOn = 0.0f; // the lifter does something else with it
};

std::optional<Lift> LiftIn(const PlayedClip& victim)
{
    const std::vector<Vec2>& sizes = victim.clip.ownSize;
    const auto carried = std::ranges::find_if(sizes, [](Vec2 size) { return size.y < 1.0f; });
    const HipTrack hips(victim.clip.Tracks());
    if (carried == sizes.begin() || carried == sizes.end() || !hips.IsKnown()) return {};
    const auto endsIt = [&](const ClipEvent& event) {
        return event.time > carried->x && (event.function == "OnHit" || event.function == "OnLand");
    };
    const auto impact = std::ranges::find_if(victim.Impacts(), endsIt);
    if (impact == victim.Impacts().end()) return {};

    const int first = hips.FrameAt(std::prev(carried)->x), last = hips.FrameAt(impact->time);
    constexpr float steady = 0.6f, turning = 4.2f; // metres and radians a second of a body that is only held
    const auto isCalm = [&](int frame) {
        return std::abs(hips.RiseIn(frame)) < steady && hips.TurnIn(frame) < turning;
    };
    int up = hips.FrameAt(carried->x);
    while (up < last && hips.RiseIn(up) > steady) ++up;
    int calm = up;
    while (calm < last && !isCalm(calm)) ++calm;
    constexpr float soon = 0.2f; // seconds; a body that turns for longer is on its way to another place
    int goesOn = hips.SecondsAt(calm - up) < soon ? calm : up;
    while (goesOn < last && isCalm(goesOn)) ++goesOn;
    constexpr float least = 0.2f, toHip = 0.45f; // metres of a lift; part of the way up
    const float low = hips.HeightIn(first), rise = hips.HeightIn(up) - low;
    if (rise < least) return {};
    int half = first;
    while (half < up && hips.HeightIn(half) < low + toHip * rise) ++half;
    return Lift{hips.SecondsAt(first), hips.SecondsAt(half), hips.SecondsAt(up), hips.SecondsAt(goesOn)};
}

/// How heavy the victim is for the lifter: from 0 for a light body in strong arms to 1.
float LoadOn(const PlayedClip& lifter, const PlayedClip& victim) { return 0.5f + 0.5f * (victim.heft - lifter.heft); }

/// The level way of the victim's body until it is at the lifter's, where it will be carried.
Vec3 WayToLifter(const PlayedClip& lifter, const PlayedClip& victim)
{
    if (victim.clip.touches->contacts.empty()) return Vec3(0.0f);
    const ClipTouches::Contact& contact = victim.clip.touches->contacts.front();
    const Vec3 way = SkinSpots::PlaceOn(lifter.figure, lifter.OwnSide(contact.partnerSpot)) -
                     SkinSpots::PlaceOn(victim.figure, victim.OwnSide(contact.ownSpot));
    constexpr float room = 0.12f, farthest = 0.4f; // metres: for the lifter's arms between the bodies; of the whole way
    const Vec3 level(way.x, 0.0f, way.z);
    return Towards(Vec3(0.0f), level - Towards(Vec3(0.0f), level, room), farthest);
}

/// How long the lift takes for these two, and when the body is where.
class Heave
{
public:
    Heave(const Lift& lift, float load) : m_lift(lift), m_load(load)
    {
        // seconds that a lift takes; the part of the time with the body in the air that may be taken for it
        constexpr Vec2 wanted{0.68f, 1.0f}, most{0.35f, 0.55f}; // for a light and a heavy load
        const float inClip = lift.up - lift.begins, taken = glm::mix(most.x, most.y, load);
        const float more =
            std::clamp(glm::mix(wanted.x, wanted.y, load) - inClip, 0.0f, taken * (lift.goesOn - lift.up));
        m_seconds = inClip + more;
        m_end = lift.up + more / taken;
    }

    /// Whether there is time for a moment in which the body hangs at the hip.
    bool HasTime() const
    {
        constexpr float least = 0.08f; // seconds
        return m_lift.begins + m_seconds > m_lift.up + least;
    }
    /// When both are again where the fight has them.
    float End() const { return m_end; }
    /// The second of the clip in which both are drawn.
    float DrawnAt(float now) const
    {
        constexpr float sinks = 0.02f, around = 0.1f; // by how much the body sinks back before it goes on
        const Curve course{{{m_lift.begins - around, m_lift.begins - around},
                            {m_lift.begins, m_lift.begins},
                            {At(atHip), m_lift.half},
                            {At(goesOn), m_lift.half - sinks},
                            {At(1.0f), m_lift.up},
                            {m_end, m_end},
                            {m_end + around, m_end + around}}};
        return course.At(now);
    }

    /// How far the lifter's knees are bent below the body at the hip, in metres.
    float SinkAt(float now) const
    {
        constexpr float light = 0.1f, heavy = 0.22f;
        return glm::mix(light, heavy, m_load) * Strain(now);
    }
    /// How much of the lift is still ahead while the body hangs at the hip: it grows to 1 there, and falls to 0.
    float Strain(float now) const
    {
        constexpr float isOver = 0.9f; // part of the lift
        return glm::smoothstep(m_lift.begins, At(atHip), now) * (1.0f - glm::smoothstep(At(goesOn), At(isOver), now));
    }

private:
    static constexpr float atHip = 0.52f, goesOn = 0.6f; // parts of the lift between which the body hangs at the hip
    float At(float part) const { return m_lift.begins + part * m_seconds; }

    Lift m_lift;
    float m_load, m_seconds, m_end;
};

}

PlayedPair DrawnLift::Draw(const PlayedPair& played, const Skeletons& skeletons)
{
    for (size_t i = 0; i < played.size(); ++i) m_layers[i].BelongTo(played[i].figure, skeletons[i]);
    const size_t victim = played[0].IsVictim() ? 0 : 1;
    if (!played[victim].IsVictim() || !played[1 - victim].IsAttacker()) return played;
    const std::optional<Lift> lift = LiftIn(played[victim]);
    if (!lift) return played;
    const float now = played[victim].place * played[victim].clip.Length();
    const Heave heave(*lift, LoadOn(played[1 - victim], played[victim]));
    if (!heave.HasTime() || now <= lift->begins || now >= heave.End()) return played;
    const float drawn = heave.DrawnAt(now);
    constexpr float soon = 0.1f; // seconds in which the pose that the fighters had before the lift is left
    const float share = std::min(now - lift->begins, heave.End() - now) / soon;

    const auto draw = [&](size_t i) {
        PlayedClip later = played[i];
        later.place += (drawn - now) / later.clip.Length();
        m_layers[i].BlendTowards(later.clip, later.place, later.isMirrored, std::min(share, 1.0f));
        // the figure itself is already where it will be
        const ClipTracks& tracks = later.clip.Tracks();
        if (SceneObject* hips = later.figure.FindDeep("Hips"))
            hips->SetLocalPosition(hips->LocalPosition() + tracks.Travel(later.place).position -
                                   tracks.Travel(played[i].place).position);
        return later;
    };
    const PlayedPair heaving{draw(0), draw(1)};
    const HeldPlaces held(heaving);
    const Vec3 sink(0.0f, -heave.SinkAt(now), 0.0f);
    const Vec3 closer = WayToLifter(heaving[1 - victim], heaving[victim]) * heave.Strain(now);
    const float carried = heaving[victim].CarriedShare();
    LeanBy(heaving[1 - victim].figure, sink);
    if (SceneObject* hips = heaving[victim].figure.FindDeep("Hips"))
        hips->SetPosition(hips->Position() + sink * carried + closer);
    held.Reach();
    return heaving;
}
