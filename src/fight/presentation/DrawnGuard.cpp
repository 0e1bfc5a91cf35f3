#include "fight/presentation/DrawnGuard.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

/// How a fighter comes closer, leaps back, blocks, or waits until the opponent has got up. The fight always computes
/// with `fightClip`; the picture shows one of the clips in `folder` instead. Those in `other` take turns with them.
struct Gait
{
    std::string_view fightClip, folder;
    bool comesCloser = true;
    std::string_view other = folder;
};
constexpr std::array<Gait, 6> gaits{{{"moveForward", "walks"},
                                     {"DashForward", "dashes"},
                                     {"DashBack", "leaps", false},
                                     {"ChargeIn", "runs"},
                                     {"IdleHeavy", "watches", false, "circles"},
                                     {"blockingHighPose", "blocks", false}}};

std::string_view ClipOfGait(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    const MoveSetScript& moves = *fighter.myMoveSetScript;
    // A clip that is only blended out no longer tells how far the fighter has got.
    const auto plays = [&](std::string_view name) {
        return moves.animatorControl->IsPlaying(name) && moves.IsAnimationPlaying(name);
    };
    if (move) {
        // the clip of a new move begins one step later than the move
        if (!move->animationClip || !plays(move->name)) return "";
        const std::string_view clip = move->animationClip->Name();
        return clip != "IdleHeavy" || DrawnGuard::IsWatching(fighter) ? clip : "";
    }
    if (plays("standUp")) return moves.basicMoves->standUp->clip1->Name();
    for (const std::string_view clip : {"moveForward", "blockingHighPose"})
        if (plays(clip)) return clip;
    return "";
}

/// Whether the fighter walks or dashes on the spot, since the opponent's body is in the way.
bool IsStopped(const ControlsScript& fighter)
{
    constexpr float nearest = 1.25f; // metres between two fighters whose bodies stop each other
    const bool isCharging = fighter.currentMove && fighter.currentMove->m_basicType == eBasicMoveType::CHARGE;
    const auto gait = std::ranges::find(gaits, ClipOfGait(fighter), &Gait::fightClip);
    return !isCharging && gait != gaits.end() && gait->comesCloser &&
           glm::distance(fighter.Object().Position(), fighter.opControlsScript->Object().Position()) < nearest;
}

}

std::shared_ptr<Clip> DrawnGuard::ClipOf(eCharacterColors kind)
{
    return Resources::Load<Clip>("animations/guards/" + std::string(EnumText(kind)));
}

bool DrawnGuard::IsWaiting(const ControlsScript& fighter)
{
    return !fighter.currentMove && !fighter.stun.m_isInStunAnim && fighter.myMoveSetScript->IsAnimationPlaying("idle");
}

bool DrawnGuard::IsWatching(const ControlsScript& fighter)
{
    return fighter.currentMove && fighter.currentMove->m_standType == eStandUpType::IsStanding;
}

bool DrawnGuard::IsRising(const ControlsScript& fighter)
{
    const std::string_view clip = ClipOfGait(fighter);
    return clip == "StandUpBack" || clip == "KipUp";
}

bool DrawnGuard::IsReeling(const ControlsScript& fighter)
{
    return !fighter.currentMove && fighter.currentSubState == SubStates::Stunned &&
           fighter.currentState == PossibleStates::Stand;
}

void DrawnGuard::BelongTo(const ControlsScript& fighter)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_figure == &control.Object()) return;
    *this = {};
    m_figure = &control.Object();
    m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton());
    if (!fighter.m_CharacterDetailsRef) return;
    const eCharacterColors kind = fighter.m_CharacterDetailsRef->m_characterColors;
    m_clip = ClipOf(kind);
    const auto load = [&](std::string_view folder) {
        return Resources::Load<Clip>("animations/" + std::string(folder) + "/" + std::string(EnumText(kind)));
    };
    for (size_t i = 0; i < gaits.size(); ++i) {
        m_next[i] = load(gaits[i].folder);
        m_gaits[i] = load(gaits[i].other);
    }
    m_dares = {load("dares"), Resources::Load<Clip>("animations/dares/Points"),
               Resources::Load<Clip>("animations/dares/Loosens")};
    m_dare = m_dares.size() - 1; // so that the class's own is the next one
}

