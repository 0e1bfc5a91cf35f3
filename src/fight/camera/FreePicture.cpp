#include "fight/camera/FreePicture.h"

#include "engine/anim/Reach.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>
#include <optional>

namespace {

/// Half of the picture's width and height in metres, at a distance of one metre.
struct Frame
{
    float right, up;

    bool Holds(Vec3 point) const
    {
        return point.z < 0.0f && std::abs(point.x) < -point.z * right && std::abs(point.y) < -point.z * up;
    }
};

constexpr float headRadius = 0.2f;  // metres from a head's middle to the edge of hair and most hats
constexpr float belowBars = 0.68f;  // the part of the picture's upper half that no health bar covers
constexpr float belowMenu = 0.85f;  // the part of the picture's upper half that is free between the health bars
constexpr Vec2 filled(0.88f, 0.9f); // the part of the picture's width and lower half that the fighters fill

struct Span
{
    float from = -std::numeric_limits<float>::max(), to = std::numeric_limits<float>::max();

    void Narrow(float low, float high)
    {
        from = std::max(from, low);
        to = std::min(to, high);
    }
    /// All points are seen after a movement between `from` and `to`. Returns the shortest of these movements. If there
    /// is none, since the points are farther apart than the picture is wide, returns the middle between both.
    float Nearest() const { return from > to ? (from + to) * 0.5f : std::clamp(0.0f, from, to); }
    float Missing() const { return std::max(from - to, 0.0f); }
};

/// Where a camera that has moved back by so many metres can go to the right and up, so that it shows everything that it
/// has to.
struct Room
{
    Frame frame;
    float back;
    Vec2 share{1.0f}; // the part of the picture's width and lower half in which everything must be
    Span across, upwards;

