#include "fight/presentation/DrawnReaction.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/Holds.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>
#include <utility>

/// The name of the reaction to a blow with this limb against this spot. Elbows swing, and so turn a head aside; fists
/// come straight.
static std::string ReactionTo(const ClipBlow& blow, bool isHard)
{
    const std::string& spot = blow.partnerSpot;
    const bool isFist = blow.limb.starts_with("Hand");
    if (spot.starts_with("Chest")) return isFist ? "Chest" : "Rammed";
    if (spot.starts_with("Spine") || spot.starts_with("Hips")) return "Belly";
    if (spot.starts_with("Thigh") || spot.starts_with("Shin")) return "Leg";
    if (!isFist) return "Swung";
    return isHard ? "Thrown" : blow.limb.ends_with('L') ? "HeadL" : "HeadR";
}

/// Whether the opponent steps up to seize or kick the fighter.
static bool IsReachedFor(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.opControlsScript->currentMove;
    return move && move->m_reversalType == eReversalResult::INIT_1 && !move->hitConfirmOnStrike;
}

void DrawnReaction::BelongTo(const ControlsScript& fighter)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (!m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton())) return;
    m_share = 0.0f;
    const auto& details = fighter.m_CharacterDetailsRef;
    const eCharacterColors kind = details ? details->m_characterColors : eCharacterColors::TECHNICAL;
    const std::string folder = "animations/reactions/" + std::string(EnumText(kind)) + "/";
    for (const char* name : {"Belly", "Block", "Chest", "HeadL", "HeadR", "Leg", "Rammed", "Swung", "Thrown"})
        m_clips[name] = Resources::Load<Clip>(folder + name);
}

void DrawnReaction::Begin(const std::string& clip, const PlayedClip& struck, float pause)
{
    constexpr float light = 1.1f, heavy = 0.8f; // how fast the lightest and the heaviest wrestlers get back
    m_clip = m_clips[clip];
    m_isMirrored = struck.isMirrored;
    m_passed = -pause;
    m_begun = pressed;
    m_turned = clip == "Rammed" ? 0.0f : -pause; // the trunk folds around a sole or a shoulder already in the pause
    m_pace = std::lerp(light, heavy, struck.heft);
    m_before = std::exchange(m_share, 1.0f);
}

void DrawnReaction::Begin(const PlayedClip& struck, const PlayedClip& striker, bool isHard, float pause)
{
    m_isBlock = false;
    if (striker.clip.blows.empty()) return;
    // a blow can't throw the head back of a fighter whom an earlier one has bent double
    const bool staysBent = m_share > 0.0f && IsBentDouble(struck.figure);
    Begin(staysBent ? "Belly" : ReactionTo(striker.clip.blows.front(), isHard), struck, pause);
    if (staysBent) m_begun = given;
}

void DrawnReaction::BeginToBlock(const PlayedClip& struck)
{
    m_isBlock = true;
    Begin("Block", struck, 0.0f);
}

float DrawnReaction::At() const
{
    const float giving = m_begun + std::max(m_passed, 0.0f);
    return std::min(std::min(giving, given) + std::max(giving - given, 0.0f) * m_pace, m_clip->Length());
}

std::optional<eFace> DrawnReaction::Face() const
{
    return IsShown() ? EnumFrom<eFace>(m_clip->FaceAt(At() / m_clip->Length())) : std::nullopt;
}

void DrawnReaction::Draw(const ControlsScript& fighter, float seconds)
{
    BelongTo(fighter);
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_share <= 0.0f) return;
    // Fighters who are bent double and see the opponent come straighten up faster, or they would run their heads into
    // the opponent's chest.
    constexpr float hurry = 1.6f;
    m_turned += seconds;
    m_passed += IsReachedFor(fighter) && IsBentDouble(control.Object()) ? seconds * hurry : seconds;
    const auto& playing = control.currentAnimationData;
    const bool isHeld = playing && playing->clip && playing->clip->touches;
    const bool strikes = fighter.currentMove && !fighter.currentMove->hits.empty();
    const bool falls = fighter.currentState != PossibleStates::Stand;
    const bool isFree = !isHeld && (DrawnGuard::IsReeling(fighter) || DrawnGuard::IsWaiting(fighter) ||
                                    (m_isBlock && fighter.isBlocking));
    // Seconds in which the fighter takes the guard again at the end, or before that does something else. There is more
    // time for this while the opponent does nothing; blows, holds and falls need the clip's own pose soon.
    constexpr float secondsToGuard = 0.3f, secondsInPeace = 0.38f, secondsToAct = 0.22f, secondsToHurry = 0.13f;
    const bool hurries = isHeld || strikes || falls, isAttacked = fighter.opControlsScript->currentMove != nullptr;
    const float secondsToEnd = isFree       ? secondsToGuard
                               : hurries    ? secondsToHurry
                               : isAttacked ? secondsToAct
                                            : secondsInPeace;
    const bool isOver = m_clip->Length() - At() < secondsToGuard * m_pace;
    if (!isFree || isOver) m_share = std::max(m_share - seconds / secondsToEnd, 0.0f);
    m_layer.BlendTowards(*m_clip, At() / m_clip->Length(), m_isMirrored, glm::smoothstep(0.0f, 1.0f, m_share));
    // seconds in which a body that is still bent by an earlier blow goes over to this reaction, instead of rising first
    constexpr float secondsToGoOn = 0.11f;
    if (m_turned < secondsToGoOn && m_before > 0.0f)
        m_layer.TurnToKept(m_before * (1.0f - glm::smoothstep(0.0f, secondsToGoOn, m_turned)));
    else
        m_layer.StorePose();
}
