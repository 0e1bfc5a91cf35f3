#include "fight/presentation/DrawnFighter.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/LivingFace.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

namespace {

float HeftOf(const ControlsScript& fighter)
{
    constexpr float light = 160.0f, heavy = 240.0f; // pounds
    return std::clamp((fighter.myInfo->physics.weight - light) / (heavy - light), 0.0f, 1.0f);
}

eCharacterColors KindOf(const ControlsScript& fighter)
{
    const auto& details = fighter.m_CharacterDetailsRef;
    return details ? details->m_characterColors : eCharacterColors::MAX;
}

/// The clip of the move that the fighter is drawn in, as its file has it.
const Clip* SourceOf(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    return move && fighter.myMoveSetScript->IsAnimationPlaying(move->name) ? move->animationClip.get() : nullptr;
}

/// Whether a clip has begun at once, instead of blending in. This happens when a fighter is struck, since the clip of
/// the guard or the blow must then end immediately. If the next blow strikes the same place, the same clip begins
/// again.
bool HasBegunAtOnce(const PlayedClip& played, const DrawnFighter::Course& before)
{
    const bool beginsAgain = !played.clip.IsLooping() && played.place < before.place;
    return (before.clip != &played.clip || beginsAgain) && played.weight == 1.0f;
}

/// Whether the fighter has begun to do something else than to strike or to hold. The fight changes these poses within
/// a twentieth or a tenth of a second, so that arms would flick.
bool HasTurnedTo(const PlayedClip& played, const DrawnFighter::Course& before)
{
    return before.clip != &played.clip && played.weight < 1.0f && !played.clip.touches && played.clip.blows.empty();
}

/// Whether the figure's own feet carry it. A fighter who gets up doesn't stand yet, though the fight says so.
bool IsOnFeet(const PlayedClip& played) { return played.CarriedShare() <= 0.0f && played.HasHipsUp(); }

/// Whether the fighter lies on the mat or has just dodged, so that no blow should land.
bool CantBeStruck(const ControlsScript& fighter)
{
    return fighter.currentMove ? fighter.currentMove->m_IsInDodge : fighter.currentState == PossibleStates::Down;
}

HitStrengh StrengthOf(const ControlsScript& striker)
{
    const Ptr<MoveInfo>& move = striker.currentMove;
    return move && !move->hits.empty() ? move->hits.front()->hitStrength : HitStrengh::Medium;
}

/// The force of the fighter's present blow: 1 for a medium one between equally heavy fighters. Heavier fighters strike
/// harder, and a block takes a part of the force away.
float ForceOf(const ControlsScript& striker)
{
    constexpr float light = 0.7f, heavy = 1.4f, blocked = 0.6f;
    const ControlsScript& struck = *striker.opControlsScript;
    const HitStrengh strength = StrengthOf(striker);
    const float force = strength == HitStrengh::Weak ? light : strength == HitStrengh::Heavy ? heavy : 1.0f;
    const float heavier = striker.myInfo->physics.weight / struck.myInfo->physics.weight;
    // The blow that opens a special makes up for the struck fighter's clip, which only begins with it.
    const bool isOpening = striker.currentMove && striker.currentMove->m_reversalType == eReversalResult::INIT_1;
    constexpr float opening = 2.0f;
    return force * heavier * heavier * (struck.isBlocking ? blocked : isOpening ? opening : 1.0f);
}

/// How tired the fighter is: from 0 for a fresh one to 1 for an exhausted one.
float TirednessOf(const ControlsScript& fighter)
{
    constexpr float exhausted = 0.35f; // the part of the full health at which a fighter is exhausted
    if (!fighter.m_healthManager) return 0.0f;
    return 1.0f - glm::smoothstep(exhausted, 1.0f, fighter.m_healthManager->FactorHealth());
}

/// Whether the opponent reverses the fighter's special.
bool IsReversed(const ControlsScript& fighter)
{
    return fighter.currentMove && fighter.currentMove->m_reversalType == eReversalResult::REVERSE;
}

/// Whether the opponent wears the fighter down before a special, or hasn't seized the dazed fighter for it yet.
/// `drawn`: the clip in which the fighter is drawn.
bool IsWornDown(const ActingFighter& own, const PlayedClip& drawn, bool isDazed)
{
    using enum eReversalResult;
    const Ptr<MoveInfo>& attack = own.script.opControlsScript->currentMove;
    const eReversalResult part = attack ? attack->m_reversalType : SUCCESS;
    // it isn't decided yet which special follows, or somebody is held on the mat or climbs the ladder
    const Ptr<Card> card = own.script.opControlsScript->GetCurrentCard();
    const bool isOnLadder = card && card->m_isMatchSpecificMove == eMatchType::LADDER;
    if (part == LOOP || part == LOOP_DAMAGE || isOnLadder) return own.clip.IsDazed();
    const bool isTakenDown = part == INIT_1 && attack->m_isPinType;
    const bool isBeforeSpecial = (part == INIT_1 && !isTakenDown) || part == INIT_2 || IsReversed(own.script);
    return drawn.IsVictim() && drawn.CarriedShare() <= 0.0f && (isDazed || isBeforeSpecial);
}

/// Whether the fighter has thrown the opponent on the mat in this clip, and recovers from the effort.
bool HasThrown(const PlayedClip& played)
{
    if (!played.clip.touches || !played.clip.touches->isAttacker) return false;
    const float now = played.place * played.clip.Length();
    return std::ranges::any_of(played.Impacts(),
                               [&](const ClipEvent& event) { return event.function == "OnLand" && event.time < now; });
}

float BreathOf(const ControlsScript& fighter, const PlayedClip& played)
{
    if (HasThrown(played) || fighter.outroPlayed) return DrawnBreath::gasping;
    if (!played.clip.IsLooping() && played.place >= 1.0f) return DrawnBreath::calm;
    if (played.IsAttacker() && played.clip.IsLooping()) return DrawnBreath::gasping; // holds and pins are hard work
    const bool isFree = !fighter.currentMove || DrawnGuard::IsWatching(fighter);
    const bool waits = isFree && fighter.currentState == PossibleStates::Stand && IsOnFeet(played);
    return waits ? DrawnBreath::gasping * TirednessOf(fighter) : DrawnBreath::none;
}

/// Whether the fighter only stands there, and may look around or beckon.
bool IsIdle(const ControlsScript& fighter)
{
    const MoveSetScript& moves = *fighter.myMoveSetScript;
    return !fighter.currentMove && !fighter.stun.m_isInStunAnim && moves.IsBasicMovePlaying(*moves.basicMoves->idle);
}

/// `isFree`: whether the fighter's own feet carry the body, and nobody holds it.
DrawnMomentum::Mover MoverOf(const ControlsScript& fighter, bool isFree)
{
    using enum DrawnMomentum::Mover;
    return !isFree ? Opponent : DrawnGuard::IsReeling(fighter) ? Blow : Legs;
}

/// Seconds for which both fighters stand still when the present blow lands. The parts that lead to a special, and
/// reversals, go on at once.
float PauseOf(const ControlsScript& striker)
{
    using enum eReversalResult;
    const eReversalResult part = striker.currentMove ? striker.currentMove->m_reversalType : NONE;
    const bool goesOn = part == INIT_1 || part == INIT_2 || part == REACTION_REVERSE;
    return goesOn || striker.opControlsScript->isBlocking ? 0.0f : striker.GetHitFreezingTime(StrengthOf(striker));
}

Ruling RulingOn(const ControlsScript& striker)
{
    using enum Ruling::Outcome;
    const ControlsScript& struck = *striker.opControlsScript;
    const Ptr<MoveInfo>& move = striker.currentMove;
    const bool hasCounted = move && (move->hitConfirmOnStrike || move->hitConfirmOnBlock);
    const auto spent = move ? std::ranges::count_if(move->hits, &Hit::disabled) : 0;
    return {.isBlocked = struck.isBlocking,
            .force = ForceOf(striker),
            .pause = PauseOf(striker),
            .outcome = hasCounted                      ? Counted
                       : spent || CantBeStruck(struck) ? None
                                                       : Open,
            .hits = move ? static_cast<int>(move->hits.size()) : 0,
            .counted = hasCounted ? static_cast<int>(spent) : 0};
}

}

