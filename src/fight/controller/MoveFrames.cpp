// What happens on the frames of a move: forces, sounds, effects, control of the opponent, and the moves that may
// follow.
#include "fight/controller/MoveFrames.h"
#include "core/audio/AudioChance.h"
#include "core/audio/AudioManager.h"
#include "core/graphics/QualityCheck.h"
#include "core/input/iOSHapticFeedback.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/abilities/Talents.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/VoiceLines.h"
#include "fight/effects/ArensVfxDock.h"
#include "fight/effects/VFXManager.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HeadLookScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/presentation/TagAnimController.h"
#include "fight/presentation/ropes/MultiRopeController.h"
#include "game/GameManager.h"
#include "services/logging/GameLog.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int percent = 100;
constexpr float strongPush = 10.0f;   // the greatest force with which a move pushes a fighter while both stand close
constexpr float closePercent = 17.0f; // the fighters stand close up to this percentage of the longest distance

/// Marks an entry of the move, such as a sound, as done if it is due at the current frame. Returns false if it was done
/// before or comes later.
template <class Record> bool MarkIfDue(Record& record, const MoveInfo& move)
{
    return !record.casted && record.castingFrame <= move.currentFrame && (record.casted = true);
}

SceneObject* AnchorOf(const ControlsScript& fighter, const ParticleInfo& effect)
{
    const BodyPart part = effect.bodyPart == BodyPart::none ? BodyPart::root : effect.bodyPart;
    const HitBoxesScript* boxes = effect.m_playOnOpponent ? fighter.opHitBoxesScript.Get()
                                  : effect.m_playOnAttackingPartner
                                      ? TagAnimController::PartnerOf(fighter).myHitBoxesScript.Get()
                                      : fighter.myHitBoxesScript.Get();
    return boxes ? boxes->GetTransform(part) : nullptr;
}

/// Returns the arena; null if there is none.
ArenaManager* Arena() { return KRN::MyLevelManager ? KRN::MyLevelManager->m_arenaManager.Get() : nullptr; }

SpecialGuestController* GuestController()
{
    return KRN::MyLevelManager ? KRN::MyLevelManager->m_guestController.Get() : nullptr;
}

/// Plays the effect at its places in the arena, unless the graphics are plain.
void PlayInArena(const ParticleInfo& effect, int mirror)
{
    const ArenaManager* arena = QualityCheck::Level() < QualityCheck::medium ? nullptr : Arena();
    if (arena && arena->m_arenaVFXDocks)
        VFXManager::PlayVFX(effect.m_vfxName, arena->m_arenaVFXDocks->GetDockTransforms(effect.m_arenaDock), mirror,
                            effect.offSet, effect.stick, effect.duration);
}

void DashToOpponent(ControlsScript& fighter, const AppliedForce& force)
{
    const Vec3 opponent = fighter.opponent->Position(), place = fighter.Object().Position();
    const Vec2 way = force.distanceToOpponent * static_cast<float>(fighter.m_mirror);
    const Vec3 target = opponent + Vec3(way, 0.0f);
    fighter.walk = {.m_customMove = std::abs(place.x - opponent.x) > std::abs(target.x - opponent.x),
                    .m_targetPosition = target,
                    .m_moveSpeed = fighter.normalizedDistance / force.moveTime / force.distanceToOpponentPadding};
}

void PushForward(const ControlsScript& fighter, const AppliedForce& applied)
{
    Vec2 force = applied.force;
    if (force.x > strongPush && fighter.DistancePercent() <= closePercent) force.x = strongPush;
    fighter.myPhysicsScript->ResetForces(applied.resetPreviousHorizontal, applied.resetPreviousVertical);
    fighter.myPhysicsScript->AddForce(force, -fighter.m_mirror);
}

/// The channel for the fighter's sounds: this device's player and the opponent have different ones.
eAudioSource ChannelOf(const ControlsScript& fighter, eAudioSource channel)
{
    const bool isLocal = KRN::IsLocal(fighter.playerNum);
    if (channel == eAudioSource::ENEMY || channel == eAudioSource::PLAYER)
        return isLocal ? eAudioSource::PLAYER : eAudioSource::ENEMY;
    if (channel == eAudioSource::ENEMY_STATE || channel == eAudioSource::PLAYER_STATE)
        return isLocal ? eAudioSource::PLAYER_STATE : eAudioSource::ENEMY_STATE;
    return channel;
}

