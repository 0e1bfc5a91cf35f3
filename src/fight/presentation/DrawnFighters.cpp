#include "fight/presentation/DrawnFighters.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/ArenaEvents.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnLadder.h"
#include "fight/presentation/LivingFace.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/QuickCharacterController.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>
#include <optional>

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

std::optional<PlayedClip> PlayedBy(const ControlsScript* fighter)
{
    // whether the fighter has an opponent yet, since the two aren't ready in the same frame
    const bool hasOpponent = fighter && fighter->opControlsScript;
    const AnimatorControl* control =
        hasOpponent && fighter->myMoveSetScript ? fighter->myMoveSetScript->animatorControl.Get() : nullptr;
    if (!control || !control->currentAnimationData || !control->animator->FigureSkeleton()) return std::nullopt;
    const auto& clip = control->currentAnimationData->clip;
    if (!clip) return std::nullopt;
    const Animator& animator = *control->animator;
    return PlayedClip{.figure = control->Object(),
                      .clip = *clip,
                      .place = control->GetCurrentClipPosition(),
                      .isMirrored = control->currentMirror,
                      .hipHeight = animator.FigureSkeleton()->HipHeight(),
                      .weight = animator.IsInTransition() ? animator.Transition().progress : 1.0f,
                      .heft = HeftOf(*fighter),
                      .source = SourceOf(*fighter)};
}

/// Returns the clip at the moment that is drawn now, which lies between the last two steps.
PlayedClip DrawnPart(PlayedClip played, const DrawnFighters::Course& before)
{
    const float share = Time::StepFraction();
    if (before.clip != &played.clip || before.place > played.place) return played;
    played.place = std::lerp(before.place, played.place, share);
    played.weight = std::lerp(before.weight, played.weight, share);
    return played;
}

/// Whether a clip has begun at once, instead of blending in. This happens when a fighter is struck, since the clip of
/// the guard or the blow must then end immediately. If the next blow strikes the same place, the same clip begins
/// again.
bool HasBegunAtOnce(const PlayedClip& played, const DrawnFighters::Course& before)
{
    const bool beginsAgain = !played.clip.IsLooping() && played.place < before.place;
    return (before.clip != &played.clip || beginsAgain) && played.weight == 1.0f;
}

/// Whether the fighter has begun to do something else than to strike or to hold. The fight changes these poses within
/// a twentieth or a tenth of a second, so that arms would flick.
bool HasTurnedTo(const PlayedClip& played, const DrawnFighters::Course& before)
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
    return force * heavier * heavier * (struck.isBlocking ? blocked : 1.0f);
}

/// How tired the fighter is: from 0 for a fresh one to 1 for an exhausted one.
float TirednessOf(const ControlsScript& fighter)
{
    constexpr float exhausted = 0.35f; // the part of the full health at which a fighter is exhausted
    const float health = fighter.myInfo->currentLifePoints / static_cast<float>(fighter.myInfo->lifePoints);
    return 1.0f - glm::smoothstep(exhausted, 1.0f, health);
}