std::optional<ActingFighter> ActingFighter::Of(const ControlsScript* fighter)
{
    // whether the fighter has an opponent yet, since the two aren't ready in the same frame
    const bool hasOpponent = fighter && fighter->opControlsScript;
    const AnimatorControl* control =
        hasOpponent && fighter->myMoveSetScript ? fighter->myMoveSetScript->animatorControl.Get() : nullptr;
    if (!control || !control->currentAnimationData || !control->animator->FigureSkeleton()) return std::nullopt;
    const auto& clip = control->currentAnimationData->clip;
    if (!clip) return std::nullopt;
    const Animator& animator = *control->animator;
    return ActingFighter{*fighter,
                         {.figure = control->Object(),
                          .clip = *clip,
                          .place = control->GetCurrentClipPosition(),
                          .isMirrored = control->currentMirror,
                          .hipHeight = animator.FigureSkeleton()->HipHeight(),
                          .weight = animator.IsInTransition() ? animator.Transition().progress : 1.0f,
                          .heft = HeftOf(*fighter),
                          .source = SourceOf(*fighter)}};
}

std::optional<ActingFighter> DrawnFighter::Acting(const ControlsScript* fighter)
{
    const auto played = ActingFighter::Of(fighter);
    if (!played) return std::nullopt;
    return ActingFighter{played->script, m_strike.Shown(played->script, played->clip)};
}