    /// The picture has to show a ball, within this part of its upper half.
    void Show(Vec3 middle, float radius, float upperShare)
    {
        const float ahead = std::max(back - middle.z, 0.0f), right = ahead * frame.right * share.x;
        across.Narrow(middle.x + radius - right, middle.x - radius + right);
        upwards.Narrow(middle.y + radius - ahead * frame.up * upperShare,
                       middle.y - radius + ahead * frame.up * share.y);
    }
    void ShowHead(const SeenFighter& fighter)
    {
        Show(fighter.head, headRadius, belowBars);
        Show(fighter.top, 0.0f, belowMenu);
    }
    void ShowPart(const Capsule& part)
    {
        Show(part.from, part.radius, belowBars);
        Show(part.to, part.radius, belowBars);
    }
    float Missing() const { return across.Missing() + upwards.Missing(); }
};

Frame FrameOf(float fieldOfView, float aspect)
{
    const float up = std::tan(Radians(fieldOfView) * 0.5f);
    return {up * aspect, up};
}

bool AreInPicture(std::span<const SeenFighter> fighters, const Frame& frame)
{
    const auto isSeen = [&](const Capsule& part) { return frame.Holds(part.from) || frame.Holds(part.to); };
    return std::ranges::all_of(fighters,
                               [&](const SeenFighter& fighter) { return std::ranges::any_of(fighter.body, isSeen); });
}

/// How much nearer the place is to a body than cameras may come.
float Closeness(std::span<const SeenFighter> fighters, Vec3 place)
{
    constexpr float nearest = 1.3f;
    float closest = 0.0f;
    for (const SeenFighter& fighter : fighters)
        for (const Capsule& part : fighter.body) closest = std::max(closest, nearest + part.DepthOf(place));
    return closest;
}

/// Metres between the mat and the lowest of these parts.
float HeightAboveMat(const Capsules& body, bool withLimbs)
{
    float lowest = std::numeric_limits<float>::max();
    for (const Capsule& part : body)
        if (withLimbs || !part.isLimb) lowest = std::min(lowest, std::min(part.from.y, part.to.y) - part.radius);
    return lowest;
}

/// The trunk, moved down by this share of the way to where it lies `below` metres under the mat's surface.
Capsules MovedToMat(const Capsules& body, float share, float below)
{
    Capsules trunk;
    for (Capsule part : body) {
        if (part.isLimb) continue;
        for (Vec3* end : {&part.from, &part.to}) end->y = std::lerp(end->y, part.radius - below, share);
        trunk.push_back(part);
    }
    return trunk;
}

struct Shot
{
    Vec3 offset{0.0f};
    float missing = 0.0f; // metres of the fighters' bodies that the picture doesn't show
};

/// Returns the shortest movement of the camera after which the heads and trunks of the fighters in `meant` are seen,
/// and which doesn't come too near to any of the fighters in `all`. Everything is then within this share of the
/// picture's width and lower half.
Shot ShotOf(std::span<const SeenFighter> meant, std::span<const SeenFighter> all, const Frame& frame,
            Vec2 share = Vec2(1.0f))
{
    constexpr float farthestBack = 1.6f, step = 0.05f, farthestAside = 0.6f;
    constexpr float fault = 8.0f; // one metre outside the picture is as bad as moving the camera by this many metres
    Shot best;
    float least = std::numeric_limits<float>::max();
    for (float back = 0.0f; back <= farthestBack; back += step) {
        Room room{.frame = frame, .back = back, .share = share};
        for (const SeenFighter& fighter : meant) {
            room.ShowHead(fighter);
            for (const Capsule& part : fighter.body) {
                if (!part.isLimb)
                    room.ShowPart(part);
                else if (part.to.y > fighter.head.y)
                    // a raised fist may be higher than a head, since there is room between the health bars
                    room.Show(part.to, part.radius, belowMenu);
            }
        }
        const Vec2 wanted(room.across.Nearest(), room.upwards.Nearest());
        const Vec2 aside = glm::clamp(wanted, Vec2(-farthestAside), Vec2(farthestAside));
        const float missing = room.Missing() + glm::distance(wanted, aside);
        const Vec3 offset(aside, back);
        const float cost = back + glm::length(aside) + fault * (missing + Closeness(all, offset));
        if (cost >= least) continue;
        least = cost;
        best = {offset, missing};
    }
    return best;
}

/// The movement after which all fighters are seen, if possible not at the picture's edge; nothing if there is none.
std::optional<Shot> ShotOfAll(std::span<const SeenFighter> fighters, const Frame& frame)
{
    constexpr float little = 0.1f; // metres of the bodies that may stay outside the picture
    if (!AreInPicture(fighters, frame)) return std::nullopt;
    for (const Vec2& share : {filled, Vec2(1.0f)})
        if (const Shot shot = ShotOf(fighters, fighters, frame, share); shot.missing < little) return shot;
    return std::nullopt;
}

}

SeenFighter::SeenFighter(const Mat4& view, Vec3 headInWorld, Vec3 topInWorld, Capsules bodyInWorld, bool isThrown,
                         float margin)
    : head(view * Vec4(headInWorld, 1.0f)), top(view * Vec4(topInWorld, 1.0f)), body(std::move(bodyInWorld))
{
    // from 0 to 1: how much the fighter lies or falls, and how much both feet are lifted off the mat
    const float lies = 1.0f - glm::smoothstep(0.15f, 0.65f, HeightAboveMat(body, false));
    const float isLifted = isThrown ? glm::smoothstep(0.05f, 0.4f, HeightAboveMat(body, true)) : 0.0f;
    if (const float share = std::max(lies, isLifted); share > 0.0f)
        std::ranges::copy(MovedToMat(body, share, margin * lies), std::back_inserter(body));
    for (Capsule& part : body) {
        part.from = Vec3(view * Vec4(part.from, 1.0f));
        part.to = Vec3(view * Vec4(part.to, 1.0f));
    }
}

