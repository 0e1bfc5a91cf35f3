#include "fight/presentation/DrawnRise.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/Holds.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <utility>
#include <vector>

namespace {

constexpr float hard = 0.5f;    // effort from which on a fighter gets up in stops
constexpr float inFight = 1.1f; // seconds that it takes in the fight

/// How the fighter's class gets up. Nobody does so with a leap when it `isHard`.
std::string WayOfClass(const ControlsScript& fighter, bool isHard)
{
    const auto& details = fighter.m_CharacterDetailsRef;
    const eCharacterColors kind = details ? details->m_characterColors : eCharacterColors::TECHNICAL;
    return "rises/" +
           std::string(EnumText(isHard && kind == eCharacterColors::HIGHFLYER ? eCharacterColors::TECHNICAL : kind));
}

/// The clips with which a fighter can get up, the best first. `count` is different each time.
std::vector<std::string> WaysUp(const ControlsScript& fighter, const DrawnRise::Start& start, bool isHard, size_t count)
{
    const std::string folder = isHard ? "recoveries/" : "rises/";
    if (!start.side.empty()) return {folder + std::string(start.side)};
    const std::string own = WayOfClass(fighter, isHard),
                      other = isHard ? folder + std::string(start.hurts) : "rises/Rock";
    return count % 2 == 0 ? std::vector{own, other} : std::vector{other, own};
}

/// The position in a clip of `rises` if the fighter stops on the way: first on the mat, then on a knee.
float WithStops(float place)
{
    constexpr std::array<Vec2, 4> stops{{{0.0f, 0.0f}, {0.37f, 0.36f}, {0.66f, 0.63f}, {1.0f, 1.0f}}}; // time, position
    const auto next =
        std::ranges::find_if(stops.begin() + 1, stops.end() - 1, [&](Vec2 stop) { return stop.x > place; });
    const Vec2 from = *std::prev(next), to = *next;
    constexpr float slowing = 0.25f; // how far the body stops: 0 not at all, 1 completely
    const float steady = (place - from.x) / (to.x - from.x);
    return std::lerp(from.y, to.y, std::lerp(steady, glm::smoothstep(0.0f, 1.0f, steady), slowing));
}

}

void DrawnRise::Begin(const ControlsScript& fighter, const Start& start)
{
    const bool isHard = m_effort > hard;
    // the second fighter begins with another way than the first
    const std::vector<std::string> ways =
        WaysUp(fighter, start, isHard, m_count++ + static_cast<size_t>(fighter.playerNum));
    const auto way = std::ranges::find_if(ways, [&](const std::string& name) { return name != m_last; });
    m_last = way == ways.end() ? ways.front() : *way;
    m_clip = Resources::Load<Clip>("animations/" + m_last);
    m_stops = isHard && m_last.starts_with("rises/");
    m_place = 0.0f;
    constexpr float begun = 0.01f;
    // a body that lies on its face must not be drawn on the way from the back
    m_share = start.isDrawn ? 1.0f : begun;
    m_hasRisen = false;
}

void DrawnRise::Follow(const ControlsScript& fighter, const PlayedClip& own, const Start& start, float untilRise,
                       float tiredness, float seconds)
{
    const bool isRising = DrawnGuard::IsRising(fighter), wasRising = std::exchange(m_isRising, isRising);
    if (!IsShown() || (isRising && m_hasRisen)) {
        constexpr float ofWeight = 0.55f, ofTiredness = 0.65f;
        constexpr float earliest = 0.85f; // seconds by which the hardest rise begins earlier than the fight's
        m_effort = std::min(ofWeight * own.heft + ofTiredness * tiredness, 1.0f);
        const bool isEarly = untilRise >= 0.0f && m_effort > hard && untilRise < earliest * m_effort;
        if (!isRising && !isEarly) return;
        Begin(fighter, start);
    }
    m_hasRisen |= wasRising && !isRising;
    const bool isLying = untilRise >= 0.0f && !m_hasRisen;
    if (isRising || isLying) {
        // seconds by which the easiest and the hardest rise end later than the fight's; seconds that it takes at least
        constexpr float soonest = 0.08f, latest = 0.35f, least = 0.6f;
        const float left = isRising ? (1.0f - own.place) * inFight : untilRise + inFight;
        m_pace = (1.0f - m_place) / std::max(left + std::lerp(soonest, latest, m_effort), (1.0f - m_place) * least);
    }
    if (m_place < 1.0f) m_place = std::min(m_place + m_pace * seconds, 1.0f);
    // seconds in which the fighter is drawn on the way up, takes the guard at the end, or acts before that
    constexpr float secondsToBegin = 0.16f, secondsToGuard = 0.3f, tired = 0.3f, secondsToAct = 0.2f;
    // in the first frame after the fight's rise, the fighter doesn't wait yet
    const bool isFree = isRising || wasRising || isLying || DrawnGuard::IsWaiting(fighter);
    m_share = !isFree          ? Towards(m_share, 0.0f, seconds / secondsToAct)
              : m_place < 1.0f ? Towards(m_share, 1.0f, seconds / secondsToBegin)
                               : Towards(m_share, 0.0f, seconds / (secondsToGuard + tired * m_effort));
}

void DrawnRise::Lay(ClipLayer& layer, bool isMirrored) const
{
    if (IsShown())
        layer.BlendTowards(*m_clip, m_stops ? WithStops(m_place) : m_place, isMirrored,
                           glm::smoothstep(0.0f, 1.0f, m_share));
}