void DrawnGuard::Draw(const ControlsScript& fighter, float seconds, bool strikes)
{
    BelongTo(fighter);
    if (!m_clip) return;
    DrawGait(fighter, seconds);
    constexpr float secondsToTake = 0.3f, secondsIfStopped = 0.18f, secondsToLeave = 0.12f;
    m_share = IsStopped(fighter)              ? Towards(m_share, 1.0f, seconds / secondsIfStopped)
              : strikes || IsWaiting(fighter) ? Towards(m_share, 1.0f, seconds / secondsToTake)
                                              : std::max(m_share - seconds / secondsToLeave, 0.0f);
    if (m_share <= 0.0f) return;
    m_seconds = std::fmod(m_seconds + seconds, m_clip->Length());
    const float share = glm::smoothstep(0.0f, 1.0f, m_share);
    m_layer.BlendTowards(*m_clip, m_seconds / m_clip->Length(), fighter.myMoveSetScript->animatorControl->currentMirror,
                         share);
    DrawDare(fighter, seconds);
}

void DrawnGuard::DrawDare(const ControlsScript& fighter, float seconds)
{
    // seconds: the first player's patience; until the other one answers; and until the first one dares again
    constexpr float patience = 0.9f, answer = 1.8f, round = 3.6f;
    constexpr float secondsToBegin = 0.2f, secondsToEnd = 0.3f, secondsToAct = 0.1f;
    const bool areWaiting = IsWaiting(fighter) && IsWaiting(*fighter.opControlsScript) && !fighter.isBlocking;
    const float before = areWaiting ? std::exchange(m_waited, m_waited + seconds) : std::exchange(m_waited, 0.0f);
    const float first = fighter.playerNum == 2 ? patience + answer : patience;
    const auto turns = [&](float waited) { return std::floor((waited - first) / round); };
    if (areWaiting && m_waited >= first && turns(m_waited) != turns(before)) {
        m_dare = (m_dare + 1) % m_dares.size();
        m_dared = 0.0f;
    }
    const std::shared_ptr<Clip>& clip = m_dares[m_dare];
    if (!clip) return;
    m_dared += seconds;
    const bool dares = areWaiting && m_waited >= first && m_dared < clip->Length() - secondsToEnd;
    m_daring = Towards(m_daring, dares ? 1.0f : 0.0f,
                       seconds / (dares        ? secondsToBegin
                                  : areWaiting ? secondsToEnd
                                               : secondsToAct));
    m_layer.BlendTowards(*clip, std::min(m_dared / clip->Length(), 1.0f),
                         fighter.myMoveSetScript->animatorControl->currentMirror,
                         glm::smoothstep(0.0f, 1.0f, m_daring));
}

void DrawnGuard::DrawGait(const ControlsScript& fighter, float seconds)
{
    constexpr float secondsToChange = 0.16f, secondsToGuard = 0.3f;
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (const auto gait = std::ranges::find(gaits, ClipOfGait(fighter), &Gait::fightClip); gait != gaits.end()) {
        const size_t index = static_cast<size_t>(gait - gaits.begin());
        if (m_moving == 0.0f) std::swap(m_gaits[index], m_next[index]);
        m_gait = m_gaits[index];
        // the second fighter is half a step later, so that the two don't look like a mirror
        const float ahead = m_gait && m_gait->IsLooping() && fighter.playerNum == 2 ? 0.88f : 0.0f;
        const float place = m_gait ? control.GetCurrentClipTime() / m_gait->Length() + ahead : 0.0f;
        m_place = m_gait && m_gait->IsLooping() ? std::fmod(place, 1.0f) : std::min(place, 1.0f);
        m_moving = Towards(m_moving, 1.0f, seconds / secondsToChange);
    } else {
        // the last pose of a leap lasts until the guard has replaced it
        const bool lasts = m_gait && !m_gait->IsLooping() && IsWaiting(fighter);
        m_moving = Towards(m_moving, 0.0f, seconds / (lasts ? secondsToGuard : secondsToChange));
    }
    const float share = glm::smoothstep(0.0f, 1.0f, m_moving);
    if (m_gait && share > 0.0f) m_layer.BlendTowards(*m_gait, m_place, control.currentMirror, share);
}