void PlaySound(const ControlsScript& fighter, const SoundEffect& sound)
{
    if (!DeterminismMode::ShowsNow(sound.soundKey, fighter.playerNum)) return;
    if (sound.hapticEvent) iOSHapticFeedback::Trigger(sound.hapticType);
    if (!AudioChance::Happens(sound.soundProbability)) return;
    const FightBase* fight = GameManager::CurrentFight();
    const bool isInCage = fight && fight->m_matchType == eMatchType::EVENT_B && !sound.soundKey_OnCage.empty();
    const eAudioSource channel = ChannelOf(fighter, sound.m_audioSource);
    AudioManager::Instance().PlayAudio(channel, isInCage ? sound.soundKey_OnCage : sound.soundKey);
    if (sound.soundDuration > 0.0f) AudioManager::Instance().FadeAudio(channel, sound.soundDuration);
}

/// Whether the voice line suits the way in which the card is played now: with props, with a weapon, or with neither.
bool LineFitsCard(const Ptr<Card>& card, eVOPlayStages stage)
{
    if (!card || stage == eVOPlayStages::ALL) return true;
    const bool withProp = card->m_isModifierActive, withWeapon = card->m_isWeaponMove;
    switch (stage) {
    case eVOPlayStages::NORMAL:
        return !withProp && !withWeapon;
    case eVOPlayStages::MODIFIERS:
        return withProp;
    case eVOPlayStages::WEAPONS:
        return withWeapon;
    default:
        return withProp || withWeapon;
    }
}

Ptr<MoveInfo> ForcedMove(const ControlsScript& opponent, OpponentOverride& forced)
{
    for (const CharacterSpecificMoves& special : forced.characterSpecificMoves)
        if (special.characterName == opponent.myInfo->characterName) return special.move;
    if (!forced.move) forced.move = opponent.myMoveSetScript->GetMoveByName(forced.moveName);
    return forced.move;
}

/// Forces the opponent into the move, and to the place, that this move needs.
void ForceOpponentIntoMove(ControlsScript& fighter, OpponentOverride& forced)
{
    ControlsScript& opponent = *fighter.opControlsScript;
    if (forced.stun) {
        opponent.stun.stunTime = forced.stunTime / static_cast<float>(KRN::config->fps);
        if (forced.stunTime > 0.0f) opponent.currentSubState = SubStates::Stunned;
    }
    opponent.KillCurrentMove(false);
    opponent.CastMove(ForcedMove(opponent, forced), true);
    if (opponent.currentMove) {
        if (forced.stun) opponent.currentMove->standUpOptions = forced.standUpOptions;
        opponent.currentMove->hitAnimationOverride = forced.overrideHitAnimations;
    }
    if (!forced.m_dontSetPosition) {
        const Vec3 way(-forced.position.x * static_cast<float>(fighter.m_mirror), forced.position.y, forced.position.z);
        opponent.activePullIn.position = fighter.Object().Position() + way;
        opponent.isPulledIn = true;
        // set directly as well, since the opponent's part of this step may be over already
        opponent.Object().SetPosition(opponent.activePullIn.position);
    }
    if (!forced.resetAppliedForces) return;
    opponent.myPhysicsScript->ResetForces(true, true);
    fighter.myPhysicsScript->ResetForces(true, true);
}

/// Whether the fighter's move uses props. That is so for specials in their version with props, for moves of ladder
/// matches, and for the moves that follow a won match.
bool UsesProps(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    return (card && (card->m_isModifierActive || card->m_alwaysModifierOn ||
                     card->m_isMatchSpecificMove == eMatchType::LADDER)) ||
           (fighter.currentMove && fighter.currentMove->m_reversalType == eReversalResult::WIN);
}