void DrawnFighter::NoteStep(const ControlsScript* fighter)
{
    const auto own = Acting(fighter);
    m_before = own ? Course{&own->clip.clip, own->clip.place, own->clip.weight} : Course();
}

void DrawnFighter::Begin(const std::optional<ActingFighter>& own)
{
    if (!own || m_start.Follow(HasBegunAtOnce(own->clip, m_before))) m_guard.Leave();
}

void DrawnFighter::TakePose(const ActingFighter& own, const ActingFighter& opponent, bool hasLanded)
{
    m_guard.Draw(own.script, Time::Delta(), m_strike.Has(own.clip.clip));
    m_strike.KeepBack(own.clip, opponent.clip, Time::Delta());
    m_strike.Draw(DrawnClip(own));
    m_reaction.Draw(own.script, Time::Delta());
    m_entrance.Draw(own.script, DrawnClip(own), Time::Delta());
    m_lying.Draw(own.script, own.clip, opponent.clip, hasLanded, TirednessOf(own.script), Time::Delta());
}

DrawnWait::Fighter DrawnFighter::Waiter(const ActingFighter& own, const ActingFighter& opponent,
                                        const DrawnFighter& other) const
{
    const bool isIdle = DrawnGuard::IsWaiting(own.script) && !m_reaction.IsShown() && !m_lying.IsRising(),
               isLeftAlone = !opponent.script.currentMove;
    const auto& blows = opponent.clip.clip.blows;
    const bool isThreatened = isIdle && !isLeftAlone && !opponent.clip.clip.touches && !blows.empty();
    const float untilBlow = isThreatened ? blows[0].time - opponent.clip.place * opponent.clip.clip.Length() : 0.0f;
    // fighters who block, or see the opponent taunt or cheer, shift their weight, but neither step nor feint; so do
    // winners who hold their last pose
    constexpr float held = 0.6f; // position in the clip of a victory
    const Ptr<MoveInfo>& move = opponent.script.currentMove;
    const bool isTaunted = move && move->m_basicType == eBasicMoveType::TAUNT,
               isWatching = isIdle && (isTaunted || opponent.script.outroPlayed),
               isOnGuard = own.script.isBlocking && !own.script.currentMove && !m_reaction.IsShown(),
               hasCheered = own.script.outroPlayed && own.clip.place > held;
    DrawnWait::Manner manner = DrawnWait::MannerOf(own.script);
    if (isOnGuard || isWatching || hasCheered) manner.step = manner.feinting = 0.0f;
    return {.figure = own.clip.figure,
            .manner = manner,
            .isWaiting = isOnGuard || isWatching || hasCheered || (isIdle && isLeftAlone),
            .isThreatened = isThreatened,
            .untilBlow = untilBlow,
            .seesCharge = isIdle && other.m_charge.Growth() > 0.0f,
            .isReeling = DrawnGuard::IsReeling(own.script),
            .liveliness = isOnGuard ? 0.65f : 1.0f,
            .looksAhead = hasCheered,
            .hasTime = isIdle && !isLeftAlone,
            .tiredness = TirednessOf(own.script)};
}