/// Whether the opponent reverses the fighter's special.
bool IsReversed(const ControlsScript& fighter)
{
    return fighter.currentMove && fighter.currentMove->m_reversalType == eReversalResult::REVERSE;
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

/// Shows the face `worn` instead of the clip's if there is one. The eyes follow the opponent's head, or the limb
/// that is a `threat`.
void ShowFace(const ControlsScript& fighter, const PlayedClip& played, const SceneObject& opponent, SceneObject* threat,
              std::optional<eFace> worn)
{
    LivingFace* face = played.figure.Get<LivingFace>();
    if (!face) return;
    const bool isFree = !played.clip.touches && !threat && fighter.currentState == PossibleStates::Stand;
    const Camera* camera = Camera::Main();
    face->ShowTo(camera && isFree ? &camera->Object() : nullptr, Time::Delta());
    face->Watch(threat ? threat : opponent.FindDeep("Head"));
    constexpr float panting = 0.9f;
    face->SetTired(TirednessOf(fighter) > panting);
    face->Wear(worn);
}

/// Whether the fighter only stands there, and may look around or beckon.
bool IsIdle(const ControlsScript& fighter)
{
    const MoveSetScript& moves = *fighter.myMoveSetScript;
    return !fighter.currentMove && !fighter.stun.m_isInStunAnim && moves.IsBasicMovePlaying(*moves.basicMoves->idle);
}

/// The blow that a fighter is about to strike.
struct Threat
{
    float size = 0.0f; // how near the blow is, from 0 to 1
    SceneObject* limb = nullptr;
};
Threat ThreatOf(const PlayedClip& striker, float charge)
{
    if (charge > 0.0f) return {charge, striker.figure.FindDeep(striker.OwnSide("HandR"))};
    if (striker.clip.touches || striker.clip.blows.empty()) return {};
    const ClipBlow& blow = striker.clip.blows.front();
    constexpr float most = 0.6f; // of a blow that comes at once
    const float now = striker.place * striker.clip.Length() / blow.time;
    return {now < 1.0f ? most * now : 0.0f, striker.figure.FindDeep(striker.OwnSide(blow.limb))};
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
            .pause = struck.isBlocking ? 0.0f : striker.GetHitFreezingTime(StrengthOf(striker)),
            .outcome = hasCounted                      ? Counted
                       : spent || CantBeStruck(struck) ? None
                                                       : Open,
            .hits = move ? static_cast<int>(move->hits.size()) : 0,
            .counted = hasCounted ? static_cast<int>(spent) : 0};
}

}

std::optional<Vec3> DrawnFighters::BlowOf(int playerNum)
{
    const DrawnFighters* drawn = KRN::gameEngine ? KRN::gameEngine->Get<DrawnFighters>() : nullptr;
    const Lunge::Reach* limb = drawn ? drawn->m_pair.BlowOf(static_cast<size_t>(playerNum - 1)).Striking() : nullptr;
    return limb ? std::optional(limb->skin) : std::nullopt;
}

void DrawnFighters::Describe(Fields& f)
{
    SKIPPED(f, m_poses, m_before, m_pair, m_grip, m_guards, m_reactions, m_lyings, m_wait, m_starts, m_paces, m_charges,
            m_braces, m_breaths, m_dazes, m_dodges, m_arrival, m_impact, m_landings, m_feet, m_efforts, m_swings,
            m_steady, m_pauses, m_step, m_falls, m_picture);
}

void DrawnFighters::OnActivated()
{
    m_step = Loop::BeforeFixedStep().Connect([this] {
        for (const int player : {1, 2}) {
            const auto played = PlayedBy(KRN::GetControlsScript(player));
            m_before[player - 1] = played ? Course{&played->clip, played->place, played->weight} : Course();
        }
    });
    m_falls = ArenaEvents::OnGreatFallEvent.Connect([this](Vec3, float greatness) {
        constexpr float seconds = 0.14f; // for which a super's fall is held
        for (DrawnPause& pause : m_pauses) pause.Begin(seconds * greatness);
    });
    m_picture = ForPicture(PictureStage::BODIES, [this] { Bend(); }, [this] { m_poses.PutBack(); });
}

void DrawnFighters::OnDeactivated()
{
    m_poses.PutBack();
    m_step.Disconnect();
    m_falls.Disconnect();
    m_picture = {};
}

void DrawnFighters::Remember(SceneObject& joint)
{
    m_poses.Remember(joint);
    for (int i = 0; i < joint.ChildCount(); ++i) Remember(joint.Child(i));
}

