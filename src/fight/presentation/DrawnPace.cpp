#include "fight/presentation/DrawnPace.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/Limb.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

/// When the fighters of a clip strike or hold each other, or land on the mat: for the last time, and next. In seconds
/// from the clip's beginning.
struct TouchTimes
{
    float last = 0.0f, next = std::numeric_limits<float>::max();

    explicit TouchTimes(const PlayedClip& own)
    {
        const float now = own.place * own.clip.Length();
        const auto add = [&](float begin, float end) {
            last = std::max(last, end);
            if (end > now) next = std::min(next, std::max(begin, now));
        };
        for (const ClipEvent& event : own.Impacts())
            if (event.function == "OnHit" || event.function == "OnLand") add(event.time, event.time);
        for (const ClipBlow& blow : own.clip.blows) add(blow.time, blow.time);
        for (const Vec2& key : own.clip.ownSize)
            if (key.y < 1.0f) add(key.x, key.x);
        if (own.clip.touches)
            for (const ClipTouches::Grip& grip : own.clip.touches->grips) add(grip.begin, grip.end);
    }
};

/// Whether the fighter has let go of the opponent, and goes back to wait.
bool IsParting(const ControlsScript& fighter, const PlayedClip& own)
{
    if (DrawnGuard::IsWatching(fighter)) return true;
    const Ptr<MoveInfo>& move = fighter.currentMove;
    const bool isLast =
        move && (move->m_reversalType == eReversalResult::SUCCESS || move->m_reversalType == eReversalResult::COUNTER);
    return isLast && !move->IsWonPin() && own.IsAttacker() && own.place * own.clip.Length() > TouchTimes(own).last;
}

}

void DrawnPace::Note(const SceneObject& hips, float seconds)
{
    const float now = m_way.empty() ? 0.0f : m_way.back().hips.time + seconds;
    Moment moment;
    if (m_way.size() > 1 && m_way[1].hips.time < now - latest) {
        moment = std::move(m_way.front()); // its memory serves again
        m_way.pop_front();
    }
    moment.hips = {now, hips.Position(), hips.Rotation()};
    m_layer.Read(moment.joints);
    m_way.push_back(std::move(moment));
}

size_t DrawnPace::MomentAt(float time) const
{
    size_t i = m_way.size() - 1;
    while (i > 0 && m_way[i].hips.time > time) --i;
    return i;
}

DrawnPace::Hips DrawnPace::HipsAt(float time) const
{
    const size_t i = MomentAt(time);
    const Hips &before = m_way[i].hips, &after = m_way[std::min(i + 1, m_way.size() - 1)].hips;
    const float span = after.time - before.time;
    const float share = span > 0.0f ? std::clamp((time - before.time) / span, 0.0f, 1.0f) : 0.0f;
    return {time, glm::mix(before.place, after.place, share), glm::slerp(before.turn, after.turn, share)};
}

float DrawnPace::PaceNow(float heft) const
{
    // metres and radians a second that the lightest and the heaviest fighters move and turn at most; how many times as
    // slowly they rise; how fast a late figure catches up; seconds over which the speed is measured
    constexpr float light = 2.1f, heavy = 1.6f, lightTurn = 5.5f, heavyTurn = 4.4f, uphill = 1.6f, hurry = 1.5f,
                    span = 0.04f;
    const float end = m_way.back().hips.time - std::max(m_late - span / 2.0f, 0.0f);
    const Hips from = HipsAt(end - span), to = HipsAt(end);
    const Vec3 way = to.place - from.place;
    const float speed = glm::length(way * Vec3(1.0f, way.y > 0.0f ? uphill : 1.0f, 1.0f)) / span;
    const float turning = 2.0f * std::acos(std::min(std::abs(glm::dot(from.turn, to.turn)), 1.0f)) / span;
    const float effort =
        std::max(speed / std::lerp(light, heavy, heft), turning / std::lerp(lightTurn, heavyTurn, heft));
    return std::min(1.0f / std::max(effort, 0.001f), m_late > 0.0f ? hurry : 1.0f);
}