Vec3 OffsetToApproach(std::span<const SeenFighter> fighters, float fieldOfView, float aspect)
{
    constexpr float nearest = -1.5f, step = 0.05f, farthestAside = 0.5f, fullyAside = 0.6f; // metres
    constexpr float distant = 0.7f; // metres by which the camera stays farther from bodies than it must
    const Frame frame = FrameOf(fieldOfView, aspect);
    if (!AreInPicture(fighters, frame)) return Vec3(0.0f);
    for (float back = nearest; back < 0.0f; back += step) {
        Room room{.frame = frame, .back = back, .share = filled};
        for (const SeenFighter& fighter : fighters) {
            room.ShowHead(fighter);
            for (const Capsule& part : fighter.body) room.ShowPart(part);
        }
        if (room.Missing() > 0.0f) continue;
        const Vec2 middle = Vec2(room.across.from + room.across.to, room.upwards.from + room.upwards.to) * 0.5f;
        const Vec2 aside = glm::clamp(middle, -farthestAside, farthestAside) * std::min(-back / fullyAside, 1.0f);
        const Vec3 offset(aside, back);
        if (Closeness(fighters, offset - Vec3(0.0f, 0.0f, distant)) <= 0.0f) return offset;
    }
    return Vec3(0.0f);
}

Vec3 OffsetToCentre(std::span<const SeenFighter> fighters, Vec3 offset, float fieldOfView, float aspect)
{
    constexpr float farthest = 1.0f; // metres
    constexpr float slack = 0.15f;   // part of the free space by which the fighters may be away from the middle
    const Frame frame = FrameOf(fieldOfView, aspect);
    if (!AreInPicture(fighters, frame)) return Vec3(0.0f);
    // A picture of standing fighters may end at their thighs. So legs count only if there is room for them.
    Room whole{.frame = frame, .back = offset.z, .share = filled}, trunks = whole;
    for (const SeenFighter& fighter : fighters) {
        trunks.ShowHead(fighter);
        whole.ShowHead(fighter);
        for (const Capsule& part : fighter.body) {
            whole.ShowPart(part);
            if (!part.isLimb) trunks.ShowPart(part);
        }
    }
    const auto wayTo = [](const Span& free, float now) {
        const float middle = (free.from + free.to) * 0.5f, most = std::max(free.to - free.from, 0.0f) * 0.5f * slack;
        return std::clamp(now, middle - most, middle + most) - now;
    };
    const Span& upwards = whole.upwards.Missing() > 0.0f ? trunks.upwards : whole.upwards;
    const float up = upwards.Missing() > 0.0f ? 0.0f : wayTo(upwards, offset.y);
    return Towards(Vec3(0.0f), Vec3(wayTo(whole.across, offset.x), up, 0.0f), farthest);
}

bool CanShowAll(std::span<const SeenFighter> fighters, float fieldOfView, float aspect)
{
    return ShotOfAll(fighters, FrameOf(fieldOfView, aspect)).has_value();
}

Vec3 OffsetToShow(std::span<const SeenFighter> fighters, float fieldOfView, float aspect)
{
    const Frame frame = FrameOf(fieldOfView, aspect);
    if (const std::optional<Shot> all = ShotOfAll(fighters, frame)) return all->offset;
    // The picture can't show both fighters, so it shows the one who is nearer to its middle. `aside` is -1 for a head
    // straight ahead, and grows with the angle to it.
    const auto aside = [](const SeenFighter& fighter) { return fighter.head.z / glm::length(fighter.head); };
    return ShotOf({std::ranges::min_element(fighters, {}, aside), 1}, fighters, frame).offset;
}

Vec3 OffsetToShowHeight(Vec3 top, Vec3 bottom, float fieldOfView)
{
    constexpr float filled = 0.93f; // the part of the picture's height between the two
    const float up = std::tan(Radians(fieldOfView) * 0.5f) * filled;
    const float back = std::max(((top.y - bottom.y) / up + top.z + bottom.z) * 0.5f, 0.0f);
    const float least = top.y - up * (back - top.z), most = bottom.y + up * (back - bottom.z);
    return {0.0f, std::clamp(0.0f, least, std::max(least, most)), back};
}
