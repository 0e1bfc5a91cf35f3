/*
 * Once a frame, Draw looks for a fighter whose current move belongs to the ladder, and from the
 * changes of that move counts the kicks of this climb. The count picks the clips in which both
 * fighters are drawn, and sets how far Rock tips the ladder and the climber. So Draw has to come
 * first: Rock reads the move, the count and the climber that it leaves behind. Hang needs none of
 * these, and measures the body of whoever holds the ladder.
 */
#include "fight/presentation/DrawnClimb.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/DrawnLadder.h"
#include "fight/presentation/Limb.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int ways = 4; // in which a climber answers, one after the other

/// The move of a fighter who clings to the ladder, or kicks from there; null for anybody else.
const MoveInfo* MoveOnLadder(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    const bool isThere =
        move && move->m_sourceLoopType == eLoopType::LADDER_VORK && move->animationClip &&
        (move->m_reversalType == eReversalResult::LOOP || move->m_reversalType == eReversalResult::LOOP_DAMAGE) &&
        move->animationClip->touches && move->animationClip->touches->isAttacker;
    return isThere ? move.Get() : nullptr;
}

/// Turns an object about an axis through a point of the world.
void TurnAround(SceneObject& object, Vec3 point, const Quat& turn)
{
    object.SetPosition(point + turn * (object.Position() - point));
    object.SetRotation(turn * object.Rotation());
}

}

void DrawnClimb::Begin(const MoveInfo* move)
{
    // The same pointer means that the move still runs, so a kick that lasts many frames counts
    // once.
    const MoveInfo* before = std::exchange(m_move, move);
    if (before == move) return;
    // A change during a climb keeps `m_first`; only a new climb flips it.
    if (before)
        m_clips.Change();
    else
        m_first = 1 - m_first;
    const bool isKicking = move && move->m_reversalType == eReversalResult::LOOP_DAMAGE,
               hasKicked = std::exchange(m_isKicking, isKicking);
    // A kick counts when it gives way to another move, so its own clip doesn't change halfway.
    m_kicks = !move ? 0 : hasKicked ? m_kicks + 1 : m_kicks;
}

PlayedPair DrawnClimb::Draw(const PlayedPair& played, const ClipsInTurn::Fighters& fighters, float seconds)
{
    m_clips.BelongTo(played, fighters);
    const MoveInfo* move = nullptr;
    for (size_t i = 0; i < played.size(); ++i) {
        if (const MoveInfo* own = MoveOnLadder(*fighters[i])) {
            move = own;
            m_climber = i;
        }
    }
    Begin(move);
    // With `m_first` 1, the answers run 1, 2, 3, 0 as the kicks go from 0 to 3.
    return m_clips.Draw(played, move ? std::optional((m_first + m_kicks) % ways) : std::nullopt, seconds);
}

void DrawnClimb::Rock(SceneObject& ladder, const PlayedPair& played, float seconds)
{
    // degrees to each side, at first and after many kicks; degrees a second by which this changes; swings a second
    constexpr float first = 1.2f, more = 1.3f, most = 6.0f, growth = 8.0f, pace = 0.85f;
    // Three kicks give 1.2 + 3 * 1.3 = 5.1 degrees, and from the fourth on the limit of 6 holds.
    // After the climb, the width shrinks to 0 within 0.75 seconds, and `m_climber` still tells
    // whose hips to turn.
    m_width =
        Towards(m_width, m_move ? std::min(first + more * static_cast<float>(m_kicks), most) : 0.0f, growth * seconds);
    if (m_width <= 0.0f) return;
    m_phase = std::fmod(m_phase + 2.0f * Pi * pace * seconds, 2.0f * Pi);
    const SceneObject *foot = ladder.FindDeep("SideFoot"), *leaning = ladder.FindDeep("Leaning");
    SceneObject* hips = played[m_climber].figure.FindDeep("Hips");
    if (!foot || !leaning || !hips) return;
    constexpr float length = 2.0f; // metres, of the half that leans
    const Vec3 near = foot->Parent()->ToWorld(foot->LocalPosition() * Vec3(0.0f, 1.0f, 1.0f)),
               far = leaning->ToWorld({0.0f, -length, 0.0f});
    const float angle = Radians(m_width) * std::sin(m_phase);
    const Vec3 ahead = glm::normalize((far - near) * Vec3(1.0f, 0.0f, 1.0f)), up(0.0f, 1.0f, 0.0f);
    const Quat turn = glm::angleAxis(angle, glm::cross(up, ahead));
    // A positive angle tips the ladder towards `far`, so it turns about that foot and the near one
    // lifts; a negative angle does the reverse. At 0 both turns are nothing, so the change of
    // pivot causes no jump.
    for (SceneObject* object : {&ladder, hips}) TurnAround(*object, angle > 0.0f ? far : near, turn);
}

void DrawnClimb::Hang(SceneObject& prize, const PlayedPair& played, float seconds)
{
    constexpr float rung = 0.9f, sole = 0.08f, fingers = 0.17f; // metres: where climbers stand, and beyond both joints
    constexpr float gap = 0.25f, secondsToMove = 0.3f;
    const SceneObject* end = prize.FindDeep("CarriedEnd");
    for (const PlayedClip& fighter : played) {
        const Limb arm(fighter.figure, "HandR"), leg(fighter.figure, "FootR");
        if (!end || !arm || !leg || !HasLadderInHands(fighter)) continue;
        const float trunk = glm::distance(arm.upper->Position(), leg.upper->Position());
        // The height is measured before the shift below, so the prize must be back at its usual
        // place on each call, or the shifts would add up.
        m_raisedTo = rung + sole + leg.Length() + trunk + arm.Length() + fingers + gap - end->Position().y;
    }
    m_raised = SmoothDamp(m_raised, m_raisedTo, m_raisingSpeed, secondsToMove, seconds);
    prize.SetPosition(prize.Position() + Vec3(0.0f, m_raised, 0.0f));
}
