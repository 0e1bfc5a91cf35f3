#include "localmp/presenter/LocalMpSnapshotApplier.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/HitEffects.h"
#include "fight/controller/MoveFrames.h"
#include "fight/effects/VFXManager.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ReplayManager.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/ModifierManager.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

namespace {

bool Has(const LocalMpFighterState& state, unsigned flag) { return (state.Flags & flag) != 0; }

// --- The clips of a fighter

Ptr<AnimationData> Find(const AnimatorControl& animator, uint32_t hash)
{
    const auto isIt = [&](const Ptr<AnimationData>& clip) {
        return LocalMpSnapshotCodec::HashClipName(clip->clipName) == hash;
    };
    const auto found = std::ranges::find_if(animator.animations, isIt);
    if (found != animator.animations.end()) return *found;
    return isIt(animator.defaultAnimation) ? animator.defaultAnimation : nullptr;
}

/// Removes a table that the fighter has brought, even if the move with the table was broken off.
void RemoveTable(ControlsScript& fighter)
{
    ModifierManager* props = KRN::MyLevelManager ? KRN::MyLevelManager->m_modifierManager.Get() : nullptr;
    const int lastFrame = fighter.currentMove->totalFrames;
    for (ModifierObject& prop : fighter.currentMove->modifiers) {
        if (!props || std::ranges::none_of(prop.m_state, &ModifierState::m_isCasted)) continue;
        for (ModifierState& state : prop.m_state) {
            const bool goes =
                state.m_state == eModifierState::DISABLE && std::max(prop.m_rangeMin, state.m_frame) <= lastFrame;
            if (goes && !std::exchange(state.m_isCasted, true)) props->SetModifier(prop, state, fighter);
        }
    }
}

void EndMove(ControlsScript& fighter)
{
    if (!fighter.currentMove) return;
    RemoveTable(fighter);
    // releases the camera only from this fighter's move, since it may already follow the other fighter's
    if (fighter.cameraScript && fighter.cameraScript->lastOwner == fighter.Name())
        fighter.cameraScript->disableFixedUpdate = false;
    fighter.ReleaseCam();
    if (!fighter.currentMove->slowMoEffects.empty()) {
        VFXManager::SetTrailVFXSpeed(1.0f);
        VFXManager::SetArenaVFXSpeed(1.0f);
    }
    fighter.currentMove = nullptr;
}

/// Takes the card of a special from the fighter. As long as one fighter has such a card, neither can use another
/// special.
void EndSpecial(ControlsScript& fighter)
{
    fighter.KillCurrentCard();
    if (KRN::IsInSpecial()) return;
    ArenaEvents::EndSpecialMoment();
    fighter.SetHighCharacterScale();
}

void BeginMove(ControlsScript& fighter, const std::string& name)
{
    EndMove(fighter);
    MoveSetScript& moves = *fighter.myMoveSetScript;
    fighter.currentMove = moves.InstantiateMove(moves.GetMoveByName(name));
    if (fighter.currentMove && ReplayManager::IsRecordedBySetMove(*fighter.currentMove))
        ControlsScript::OnSpecialMove(fighter.currentMove, &fighter);
}

/// Shows the effects and sounds of a move up to its current frame. `hasProps` says whether the move's props have
/// appeared on the host's device.
void ShowFrame(ControlsScript& fighter, float time, bool hasProps)
{
    if (!fighter.currentMove) return;
    MoveInfo& move = *fighter.currentMove;
    move.currentFrame = static_cast<int>(std::lround(time * static_cast<float>(move.totalFrames)));
    fighter.HandleCameraMovement(move);
    MoveFrames::CheckParticleEffects(fighter, move);
    MoveFrames::CheckSlowMoEffects(fighter, move);
    MoveFrames::CheckSoundEffects(fighter, move);
    MoveFrames::CheckVoiceOverEffects(fighter, move, false, false);
    if (hasProps) MoveFrames::CheckForModifiers(fighter, move);
    MoveFrames::CheckForRopes(fighter, move);
}

/// Whether the clip shows the fighter standing or walking.
bool IsStandingClip(std::string_view clip)
{
    return clip.starts_with("idle") || clip == "moveForward" || clip == "moveBack" || clip == "crouching";
}

/// The card's move, if this device can start it alone: it neither follows another move nor leads to one that only the
/// host could decide. Otherwise null.
Ptr<MoveInfo> SimpleMoveFor(const ControlsScript& fighter, Card& card)
{
    if (card.isSpecial()) return nullptr;
    const ButtonPress press = fighter.GetMyMoveMap()->GetButtonPress(card);
    const Ptr<MoveInfo> move = fighter.myMoveSetScript->GetMove({press}, 0.0f, nullptr, false, true);
    const bool isSimple = move && !move->m_isPinType && !move->m_isStandupType && move->buttonSequence.empty() &&
                          move->cameraMovements.empty();
    return isSimple ? move : nullptr;
}

// --- Blows

/// The hit of the attacker's move that must have caused the damage. Snapshots get lost, so a hit that is just over
/// counts, too.
const Hit* BlowOf(const ControlsScript& attacker, bool mustBeNear)
{
    // so many frames before a hit begins and after it ends, it may still be the cause of the damage
    constexpr int lead = 2, slack = 6;
    if (!attacker.currentMove) return nullptr;
    const int frame = attacker.currentMove->currentFrame;
    const Hit *past = nullptr, *begun = nullptr;
    for (const Ptr<Hit>& hit : attacker.currentMove->hits) {
        if (frame < hit->activeFramesBegin - lead) continue;
        if (frame <= hit->activeFramesEnds) return hit.Get();
        if (frame - hit->activeFramesEnds <= slack) past = hit.Get();
        begun = hit.Get();
    }
    return past || mustBeNear ? past : begun;
}

/// Shows a hit. The host doesn't report hits, so they are recognised by their effects: the fighter loses health, or
/// reels.
void ShowBlow(ControlsScript& fighter, const LocalMpFighterState& state, float lostHealth, const std::string& reaction)
{
    // lost health, as a part of full health. Up to `least`, it doesn't count as the effect of a hit. From `certain` on,
    // there must have been a hit, so an earlier one of the move is shown if none fits the present moment.
    constexpr float least = 0.001f, certain = 0.01f;
    const bool isStruck = reaction.starts_with("getHit");
    const bool hasBlocked =
        reaction.starts_with("parry") || (reaction.starts_with("blocking") && reaction.ends_with("Hit"));
    if (!isStruck && !hasBlocked && lostHealth <= least) return;
    const Hit* blow = BlowOf(*fighter.opControlsScript, !isStruck && !hasBlocked && lostHealth < certain);
    if (!blow) return;
    if (hasBlocked || Has(state, LocalMpFighterFlags::Blocking | LocalMpFighterFlags::BlockStunned))
        HitEffects::ShowBlock(fighter, *blow);
    else
        HitEffects::ShowHit(fighter, *blow);
}

// --- What is written beside him

void ShowVitals(const ControlsScript& fighter, const LocalMpFighterState& state)
{
    HealthManager& health = *fighter.m_healthManager;
    const float change = state.HpFraction * health.m_FullHealth - health.m_CurrentHealth;
    if (change > 0.5f) health.IncrementHealthInstantly(change);
    if (change < -0.5f) health.DecrementHealthInstantly(-change);
    if (EnergySystem* energy = fighter.MyEnergySystem()) energy->m_energy = state.EnergyFraction * energy->m_maxEnergy;
}

/// Shows which buttons are locked for the player. The host decides this, even if the abilities on this device say
/// something else.
void ShowLocks(int player, unsigned before, unsigned now)
{
    using namespace LocalMpFighterFlags;
    for (const auto& [flag, type] : {std::pair<unsigned, eMoveType>{DisableSuper, eMoveType::SUPER},
                                     {DisableSignature, eMoveType::SIGNATURE},
                                     {DisableSpecial, eMoveType::SPECIAL_MOVE}})
        if ((before ^ now) & flag)
            (now & flag ? SpecialEvents::OnDeactivateSPMove : SpecialEvents::OnActivateSPMove)(type, player == 1);
}

}

