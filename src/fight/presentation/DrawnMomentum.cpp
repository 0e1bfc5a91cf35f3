#include "fight/presentation/DrawnMomentum.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

namespace {

/// How a class of wrestlers pushes off and brakes.
struct DriveManner
{
    float sink; // metres by which the hips sink
    float lean; // metres by which the shoulders go ahead
};
DriveManner DriveOf(eCharacterColors kind)
{
    using enum eCharacterColors;
    switch (kind) {
    case POWERHOUSE:
        return {.sink = 0.12f, .lean = 0.13f};
    case BRAWLER:
        return {.sink = 0.09f, .lean = 0.17f};
    case HIGHFLYER:
        return {.sink = 0.08f, .lean = 0.1f};
    case TECHNICAL:
        return {.sink = 0.06f, .lean = 0.08f};
    case SHOWMAN:
        return {.sink = 0.05f, .lean = 0.14f};
    default:
        return {.sink = 0.1f, .lean = 0.2f};
    }
}

/// Seconds until the clip's next blow lands; nothing if none is left.
std::optional<float> UntilBlow(const PlayedClip& own)
{
    const float now = own.place * own.clip.Length();
    const auto next = std::ranges::find_if(own.clip.blows, [&](const ClipBlow& blow) { return blow.time > now; });
    return next == own.clip.blows.end() ? std::nullopt : std::optional(next->time - now);
}

}

void DrawnMomentum::Draw(const PlayedClip& own, const SceneObject& opponent, eCharacterColors kind, Mover mover,
                         float seconds)
{
    constexpr Vec3 onMat{1.0f, 0.0f, 1.0f};
    if (m_figure != &own.figure) {
        *this = {};
        m_figure = &own.figure;
        m_hips = own.figure.FindDeep("Hips");
        if (m_hips) m_place = m_goal = m_before = m_hips->Position() * onMat;
    }
    if (!m_hips) return;
    const Vec3 place = m_hips->Position() * onMat, way = place - m_before, speed = m_speed;
    constexpr float elsewhere = 0.5f; // metres in one frame by which only a figure moves that was put elsewhere
    if (glm::length(way) > elsewhere) {
        m_place = m_goal = place;
        m_speed = m_ahead = m_returning = Vec3(0.0f);
    } else if (seconds > 0.0f) { // otherwise the game is paused
        const SceneObject* other = opponent.FindDeep("Hips");
        if (mover == Mover::Blow)
            GoBackByWeight(way, own.heft);
        else if (other)
            ComeBack(other->Position() * onMat - place, mover, UntilBlow(own).has_value(), seconds);
        Follow(own, place + m_ahead, mover, seconds);
    }
    m_before = place;
    m_hips->SetPosition(m_hips->Position() + m_place - place);
    const bool isDriving = mover == Mover::Legs && !UntilBlow(own) && seconds > 0.0f;
    Brace(own, kind, isDriving ? (m_speed - speed) / seconds : Vec3(0.0f), seconds);
}

void DrawnMomentum::GoOnFrom(Vec3 way)
{
    m_ahead += way;
    m_place += way;
    m_goal += way;
    m_since = 0.0f;
}

void DrawnMomentum::GoBackByWeight(Vec3 way, float heft)
{
    // the parts of the way that the lightest and the heaviest bodies go, and metres by which this moves a body at most
    constexpr float light = 1.15f, heavy = 0.65f, most = 0.35f;
    m_ahead = Towards(Vec3(0.0f), m_ahead + way * (std::lerp(light, heavy, heft) - 1.0f),
                      std::max(glm::length(m_ahead), most));
    m_since = 0.0f;
}

void DrawnMomentum::ComeBack(Vec3 way, Mover mover, bool strikes, float seconds)
{
    // seconds for which the fighter stands there, and in which the body comes back with some steps, makes room for the
    // opponent, and gives way to one who holds or strikes it; metres between the hips of two fighters who have room
    constexpr float standing = 0.2f, steps = 0.4f, aside = 0.2f, atOnce = 0.12f, apart = 1.25f;
    m_since += seconds;
    const bool isFree = mover == Mover::Legs, isCrowded = glm::length(way - m_ahead) < apart;
    if (isFree && !isCrowded && (strikes || m_since < standing)) return;
    m_ahead = SmoothDamp(m_ahead, Vec3(0.0f), m_returning, !isFree ? atOnce : isCrowded ? aside : steps, seconds);
}

void DrawnMomentum::Follow(const PlayedClip& own, Vec3 goal, Mover mover, float seconds)
{
    const Vec3 way = goal - std::exchange(m_goal, goal), before = m_place;
    const std::optional<float> untilBlow = UntilBlow(own);
    if (mover == Mover::Opponent) {
        constexpr float late = 0.05f; // seconds in which the body comes to where the opponent has it
        m_place = goal + (m_place + way - goal) * std::exp(-seconds / late);
        m_speed = (m_place - before) / seconds;
    } else if (untilBlow) {
        // seconds in which a striker is where the blow needs the body: at most, at least, and as a part of those left
        constexpr float calmly = 0.13f, atOnce = 0.02f, part = 0.45f;
        Vec3 closing = m_speed - way / seconds;
        m_place = goal + SmoothDamp(m_place + way - goal, Vec3(0.0f), closing,
                                    std::clamp(part * *untilBlow, atOnce, calmly), seconds);
        m_speed = (m_place - before) / seconds;
    } else {
        // seconds by which the lightest and the heaviest bodies are later than in the fight, and those that a blow
        // drives
        constexpr float light = 0.08f, heavy = 0.13f, driven = 0.11f;
        m_place = SmoothDamp(m_place, goal, m_speed, mover == Mover::Blow ? driven : std::lerp(light, heavy, own.heft),
                             seconds);
    }
}

void DrawnMomentum::Brace(const PlayedClip& own, eCharacterColors kind, Vec3 push, float seconds)
{
    // metres a second that legs gain in a second with all their strength; metres a second from which the body leans
    constexpr float strongest = 30.0f, walking = 0.8f;
    const DriveManner manner = DriveOf(kind);
    const float effort = std::min(glm::length(push) / strongest, 1.0f);
    const float ahead = glm::smoothstep(0.0f, walking, glm::dot(m_speed, own.figure.Forward()));
    constexpr float secondsToSink = 0.07f;
    constexpr float swings = 2.2f, damping = 0.45f; // of the shoulders, which swing on
    m_sunk = SmoothDamp(m_sunk, manner.sink * effort, m_sinking, secondsToSink, seconds);
    m_lean = SwingTo(m_lean, manner.lean * effort * ahead, m_leaning, swings, damping, seconds);
    constexpr float least = 0.002f; // metres that are too few to be seen
    if (m_sunk > least) LeanBy(own.figure, {0.0f, -m_sunk, 0.0f});
    if (std::abs(m_lean) > least) BendTrunk(own.figure, own.figure.Forward() * m_lean);
}
