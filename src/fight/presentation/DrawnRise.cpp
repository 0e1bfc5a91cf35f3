#include "fight/presentation/DrawnRise.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/Holds.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace {

constexpr float hard = 0.45f;   // effort from which on a fighter gets up in stops
constexpr float inFight = 1.1f; // seconds that it takes in the fight

/// The clips with which a fighter can get up, the best first.
std::vector<std::string> WaysUp(const ControlsScript& fighter, const DrawnRise::Start& start, bool isHard, size_t count)
{
    const std::string folder = isHard ? "recoveries/" : "rises/";
    if (!start.side.empty()) return {folder + std::string(start.side)};
    if (isHard) return {folder + std::string(start.hurts), folder + "Back", folder + "Head"};
    const auto& details = fighter.m_CharacterDetailsRef;
    const std::string own = folder + std::string(details ? EnumText(details->m_characterColors) : "TECHNICAL");
    return count % 2 == 0 ? std::vector{own, folder + "Rock"} : std::vector{folder + "Rock", own};
}

}

void DrawnRise::Begin(const ControlsScript& fighter, const Start& start)
{
    const std::vector<std::string> ways = WaysUp(fighter, start, m_effort > hard, m_count++);
    const auto way = std::ranges::find_if(ways, [&](const std::string& name) { return name != m_last; });
    m_last = way == ways.end() ? ways.front() : *way;
    m_clip = Resources::Load<Clip>("animations/" + m_last);
    m_place = 0.0f;
    m_share = start.isDrawn ? 1.0f : 0.01f; // a body that lies on its face must not be drawn on the way from the back
    m_hasRisen = false;
}

void DrawnRise::Follow(const ControlsScript& fighter, const PlayedClip& own, const Start& start, float untilRise,
                       float tiredness, float seconds)
{
    const bool isRising = DrawnGuard::IsRising(fighter), wasRising = std::exchange(m_isRising, isRising);
    if (!IsShown() || (isRising && m_hasRisen)) {
        constexpr float ofWeight = 0.55f, ofTiredness = 0.75f;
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
        constexpr float sooner = -0.1f, latest = 0.35f, least = 0.6f;
        const float left = isRising ? (1.0f - own.place) * inFight : untilRise + inFight;
        m_pace = (1.0f - m_place) / std::max(left + std::lerp(sooner, latest, m_effort), (1.0f - m_place) * least);
    }
    if (m_place < 1.0f) m_place = std::min(m_place + m_pace * seconds, 1.0f);
    // seconds in which the fighter is drawn on the way up, takes the guard at the end, or acts before that
    constexpr float secondsToBegin = 0.16f, secondsToGuard = 0.3f, tired = 0.3f, secondsToAct = 0.2f;
    const bool isFree = isRising || isLying || DrawnGuard::IsWaiting(fighter);
    m_share = !isFree          ? Towards(m_share, 0.0f, seconds / secondsToAct)
              : m_place < 1.0f ? Towards(m_share, 1.0f, seconds / secondsToBegin)
                               : Towards(m_share, 0.0f, seconds / (secondsToGuard + tired * m_effort));
}

void DrawnRise::Lay(ClipLayer& layer, bool isMirrored) const
{
    if (IsShown()) layer.Lay(*m_clip, m_place, isMirrored, glm::smoothstep(0.0f, 1.0f, m_share));
}
