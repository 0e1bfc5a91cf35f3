#include "fight/camera/FreePicture.h"

#include <algorithm>
#include <cmath>
#include <limits>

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

constexpr float headRadius = 0.2f; // metres from a head's middle to the edge of hair and most hats
constexpr float belowBars = 0.68f; // the part of the picture's upper half that no health bar covers
constexpr float belowMenu = 0.85f; // the part of the picture's upper half that is free between the health bars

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

bool IsInPicture(const SeenFighter& fighter, const Frame& frame)
{
    return std::ranges::any_of(fighter.body,
                               [&](const Capsule& part) { return frame.Holds(part.from) || frame.Holds(part.to); });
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

struct Shot
{
    Vec3 offset{0.0f};
    float missing = 0.0f; // metres of the fighters' bodies that the picture doesn't show
};

/// Returns the shortest movement of the camera after which the heads and trunks of the fighters in `meant` are seen,
/// and which doesn't come too near to any of the fighters in `all`.
Shot ShotOf(std::span<const SeenFighter> meant, std::span<const SeenFighter> all, const Frame& frame)
{
    constexpr float farthestBack = 1.6f, step = 0.05f, farthestAside = 0.6f;
    constexpr float fault = 8.0f; // one metre outside the picture is as bad as moving the camera by this many metres
    Shot best;
    float least = std::numeric_limits<float>::max();
    for (float back = 0.0f; back <= farthestBack; back += step) {
        Span across, upwards;
        const auto show = [&](Vec3 point, float radius, float upperShare) {
            const float ahead = std::max(back - point.z, 0.0f);
            across.Narrow(point.x + radius - ahead * frame.right, point.x - radius + ahead * frame.right);
            upwards.Narrow(point.y + radius - ahead * frame.up * upperShare, point.y - radius + ahead * frame.up);
        };
        for (const SeenFighter& fighter : meant) {
            show(fighter.head, headRadius, belowBars);
            show(fighter.top, 0.0f, belowMenu);
            for (const Capsule& part : fighter.body) {
                if (!part.isLimb) {
                    show(part.from, part.radius, belowBars);
                    show(part.to, part.radius, belowBars);
                } else if (part.to.y > fighter.head.y) {
                    // a raised fist may be higher than a head, since there is room between the health bars
                    show(part.to, part.radius, belowMenu);
                }
            }
        }
        const Vec2 wanted(across.Nearest(), upwards.Nearest());
        const Vec2 aside = glm::clamp(wanted, Vec2(-farthestAside), Vec2(farthestAside));
        const float missing = across.Missing() + upwards.Missing() + glm::distance(wanted, aside);
        const Vec3 offset(aside, back);
        const float cost = back + glm::length(aside) + fault * (missing + Closeness(all, offset));
        if (cost >= least) continue;
        least = cost;
        best = {offset, missing};
    }
    return best;
}

}

SeenFighter::SeenFighter(const Mat4& view, Vec3 headInWorld, Vec3 topInWorld, Capsules bodyInWorld)
    : head(view * Vec4(headInWorld, 1.0f)), top(view * Vec4(topInWorld, 1.0f)), body(std::move(bodyInWorld))
{
    for (Capsule& part : body) {
        part.from = Vec3(view * Vec4(part.from, 1.0f));
        part.to = Vec3(view * Vec4(part.to, 1.0f));
    }
}

Vec3 OffsetToApproach(std::span<const SeenFighter> fighters, float fieldOfView, float aspect)
{
    constexpr float nearest = -1.5f, step = 0.05f, farthestAside = 0.5f, fullyAside = 0.6f; // metres
    constexpr float room = 0.7f;       // metres by which the camera stays farther from bodies than it must
    constexpr Vec2 share(0.88f, 0.9f); // the part of the picture's width and lower half that the fighters fill
    const float up = std::tan(Radians(fieldOfView) * 0.5f);
    const Frame frame{up * aspect, up};
    if (!std::ranges::all_of(fighters, [&](const SeenFighter& fighter) { return IsInPicture(fighter, frame); }))
        return Vec3(0.0f);
    for (float back = nearest; back < 0.0f; back += step) {
        Span across, upwards;
        const auto show = [&](Vec3 point, float radius, float upperShare) {
            const float ahead = std::max(back - point.z, 0.0f);
            const float right = ahead * frame.right * share.x;
            across.Narrow(point.x + radius - right, point.x - radius + right);
            upwards.Narrow(point.y + radius - ahead * frame.up * upperShare,
                           point.y - radius + ahead * frame.up * share.y);
        };
        for (const SeenFighter& fighter : fighters) {
            show(fighter.head, headRadius, belowBars);
            show(fighter.top, 0.0f, belowMenu);
            for (const Capsule& part : fighter.body) {
                show(part.from, part.radius, belowBars);
                show(part.to, part.radius, belowBars);
            }
        }
        if (across.Missing() + upwards.Missing() > 0.0f) continue;
        const Vec2 middle = Vec2(across.from + across.to, upwards.from + upwards.to) * 0.5f;
        const Vec2 aside = glm::clamp(middle, -farthestAside, farthestAside) * std::min(-back / fullyAside, 1.0f);
        const Vec3 offset(aside, back);
        if (Closeness(fighters, offset - Vec3(0.0f, 0.0f, room)) <= 0.0f) return offset;
    }
    return Vec3(0.0f);
}

Vec3 OffsetToShow(std::span<const SeenFighter> fighters, float fieldOfView, float aspect)
{
    const float up = std::tan(Radians(fieldOfView) * 0.5f);
    const Frame frame{up * aspect, up};
    if (std::ranges::all_of(fighters, [&](const SeenFighter& fighter) { return IsInPicture(fighter, frame); })) {
        constexpr float little = 0.1f; // metres of the bodies that may stay outside the picture
        const Shot both = ShotOf(fighters, fighters, frame);
        if (both.missing < little) return both.offset;
    }
    // The picture can't show both fighters, so it shows the one who is nearer to its middle. `aside` is -1 for a head
    // straight ahead, and grows with the angle to it.
    const auto aside = [](const SeenFighter& fighter) { return fighter.head.z / glm::length(fighter.head); };
    return ShotOf({std::ranges::min_element(fighters, {}, aside), 1}, fighters, frame).offset;
}