void DrawnFighters::Bend()
{
    const DrawnGrip::Fighters fighters{KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()};
    const std::array played{PlayedBy(fighters[0]), PlayedBy(fighters[1])};
    for (size_t i = 0; i < played.size(); ++i)
        if (!played[i]) {
            m_pair.EndBlowOf(i);
            m_guards[i].Leave();
        } else if (m_starts[i].HasCome(HasBegunAtOnce(*played[i], m_before[i]))) {
            m_guards[i].Leave();
        }
    if (!played[0] || !played[1]) return;
    for (const auto& fighter : played)
        if (SceneObject* hips = fighter->figure.FindDeep("Hips")) Remember(*hips);
    for (size_t i = 0; i < played.size(); ++i) {
        m_guards[i].Draw(*fighters[i], m_lyings[i].Rise(), Time::Delta());
        m_reactions[i].Draw(*fighters[i], Time::Delta());
        m_lyings[i].Draw(*fighters[i], *played[i], *played[1 - i], m_pair.HasLanded(i), Time::Delta());
    }
    const auto waiter = [&](size_t i) {
        const bool isIdle = DrawnGuard::IsWaiting(*fighters[i]) && !m_reactions[i].IsShown(),
                   isLeftAlone = !fighters[1 - i]->currentMove;
        const PlayedClip& other = *played[1 - i];
        const auto& blows = other.clip.blows;
        const bool isThreatened = isIdle && !isLeftAlone && !other.clip.touches && !blows.empty();
        const float untilBlow = isThreatened ? blows[0].time - other.place * other.clip.Length() : 0.0f;
        // fighters who block, or see the opponent taunt or cheer, shift their weight, but neither step nor feint; so do
        // winners who hold their last pose
        constexpr float held = 0.6f; // position in the clip of a victory
        const ControlsScript& opponent = *fighters[1 - i];
        const bool isTaunted = opponent.currentMove && opponent.currentMove->m_basicType == eBasicMoveType::TAUNT,
                   isWatching = isIdle && (isTaunted || opponent.outroPlayed),
                   isOnGuard = fighters[i]->isBlocking && !fighters[i]->currentMove && !m_reactions[i].IsShown(),
                   hasCheered = fighters[i]->outroPlayed && played[i]->place > held;
        DrawnWait::Manner manner = DrawnWait::MannerOf(*fighters[i]);
        if (isOnGuard || isWatching || hasCheered) manner.step = manner.feinting = 0.0f;
        return DrawnWait::Fighter{.figure = played[i]->figure,
                                  .manner = manner,
                                  .isWaiting = isOnGuard || isWatching || hasCheered || (isIdle && isLeftAlone),
                                  .isThreatened = isThreatened,
                                  .untilBlow = untilBlow,
                                  .seesCharge = isIdle && m_charges[1 - i].Growth() > 0.0f,
                                  .isReeling = DrawnGuard::IsReeling(*fighters[i]),
                                  .liveliness = isOnGuard ? 0.5f : 1.0f,
                                  .looksAhead = hasCheered};
    };
    m_wait.Draw({waiter(0), waiter(1)}, Time::Delta());
    for (size_t i = 0; i < played.size(); ++i) {
        // arms that must stop a blow can't take their time
        const bool isInHurry = fighters[i]->isBlocking && !played[1 - i]->clip.blows.empty();
        if (HasTurnedTo(*played[i], m_before[i])) m_starts[i].Begin(isInHurry ? DrawnStart::struck : DrawnStart::own);
        constexpr float beginning = 0.05f; // seconds
        if (fighters[i]->outroPlayed && played[i]->place * played[i]->clip.Length() < beginning)
            m_starts[i].Begin(ViewKeeper::IsCutting() ? 0.0f : DrawnStart::calm);
        m_starts[i].Soften(*fighters[i], Time::Delta());
        m_paces[i].Draw(*fighters[i], *played[i], m_paces[1 - i], Time::Delta());
        m_charges[i].Draw(*fighters[i], *played[i], KindOf(*fighters[i]), Time::Delta());
        m_breaths[i].Draw(played[i]->figure, BreathOf(*fighters[i], *played[i]), Time::Delta());
    }
    const PlayedPair drawn =
        m_grip.Draw({DrawnPart(*played[0], m_before[0]), DrawnPart(*played[1], m_before[1])}, fighters, Time::Delta());
    std::array<bool, 2> areDazed{};
    std::array<Ruling, 2> rulings;
    for (size_t i = 0; i < drawn.size(); ++i) {
        areDazed[i] = DrawnDaze::IsDazed(drawn[i], drawn[1 - i], IsReversed(*fighters[i]));
        m_dazes[i].Draw(drawn[i].figure, DrawnWait::MannerOf(*fighters[i]),
                        areDazed[i] ? std::optional(TirednessOf(*fighters[i])) : std::nullopt, Time::Delta());
        rulings[i] = RulingOn(*fighters[i]);
        rulings[i].isLanding = m_landings[i].HasCome(drawn[i], rulings[i]);
        if (rulings[i].isLanding && !rulings[i].isBlocked) ViewKeeper::FeelBlow(*fighters[i]);
        const bool isStruck = rulings[i].isLanding && !drawn[i].clip.touches;
        if (isStruck && rulings[i].isBlocked) {
            m_reactions[1 - i].BeginToBlock(drawn[1 - i]);
            m_starts[1 - i].Begin(DrawnStart::struck);
        } else if (isStruck && DrawnGuard::IsReeling(*fighters[1 - i])) {
            m_reactions[1 - i].Begin(drawn[1 - i], drawn[i], StrengthOf(*fighters[i]) == HitStrengh::Heavy,
                                     rulings[i].pause);
        }
    }
    std::array<Threat, 2> threats; // of each fighter, to the opponent
    for (size_t i = 0; i < drawn.size(); ++i) threats[i] = ThreatOf(drawn[i], m_charges[i].Growth());
    m_arrival.Draw(drawn, Time::Delta());
    m_impact.Draw(drawn, rulings, Time::Delta());
    for (size_t i = 0; i < played.size(); ++i) {
        const bool seesIt = IsIdle(*fighters[i]) && !m_reactions[i].IsShown();
        const Threat& threat = threats[1 - i];
        m_braces[i].Draw(played[i]->figure, KindOf(*fighters[i]), seesIt ? threat.size : 0.0f, threat.limb,
                         Time::Delta());
        const std::optional<DrawnDodge::Blow> blow = DrawnDodge::BlowAt(*fighters[i], drawn[1 - i]);
        m_dodges[i].Draw(played[i]->figure, KindOf(*fighters[i]), blow, Time::Delta());
        if (blow && blow->misses && rulings[1 - i].outcome != Ruling::Outcome::Counted)
            rulings[1 - i].outcome = Ruling::Outcome::Dodged;
    }
    for (size_t i = 0; i < played.size(); ++i) {
        const bool isStanding = fighters[i]->currentState == PossibleStates::Stand && IsOnFeet(*played[i]);
        m_feet[i].Draw(played[i]->figure, isStanding || areDazed[i], Time::Delta());
        const bool hasCounted = rulings[i].outcome == Ruling::Outcome::Counted;
        m_efforts[i].Draw(drawn[i], KindOf(*fighters[i]), hasCounted, Time::Delta());
        m_swings[i].Draw(drawn[i], Time::Delta());
    }
    for (size_t i = 0; i < fighters.size(); ++i) {
        ShowFace(*fighters[i], *played[i], played[1 - i]->figure, threats[1 - i].limb,
                 areDazed[i]                ? std::optional(eFace::Dazed)
                 : m_reactions[i].IsShown() ? m_reactions[i].Face()
                                            : m_braces[i].Face());
    }
    m_pair.Bend(drawn, rulings, Time::Delta());
    for (size_t i = 0; i < played.size(); ++i) m_lyings[i].Hold(*played[i]);
    if (const SceneObject* ladder = ModifierManager::InRing(eModifierTypes::Ladder_Splash))
        for (const PlayedClip& fighter : drawn) HoldLadder(fighter, *ladder);
    for (size_t i = 0; i < played.size(); ++i) {
        m_steady[i].BelongTo(played[i]->figure);
        m_steady[i].Bend(drawn[i], m_pair.BlowOf(1 - i), Time::Delta());
    }
    SceneObject* prize = ModifierManager::InRing(eModifierTypes::Ladder_Prize);
    if (prize) Remember(*prize);
    for (size_t i = 0; i < fighters.size(); ++i)
        if (const QuickCharacterController* looks = fighters[i]->m_myCharacterController()) {
            looks->HoldWithBothHands(m_pair.HeadOf(1 - i).Outline(), m_pair.BlowOf(i).ChairLanded());
            if (prize) looks->PullDown(*prize, *fighters[i], played[i]->place * played[i]->clip.Length());
        }
    for (size_t i = 0; i < fighters.size(); ++i) m_pauses[i].Draw(*fighters[i], Time::Delta());
    m_poses.Settle();
}