bool IsLinkOpen(const FrameLink& link, const MoveInfo& move, float distance)
{
    if (link.linkType == LinkType::NoConditions) return true;
    if (link.linkType == LinkType::Distance && link.moveCancelDistance >= distance) return true;
    if (link.linkType == LinkType::HitConfirm && move.hitConfirmOnStrike && link.onStrike) return true;
    return (move.hitConfirmOnBlock && link.onBlock) || (move.hitConfirmOnParry && link.onParry);
}

/// Returns the move's clip. For a charge, this is running while the fighter is on the way, and the clip of the next
/// move once the opponent is close.
const std::string& ClipOf(const ControlsScript& fighter, const MoveInfo& move)
{
    // metres between the bodies at which the fighter has arrived, and from which on the opponent has got away again
    constexpr float arrived = 0.1f, leftBehind = 0.4f;
    if (move.m_basicType != eBasicMoveType::CHARGE) return move.name;
    const std::string& windingUp = move.frameLinks.front()->linkableMoves.front()->name;
    const float gap = glm::distance(fighter.Object().Position(), fighter.opponent->Position()) -
                      fighter.myInfo->physics.groundCollisionMass;
    const bool wasThere = fighter.myMoveSetScript->IsAnimationPlaying(windingUp);
    return gap < (wasThere ? leftBehind : arrived) ? windingUp : move.name;
}

void RemoveGauge(ControlsScript& fighter, float gaugeLoss)
{
    const TrainingModeOptions& options = KRN::config->trainingModeOptions;
    const LifeBarTrainingMode mode = KRN::gameMode != KRN::GameMode::TrainingRoom ? LifeBarTrainingMode::Normal
                                     : fighter.playerNum == 1                     ? options.p1Gauge
                                                                                  : options.p2Gauge;
    if (!KRN::config->gameGUI.hasGauge || mode == LifeBarTrainingMode::Infinite) return;
    fighter.myInfo->currentGaugePoints = std::max(fighter.myInfo->currentGaugePoints - gaugeLoss, 0.0f);
    if (mode != LifeBarTrainingMode::Refill) return;
    const Action refill(&fighter, &ControlsScript::RefillGauge);
    if (!KRN::FindAndUpdateDelaySynchronizedAction(refill, options.refillTime))
        KRN::DelaySynchronizedAction(refill, options.refillTime);
}

}

void MoveFrames::StartReadMove(ControlsScript& fighter, MoveInfo& move)
{
    if (move.currentTick != 0.0f) return;
    if (fighter.isReplaying) move.blendingIn = 0.0f;
    if (!fighter.myMoveSetScript->AnimationExists(move.name))
        GameLog::Error("Animation for move Asset '" + move.name + "' not found!");
    if (move.disableHeadLook) fighter.ToggleHeadLook(false);
    const float blending = move.overrideBlendingIn ? move.blendingIn : fighter.myInfo->blendingTime;
    fighter.myMoveSetScript->PlayAnimation(
        ClipOf(fighter, move), blending,
        fighter.myMoveSetScript->GetAnimationNormalizedTime(move.overrideStartupFrame, &move));
    move.currentFrame = move.overrideStartupFrame;
    move.currentTick = static_cast<float>(move.overrideStartupFrame);
    if (move.moveName.starts_with("Dash"))
        move.animationSpeed = Talents::LoweredBy(
            fighter.playerNum, eTalentType::INCREASE_ATTACK_DECREASE_MOVEMENT_SPEED, move.animationSpeed);
    fighter.myMoveSetScript->SetAnimationSpeed(move.name, move.animationSpeed);
    if (move.overrideBlendingOut) fighter.myMoveSetScript->overrideNextBlendingValue = move.blendingOut;
    fighter.AddGauge(static_cast<float>(move.gaugeGainOnMiss));
    RemoveGauge(fighter, static_cast<float>(move.gaugeUsage));
}

