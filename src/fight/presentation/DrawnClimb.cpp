#include "fight/presentation/DrawnClimb.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"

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

std::shared_ptr<Clip> DrawnClimb::ClipFor(const PlayedClip& played) const
{
    const std::string& name = (played.source ? *played.source : played.clip).Name();
    const size_t end = std::min(name.rfind("Action"), name.rfind("Reaction"));
    if (!m_move || end == std::string::npos) return nullptr;
    const std::string wanted = name.substr(0, end) + std::to_string((m_first + m_kicks) % ways) + name.substr(end);
    const auto found = std::ranges::find(m_clips, wanted, [](const auto& clip) { return clip->Name(); });
    return found == m_clips.end() ? nullptr : *found;
}

void DrawnClimb::Begin(const MoveInfo* move)
{
    const MoveInfo* before = std::exchange(m_move, move);
    if (before == move) return;
    if (before)
        m_left = 1.0f;
    else
        m_first = 1 - m_first;
    const bool isKicking = move && move->m_reversalType == eReversalResult::LOOP_DAMAGE,
               hasKicked = std::exchange(m_isKicking, isKicking);
    m_kicks = !move ? 0 : hasKicked ? m_kicks + 1 : m_kicks;
}

PlayedPair DrawnClimb::Draw(const PlayedPair& played, const Fighters& fighters, float seconds)
{
    const MoveInfo* move = nullptr;
    for (size_t i = 0; i < played.size(); ++i) {
        const auto& skeleton = fighters[i]->myMoveSetScript->animatorControl->animator->FigureSkeleton();
        // no later frame waits for these clips
        if (m_layers[i].BelongTo(played[i].figure, skeleton) && m_clips.empty())
            m_clips = Resources::LoadAll<Clip>("animations/rungs");
        if (const MoveInfo* own = MoveOnLadder(*fighters[i])) {
            move = own;
            m_climber = i;
        }
    }
    Begin(move);
    constexpr float secondsToChange = 0.16f;
    m_left = Towards(m_left, 0.0f, seconds / secondsToChange);
    if (!move && m_left <= 0.0f) return played;

    const auto draw = [&](size_t i) {
        const PlayedClip& own = played[i];
        const std::shared_ptr<Clip> clip = ClipFor(own);
        if (clip) m_layers[i].Lay(*clip, own.place, own.isMirrored, 1.0f);
        if (m_left > 0.0f)
            m_layers[i].TurnToKept(glm::smoothstep(0.0f, 1.0f, m_left));
        else
            m_layers[i].Keep();
        return clip ? PlayedClip{.figure = own.figure,
                                 .clip = *clip,
                                 .place = own.place,
                                 .isMirrored = own.isMirrored,
                                 .hipHeight = own.hipHeight,
                                 .weight = own.weight,
                                 .heft = own.heft}
                    : own;
    };
    return {draw(0), draw(1)};
}

void DrawnClimb::Rock(SceneObject& ladder, const PlayedPair& played, float seconds)
{
    // degrees to each side, at first and after many kicks; degrees a second by which this changes; swings a second
    constexpr float first = 1.2f, more = 1.3f, most = 6.0f, growth = 8.0f, pace = 0.85f;
    m_width =
        Towards(m_width, m_move ? std::min(first + more * static_cast<float>(m_kicks), most) : 0.0f, growth * seconds);
    if (m_width <= 0.0f) return;
    m_phase = std::fmod(m_phase + 2.0f * Pi * pace * seconds, 2.0f * Pi);
    const SceneObject *foot = ladder.FindDeep("SideFoot"), *leaning = ladder.FindDeep("Leaning");
    SceneObject* hips = played[m_climber].figure.FindDeep("Hips");
    if (!foot || !leaning || !hips) return;
    constexpr float length = 1.7f; // metres, of the half that leans
    const Vec3 near = foot->Parent()->ToWorld(foot->LocalPosition() * Vec3(0.0f, 1.0f, 1.0f)),
               far = leaning->ToWorld({0.0f, -length, 0.0f});
    const float angle = Radians(m_width) * std::sin(m_phase);
    const Vec3 ahead = glm::normalize((far - near) * Vec3(1.0f, 0.0f, 1.0f)), up(0.0f, 1.0f, 0.0f);
    const Quat turn = glm::angleAxis(angle, glm::cross(up, ahead));
    for (SceneObject* object : {&ladder, hips}) TurnAround(*object, angle > 0.0f ? far : near, turn);
}