void DrawnFighter::Move(const ActingFighter& own, const ActingFighter& opponent, const DrawnFighter& other)
{
    // arms that must stop a blow can't take their time
    const bool isInHurry = own.script.isBlocking && !opponent.clip.clip.blows.empty();
    if (HasTurnedTo(own.clip, m_before)) m_start.Begin(isInHurry ? DrawnStart::struck : DrawnStart::own);
    if (m_lying.HidesFight()) m_start.Begin(0.0f);
    constexpr float beginning = 0.05f; // seconds
    const bool isCheering = own.script.outroPlayed && own.clip.place * own.clip.clip.Length() < beginning;
    if (isCheering) m_start.Begin(DrawnStart::calm);
    // where the camera cuts to a fighter, the figure needs no time for the way to the first pose
    if (m_entrance.HasJustBegun() || (isCheering && ViewKeeper::IsCutting())) {
        m_start.Begin(0.0f);
        m_steady = {};
    }
    m_charge.Draw(own.script, own.clip, KindOf(own.script), Time::Delta());
    m_start.Soften(own.script, Time::Delta());
    m_pace.Draw(own.script, own.clip, other.m_pace, Time::Delta());
    m_breath.Draw(own.clip.figure, BreathOf(own.script, own.clip), Time::Delta());
}

PlayedClip DrawnFighter::DrawnClip(const ActingFighter& own) const
{
    PlayedClip drawn = own.clip;
    drawn.risen = m_lying.Risen();
    const float share = Time::StepFraction();
    if (m_before.clip == &drawn.clip && m_before.place <= drawn.place) {
        drawn.place = std::lerp(m_before.place, drawn.place, share);
        drawn.weight = std::lerp(m_before.weight, drawn.weight, share);
    }
    drawn.place = std::max(drawn.place - m_strike.Late() / drawn.clip.Length(), 0.0f);
    return drawn;
}

Ruling DrawnFighter::Strike(const ActingFighter& own, const PlayedPair& drawn, size_t which, DrawnFighter& other)
{
    const PlayedClip &clip = drawn[which], &struck = drawn[1 - which];
    m_isDazed = DrawnDaze::IsDazed(clip, struck, IsReversed(own.script));
    m_daze.Draw(clip.figure, DrawnWait::MannerOf(own.script),
                m_isDazed ? std::optional(TirednessOf(own.script)) : std::nullopt, Time::Delta());
    m_slump.Draw(clip, IsWornDown(own, clip, m_isDazed), Time::Delta());
    Ruling ruling = RulingOn(own.script);
    ruling.isLanding = m_landing.Follow(clip, ruling);
    if (!ruling.isLanding) return ruling;
    if (!ruling.isBlocked) ViewKeeper::CloseInForBlow(own.script);
    other.m_slump.TakeBlow();
    if (clip.clip.touches) return ruling;
    if (ruling.isBlocked) {
        other.m_reaction.BeginToBlock(struck);
        other.m_start.Begin(DrawnStart::struck);
    } else if (DrawnGuard::IsReeling(*own.script.opControlsScript)) {
        other.m_reaction.Begin(struck, clip, StrengthOf(own.script) == HitStrengh::Heavy, ruling.pause);
    }
    return ruling;
}