void MoveFrames::HandleFrameData(ControlsScript& fighter, MoveInfo& move)
{
    const bool isSlowed = fighter.myMoveSetScript->animationPaused || move.slowEnable;
    const float speed = isSlowed ? fighter.myMoveSetScript->GetAnimationSpeed() : 1.0f;
    move.currentTick += Time::FixedDelta() * static_cast<float>(KRN::config->fps) * speed;
    if (move.currentTick > static_cast<float>(move.currentFrame)) ++move.currentFrame;
    move.currentFrameData = move.currentFrame <= move.startUpFrames ? CurrentFrameData::StartupFrames
                            : move.currentFrame <= move.startUpFrames + move.activeFrames
                                ? CurrentFrameData::ActiveFrames
                                : CurrentFrameData::RecoveryFrames;
}

void MoveFrames::ChooseChargeClip(ControlsScript& fighter, MoveInfo& move)
{
    if (move.m_basicType != eBasicMoveType::CHARGE) return;
    MoveSetScript& moveSet = *fighter.myMoveSetScript;
    const std::string& clip = ClipOf(fighter, move);
    if (!moveSet.IsAnimationPlaying(clip))
        moveSet.PlayAnimation(clip, move.blendingIn, moveSet.GetAnimationNormalizedTime(move.currentFrame, &move));
}

void MoveFrames::CheckSpeedKeyFrames(ControlsScript& fighter, MoveInfo& move)
{
    if (move.fixedSpeed || fighter.myPhysicsScript->freeze) return;
    for (const AnimSpeedKeyFrame& key : move.animSpeedKeyFrame)
        if (key.castingFrame <= move.currentFrame)
            fighter.myMoveSetScript->SetAnimationSpeed(move.name, move.animationSpeed * key.speed);
}

void MoveFrames::CheckParticleEffects(ControlsScript& fighter, MoveInfo& move)
{
    for (MoveParticleEffect& effect : move.particleEffects) {
        if (!MarkIfDue(effect, move)) continue;
        const ParticleInfo& info = effect.particleEffect;
        if (VFXManager::IsOfArena(info.m_vfxName))
            PlayInArena(info, fighter.m_mirror);
        else if (SceneObject* anchor = AnchorOf(fighter, info))
            VFXManager::PlayVFX(info.m_vfxName, *anchor, fighter.m_mirror, info.offSet, info.stick, info.duration,
                                false, fighter.playerNum);
    }
}

void MoveFrames::CheckAppliedForces(ControlsScript& fighter, MoveInfo& move)
{
    for (AppliedForce& force : move.appliedForces)
        if (MarkIfDue(force, move))
            force.customAppliedForceOptions ? DashToOpponent(fighter, force) : PushForward(fighter, force);
}

void MoveFrames::CheckSlowMoEffects(ControlsScript& fighter, MoveInfo& move)
{
    for (SlowMoEffect& slow : move.slowMoEffects) {
        if (!MarkIfDue(slow, move)) continue;
        const float factor = slow.percentage / percent, speed = move.animationSpeed * factor;
        fighter.myMoveSetScript->SetAnimationSpeed(move.name, speed);
        for (const OpponentOverride& forced : move.opponentOverride)
            if (forced.move) fighter.opControlsScript->myMoveSetScript->SetAnimationSpeed(forced.move->name, speed);
        for (CameraMovement& movement : move.cameraMovements) movement.camAnimationSpeed = speed;
        VFXManager::SetArenaVFXSpeed(speed * KRN::config->gameSpeed);
        VFXManager::SetTrailVFXSpeed(factor);
        if (const ArenaManager* arena = Arena(); arena && arena->m_multiRopeController)
            arena->m_multiRopeController->SetRopeAnimationSpeed(speed);
        if (const Ptr<Card> card = fighter.GetCurrentCard(); card && card->m_isGuestInvolved && GuestController())
            GuestController()->SetAnimationSpeed(*card, speed);
    }
}

void MoveFrames::CheckSoundEffects(ControlsScript& fighter, MoveInfo& move)
{
    if (fighter.isReplaying) return;
    for (SoundEffect& sound : move.soundEffects)
        if (MarkIfDue(sound, move)) PlaySound(fighter, sound);
}