bool DrawnPace::Follow(const ControlsScript& fighter, const PlayedClip& own, const DrawnPace& opponent, float seconds)
{
    // seconds after the opponent has got up in which the fighter may still be on the way
    constexpr float longEnough = 0.5f;
    m_isParting = IsParting(fighter, own);
    m_since = m_isParting ? 0.0f : m_since + seconds;
    m_pace = PaceNow(own.heft);
    // Somebody whom the opponent lets go of rolls over in the opponent's time, or their legs would cross.
    const bool isLetGo = own.IsVictim() && opponent.m_isParting;
    const bool isWaiting = DrawnGuard::IsWaiting(fighter), isOnWay = m_isParting || (isWaiting && m_since < longEnough);
    if (isLetGo) {
        m_late = opponent.m_late;
        m_pace = 0.0f;
    } else if (isOnWay || m_pace > 1.0f) {
        m_late = std::clamp(m_late + (1.0f - m_pace) * seconds, 0.0f, latest);
    }
    m_isRising = !own.clip.touches && opponent.m_isParting;
    return isLetGo || isOnWay || m_isRising || isWaiting;
}

void DrawnPace::Draw(const ControlsScript& fighter, const PlayedClip& own, const DrawnPace& opponent, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton())) {
        m_way.clear();
        m_late = 0.0f;
    }
    SceneObject* hips = own.figure.FindDeep("Hips");
    if (!hips) return;
    if (seconds > 0.0f || m_way.empty()) Note(*hips, seconds);
    const bool isFree = Follow(fighter, own, opponent, seconds);
    const Hips &now = m_way.back().hips, then = HipsAt(now.time - m_late);
    // metres from the fight's place at which the figure has arrived; seconds in which it then takes the present pose,
    // and in which it does so at least and at most if the fighter has to act
    constexpr float near = 0.12f, slowest = 0.3f, calmly = 0.35f, atOnce = 0.12f, soon = 1.0f;
    const bool hasArrived = m_pace >= 1.0f && !m_isRising && glm::distance(then.place, now.place) < near;
    const float left = own.clip.touches ? TouchTimes(own).next - own.place * own.clip.Length() : atOnce;
    m_share = !isFree      ? m_share - std::max(m_share, slowest) * seconds / std::clamp(left, atOnce, soon)
              : hasArrived ? m_share - seconds / calmly
                           : Towards(m_share, 1.0f, seconds / calmly);
    if (m_late > 0.0f && m_share > 0.0f) return Show(own.figure, *hips, then, seconds);
    m_late = m_look = m_looking = 0.0f;
    m_share = 1.0f;
}

void DrawnPace::Show(const SceneObject& figure, SceneObject& hips, const Hips& then, float seconds)
{
    const size_t i = MomentAt(then.time);
    const Moment &before = m_way[i], &after = m_way[std::min(i + 1, m_way.size() - 1)], &present = m_way.back();
    const float span = after.hips.time - before.hips.time, share = glm::smoothstep(0.0f, 1.0f, m_share);
    m_layer.TurnTo(before.joints, 1.0f);
    if (span > 0.0f) m_layer.TurnTo(after.joints, (then.time - before.hips.time) / span);
    m_layer.TurnTo(present.joints, 1.0f - share);
    hips.SetPosition(glm::mix(present.hips.place, then.place, share));
    hips.SetRotation(glm::slerp(present.hips.turn, then.turn, share));
    LookAhead(figure, then, seconds);
}

/// Turns the head first to where the body turns, and then the shoulders.
void DrawnPace::LookAhead(const SceneObject& figure, const Hips& then, float seconds)
{
    // seconds by which the head is ahead of the hips, radians that this makes at most, seconds in which it gets there,
    // and the shares of chest and head; how upright the hips are at least, from 0 to 1
    constexpr float ahead = 0.25f, most = 1.0f, lag = 0.08f, ofChest = 0.3f, ofHead = 0.5f, upright = 0.7f;
    constexpr Vec3 up{0.0f, 1.0f, 0.0f}, front{0.0f, 0.0f, 1.0f};
    const Vec3 from = then.turn * front, to = HipsAt(std::min(then.time + ahead, m_way.back().hips.time)).turn * front;
    const float angle = std::atan2(glm::dot(glm::cross(from, to), up), glm::dot(from, to));
    SceneObject *chest = figure.FindDeep("Chest"), *head = figure.FindDeep("Head");
    if (!chest || !head) return;
    const float goal = (then.turn * up).y > upright ? std::clamp(angle, -most, most) * m_share : 0.0f;
    m_look = SmoothDamp(m_look, goal, m_looking, lag, seconds);
    TurnAbout(*chest, up, m_look * ofChest);
    TurnAbout(*head, up, m_look * ofHead);
}