DrawnFighter::Threat DrawnFighter::ThreatNow(const PlayedClip& drawn) const
{
    if (const float charge = m_charge.Growth(); charge > 0.0f)
        return {charge, drawn.figure.FindDeep(drawn.OwnSide("HandR"))};
    if (drawn.clip.touches || drawn.clip.blows.empty()) return {};
    const ClipBlow& blow = drawn.clip.blows.front();
    constexpr float most = 0.6f; // of a blow that comes at once
    const float now = drawn.place * drawn.clip.Length() / blow.time;
    return {now < 1.0f ? most * now : 0.0f, drawn.figure.FindDeep(drawn.OwnSide(blow.limb))};
}

void DrawnFighter::Expect(const ActingFighter& own, const PlayedClip& striker, const Threat& threat, Ruling& ruling)
{
    const bool seesIt = IsIdle(own.script) && !m_reaction.IsShown() && !m_lying.IsRising();
    const eCharacterColors kind = KindOf(own.script);
    m_brace.Draw(own.clip.figure, kind, seesIt ? threat.size : 0.0f, threat.limb, Time::Delta());
    const std::optional<DrawnDodge::Blow> blow = DrawnDodge::BlowAt(own.script, striker);
    m_dodge.Draw(own.clip.figure, kind, blow, Time::Delta());
    if (blow && blow->misses && ruling.outcome != Ruling::Outcome::Counted) ruling.outcome = Ruling::Outcome::Dodged;
}

void DrawnFighter::GoOnFrom(const Lunge::Step& step)
{
    if (step.way == Vec3(0.0f)) return;
    m_momentum.GoOnFrom(step.way);
    m_feet.GoOnFrom(step);
}

void DrawnFighter::Stand(const ActingFighter& own, const PlayedClip& drawn, const PlayedClip& opponent,
                         const Ruling& ruling)
{
    const bool isStanding = own.script.currentState == PossibleStates::Stand && IsOnFeet(own.clip);
    const bool isHeld = own.clip.clip.touches || drawn.clip.touches || opponent.clip.touches;
    m_momentum.Draw(drawn, opponent.figure, KindOf(own.script), MoverOf(own.script, isStanding && !isHeld),
                    Time::Delta());
    m_feet.Draw(own.clip.figure, isStanding || m_isDazed, Time::Delta());
    m_slump.KeepBalance(Time::Delta());
    m_effort.Draw(drawn, KindOf(own.script), ruling.outcome == Ruling::Outcome::Counted, Time::Delta());
    m_swing.Draw(drawn, Time::Delta());
}

/// The eyes follow the opponent's head, or the limb that is a `threat`.
void DrawnFighter::ShowFace(const ActingFighter& own, const SceneObject& opponent, SceneObject* threat) const
{
    LivingFace* face = own.clip.figure.Get<LivingFace>();
    if (!face) return;
    const bool isFree = !own.clip.clip.touches && !threat && own.script.currentState == PossibleStates::Stand;
    const Camera* camera = Camera::Main();
    face->ShowTo(camera && isFree ? &camera->Object() : nullptr, Time::Delta());
    face->Watch(threat ? threat : opponent.FindDeep("Head"));
    constexpr float panting = 0.9f;
    face->SetTired(TirednessOf(own.script) > panting);
    face->Wear(m_isDazed               ? std::optional(eFace::Dazed)
               : m_reaction.IsShown()  ? m_reaction.Face()
               : m_entrance.IsShown()  ? m_entrance.Face()
               : m_announcement.Face() ? m_announcement.Face()
                                       : m_brace.Face());
}

void DrawnFighter::Settle(const PlayedClip& drawn, const Lunge& opponent)
{
    m_steady.BelongTo(drawn.figure);
    m_steady.Bend(drawn, opponent, Time::Delta());
}

void DrawnFighter::HoldStill(const ActingFighter& own) { m_pause.Draw(own.script, Time::Delta()); }

void DrawnFighter::Announce(const ActingFighter& own) { m_announcement.Draw(own.script, Time::Delta()); }