void LocalMpSnapshotApplier::Take(const LocalMpSnapshot& snapshot)
{
    m_waiting.push_back(snapshot);
    if (m_waiting.size() <= BufferCapacity) return;
    m_waiting.erase(m_waiting.begin(), m_waiting.end() - static_cast<ptrdiff_t>(BufferedSteps));
}

/// Shows one snapshot of the host's fight in each step. If none is left, the picture stands still until some snapshots
/// have arrived, so that it doesn't stop again at once.
void LocalMpSnapshotApplier::Advance()
{
    m_isFlowing = !m_waiting.empty() && (m_isFlowing || m_waiting.size() > BufferedSteps);
    if (!m_isFlowing) return;
    m_shown = m_waiting.front();
    m_waiting.pop_front();
    m_isAny = true;
}

void LocalMpSnapshotApplier::Step(ControlsScript& fighter)
{
    const bool isFirst = fighter.playerNum == 1;
    if (isFirst) Advance();
    if (!m_isAny) return fighter.DoFixedUpdate();
    Show(fighter, m_channels[isFirst ? 0 : 1], isFirst ? m_shown.P1 : m_shown.P2);
    const auto count = [this](size_t i) { return static_cast<int>(m_channels[i].combo); };
    if (std::exchange(m_channels[0].combo, m_shown.P1.ComboCount) != m_shown.P1.ComboCount ||
        std::exchange(m_channels[1].combo, m_shown.P2.ComboCount) != m_shown.P2.ComboCount)
        NoticeEvents::OnUpdateComboEvent(count(0), count(1));
}