void MoveFrames::CheckVoiceOverEffects(ControlsScript& fighter, MoveInfo& move, bool isSubmission,
                                       bool shouldSubmissionPlay)
{
    if (fighter.isReplaying || (isSubmission && !shouldSubmissionPlay)) return;
    // Says nothing about a signature that the fighter has taken over from the opponent: the recorded voice lines name
    // its original owner.
    if (fighter.m_currentCard && fighter.m_currentCard->m_isStolenSignature) return;
    for (size_t i = 0; i < move.VOEffects.size(); ++i) {
        const SoundEffect& line = move.VOEffects[i];
        const bool isDue =
            line.castingFrame <= move.currentFrame && LineFitsCard(fighter.m_currentCard, line.m_VOPlayStage);
        if (isDue && !move.spokenLines.contains(i) && VoiceLines::SayPerhaps(line)) move.spokenLines.insert(i);
    }
}

void MoveFrames::EndSpecial(ControlsScript& fighter)
{
    if (fighter.cameraScript) fighter.cameraScript->ResetCam();
    ArenaEvents::EndSpecialMoment();
    for (ControlsScript* one : {&fighter, fighter.opControlsScript.Get()})
        one->special.isInSpecialMoveFlow = one->isCinematic = false;
    fighter.SetHighCharacterScale();
}

void MoveFrames::HandleSpecificMoveConditions(ControlsScript& fighter, MoveInfo& move)
{
    if (move.m_isStandupType) EndSpecial(fighter);
}

void MoveFrames::CheckOpponentOverride(ControlsScript& fighter, MoveInfo& move)
{
    for (OpponentOverride& forced : move.opponentOverride)
        if (MarkIfDue(forced, move)) ForceOpponentIntoMove(fighter, forced);
}

void MoveFrames::CheckFrameLinks(ControlsScript& fighter, MoveInfo& move)
{
    for (const Ptr<FrameLink>& link : move.frameLinks) {
        if (move.currentFrame < link->activeFramesBegins || move.currentFrame > link->activeFramesEnds)
            link->cancelable = false;
        else if (IsLinkOpen(*link, move, fighter.normalizedDistance))
            link->cancelable = move.cancelable = true;
    }
}

void MoveFrames::CheckForModifiers(ControlsScript& fighter, MoveInfo& move)
{
    ModifierManager* props = KRN::MyLevelManager ? KRN::MyLevelManager->m_modifierManager.Get() : nullptr;
    if (!props || !UsesProps(fighter)) return;
    for (ModifierObject& prop : move.modifiers) {
        if (move.currentFrame < prop.m_rangeMin || move.currentFrame > prop.m_rangeMax) continue;
        for (ModifierState& state : prop.m_state)
            if (!state.m_isCasted && state.m_frame <= move.currentFrame) {
                state.m_isCasted = true;
                props->SetModifier(prop, state, fighter);
            }
    }
}

void MoveFrames::CheckForRopes(ControlsScript& fighter, MoveInfo& move)
{
    for (RopeObject& entry : move.ropes) {
        if (entry.m_isCasted || entry.m_castFrame > move.currentFrame) continue;
        entry.m_isCasted = true;
        if (entry.m_ropeAnim == eRopeAnimations::NONE || entry.m_ropeAnim == eRopeAnimations::MAX) return;
        const ArenaManager* arena = Arena();
        if (arena && arena->m_multiRopeController)
            arena->m_multiRopeController->SetAnimatorsToValue(entry.m_ropeControllerType, entry.m_ropeAnim, &fighter,
                                                              entry);
    }
}

void ControlsScript::CancelCustomDash() { walk.m_customMove = opControlsScript->walk.m_customMove = false; }

void ControlsScript::ToggleHeadLook(bool flag)
{
    if (headLookScript && myInfo->headLook.enabled) headLookScript->SetEnabled(flag);
}

void ControlsScript::AddGauge(float gaugeGain)
{
    if (KRN::config->gameGUI.hasGauge)
        myInfo->currentGaugePoints =
            std::min(myInfo->currentGaugePoints + gaugeGain, static_cast<float>(myInfo->maxGaugePoints));
}

void ControlsScript::PausePlayAnimation(bool pause, float animSpeed)
{
    if (pause)
        myMoveSetScript->SetAnimationSpeed(std::max(animSpeed, 0.0f));
    else
        myMoveSetScript->RestoreAnimationSpeed();
}