/// Starts and stops abilities as on the host's device. An ability that ends at once is started only once, although the
/// host still reports it.
void LocalMpSnapshotApplier::ShowAbilities(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state)
{
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*fighter.m_CharacterDetailsRef)) {
        const auto id = static_cast<uint8_t>(ability->m_eAbility);
        const bool isTold = id != 0 && std::ranges::find(state.Abilities, id) != state.Abilities.end();
        if (!isTold) {
            channel.begun.erase(id);
            if (ability->IsActive()) ability->StopAbility(true);
        } else if (!ability->IsActive() && channel.begun.insert(id).second) {
            ability->StartAbilityForced(fighter.playerNum);
        }
    }
}

void LocalMpSnapshotApplier::Show(ControlsScript& fighter, Channel& channel, const LocalMpFighterState& state)
{
    using namespace LocalMpFighterFlags;
    const bool isMirrored = Has(state, MirrorPositive);
    fighter.Object().SetPosition({state.PosX, state.PosY, state.PosZ});
    fighter.character->SetLocalRotation(glm::angleAxis(glm::radians(state.RotationY), Vec3(0.0f, 1.0f, 0.0f)));
    if (const int side = isMirrored ? 1 : -1; std::exchange(fighter.m_mirror, side) != side)
        fighter.ForceMirror(isMirrored);
    fighter.isBlocking = Has(state, Blocking);
    fighter.m_ChargeStarted = Has(state, ChargeStarted);
    fighter.special.isInSpecialMoveFlow = Has(state, SpecialMode);
    if (std::exchange(channel.isInSpecial, fighter.special.isInSpecialMoveFlow) != fighter.special.isInSpecialMoveFlow)
        channel.isInSpecial ? SpecialEvents::OnSpecialShowEvent(false, 0) : EndSpecial(fighter);

    const std::string reaction = ShowClip(fighter, channel, state);
    const bool isAhead = channel.predicted || channel.lead > 0.0f;
    ShowFrame(fighter,
              isAhead ? fighter.myMoveSetScript->animatorControl->GetCurrentClipPosition() : state.NormalizedTime,
              !channel.predicted && Has(state, PropsCast));
    ShowBlow(fighter, state, std::exchange(channel.health, state.HpFraction) - state.HpFraction, reaction);
    ShowVitals(fighter, state);
    ShowAbilities(fighter, channel, state);
    const unsigned locks = state.Flags & (DisableSuper | DisableSignature | DisableSpecial);
    ShowLocks(fighter.playerNum, std::exchange(channel.locks, locks), locks);
}

/// Shows the host's current clip. Returns its name if it has just begun, otherwise an empty text.
std::string LocalMpSnapshotApplier::ShowClip(ControlsScript& fighter, Channel& channel,
                                             const LocalMpFighterState& state)
{
    // a clip of the host counts as started again if it has jumped back by `restart`; the clip on this device may differ
    // from it by `drift`; both are parts of the clip's length
    constexpr float restart = 0.3f, drift = 0.1f;
    AnimatorControl* animator = fighter.myMoveSetScript->animatorControl.Get();
    const Ptr<AnimationData> clip = animator ? Find(*animator, state.AnimHash) : nullptr;
    const float hostWas = std::exchange(channel.time, state.NormalizedTime);
    if (!clip || KeepsPrediction(channel, state, *clip, *animator)) return {};
    const bool isLoop = clip->wrapMode == WrapMode::Loop;
    const bool isAgain = !isLoop && hostWas - state.NormalizedTime > restart;
    if (std::exchange(channel.clip, state.AnimHash) != state.AnimHash || isAgain) {
        BeginMove(fighter, clip->clipName);
        const float blend = isAgain ? 0.0f : std::exchange(channel.blend, -1.0f);
        const bool isNew = LocalMpQaSwitches::Get().ClipStartFromFrameZero && state.NormalizedTime < drift;
        animator->Play(clip, blend, isNew ? 0.0f : state.NormalizedTime,
                       Has(state, LocalMpFighterFlags::MirrorPositive));
        channel.begunAt = Time::RealSinceStart();
        channel.lead = 0.0f;
        return clip->clipName;
    }
    const float time = state.NormalizedTime + channel.lead;
    if (!isLoop && std::abs(animator->GetCurrentClipPosition() - time) > drift) animator->SetCurrentClipPosition(time);
    return {};
}

// --- Moves that are shown before the host has confirmed them

void LocalMpSnapshotApplier::Predict(ControlsScript& fighter, Card& card)
{
    using namespace LocalMpFighterFlags;
    // seconds after a clip or a special in which nothing is predicted, since the host may be about to begin something
    // else
    constexpr double afterClip = 0.1, afterSpecial = 1.0;
    const double now = Time::RealSinceStart();
    if (card.isSpecial()) m_specialAt = now;
    Channel& channel = m_channels[static_cast<size_t>(fighter.playerNum - 1)];
    const bool isSettled = now - channel.begunAt >= afterClip && now - m_specialAt >= afterSpecial;
    const LocalMpFighterState& host = fighter.playerNum == 1 ? m_shown.P1 : m_shown.P2;
    AnimatorControl* animator = fighter.myMoveSetScript->animatorControl.Get();
    const Ptr<AnimationData> clip = animator ? Find(*animator, host.AnimHash) : nullptr;
    const bool isFree = isSettled && clip && IsStandingClip(clip->clipName) &&
                        !Has(host, Blocking | BlockStunned | SpecialMode | ChargeStarted);
    if (!LocalMpQaSwitches::Get().JoinerStartPrediction || !m_isFlowing || channel.predicted || !isFree) return;
    const Ptr<MoveInfo> move = SimpleMoveFor(fighter, card);
    const Ptr<AnimationData> own = move ? Find(*animator, LocalMpSnapshotCodec::HashClipName(move->moveName)) : nullptr;
    if (!own) return;
    BeginMove(fighter, own->clipName);
    animator->Play(own, -1.0f, 0.0f, Has(host, MirrorPositive));
    channel.predicted = {LocalMpSnapshotCodec::HashClipName(own->clipName), host.AnimHash, now};
}

/// Whether this device's player still sees the predicted move, and not the host's clip. The prediction ends when the
/// host shows the predicted clip, which then continues, or another one, or hasn't reacted for too long.
bool LocalMpSnapshotApplier::KeepsPrediction(Channel& channel, const LocalMpFighterState& host,
                                             const AnimationData& hostClip, const AnimatorControl& animator)
{
    constexpr float correctionBlend = 0.1f; // seconds of the blend back to the host's clip after a wrong prediction
    if (!channel.predicted) return false;
    const Prediction own = *channel.predicted;
    const bool isWaiting = host.AnimHash == own.hostClip || IsStandingClip(hostClip.clipName);
    const double window = LocalMpQaSwitches::Get().PredictionConfirmWindowSeconds;
    if (host.AnimHash != own.clip && isWaiting && Time::RealSinceStart() - own.begunAt < window) return true;
    channel.predicted.reset();
    if (host.AnimHash == own.clip) {
        channel.clip = own.clip;
        channel.lead = animator.GetCurrentClipPosition() - host.NormalizedTime;
        return true;
    }
    channel.clip = 0;
    channel.blend = correctionBlend;
    return false;
}
