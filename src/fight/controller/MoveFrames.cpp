// What happens on the frames of a move: forces, sounds, effects, what it makes of the opponent, and what may follow.
#include "core/audio/AudioManager.h"
#include "core/graphics/QualityCheck.h"
#include "core/input/iOSHapticFeedback.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/abilities/Talents.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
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
constexpr float strongPush = 10.0f;   // the most where the fighters stand close
constexpr float closePercent = 17.0f; // of the longest distance

/// Marks a record of this frame or an earlier one. False where it was done, or comes later.
template <class Record> bool IsDue(Record& record, const MoveInfo& move)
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

/// Null where no arena stands.
ArenaManager* Arena() { return KRN::MyLevelManager ? KRN::MyLevelManager->m_arenaManager.Get() : nullptr; }

SpecialGuestController* Guests()
{
    return KRN::MyLevelManager ? KRN::MyLevelManager->m_guestController.Get() : nullptr;
}

/// Plain graphics do without.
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
    fighter.m_targetPosition = opponent + Vec3(way, 0.0f);
    fighter.m_customMove = std::abs(place.x - opponent.x) > std::abs(fighter.m_targetPosition.x - opponent.x);
    fighter.m_moveSpeed = fighter.normalizedDistance / force.moveTime / force.distanceToOpponentPadding;
}

void PushForward(const ControlsScript& fighter, const AppliedForce& applied)
{
    Vec2 force = applied.force;
    if (force.x > strongPush && fighter.DistancePercent() <= closePercent) force.x = strongPush;
    fighter.myPhysicsScript->ResetForces(applied.resetPreviousHorizontal, applied.resetPreviousVertical);
    fighter.myPhysicsScript->AddForce(force, -fighter.m_mirror);
}

/// Each side has its own channels.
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
    if (Random::Range(0, percent) > sound.soundProbability) return;
    const FightBase* fight = GameManager::CurrentFight();
    const bool isInCage = fight && fight->m_matchType == eMatchType::EVENT_B && !sound.soundKey_OnCage.empty();
    const eAudioSource channel = ChannelOf(fighter, sound.m_audioSource);
    AudioManager::Instance().PlayAudio(channel, isInCage ? sound.soundKey_OnCage : sound.soundKey);
    if (sound.soundDuration > 0.0f) AudioManager::Instance().FadeAudio(channel, sound.soundDuration);
}

/// Lines that were recorded for another version of the card wait.
bool FitsStage(const Ptr<Card>& card, eVOPlayStages stage)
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

bool Say(const SoundEffect& line)
{
    if (Random::Range(0, percent) > line.soundProbability) return false;
    const bool canOverride = Random::Range(0, percent) <= line.overrideProbability && line.canOverride;
    AudioManager::Instance().PlayVO(line.m_audioSource, line.soundKey, false, canOverride);
    if (line.soundDuration > 0.0f) AudioManager::Instance().FadeVO(line.m_audioSource, line.soundDuration);
    return true;
}

void TakeResetPosition(ControlsScript& fighter, const MoveInfo& move)
{
    const bool isFirst = fighter.playerNum == 1;
    fighter.Object().SetPosition(move.m_resetPosition * static_cast<float>(fighter.m_mirror));
    fighter.m_mirror = isFirst ? -1 : 1;
    fighter.standardYRotation = isFirst ? 90.0f : -90.0f;
}

Ptr<MoveInfo> ForcedMove(const ControlsScript& opponent, OpponentOverride& forced)
{
    for (const CharacterSpecificMoves& special : forced.characterSpecificMoves)
        if (special.characterName == opponent.myInfo->characterName) return special.move;
    if (!forced.move) forced.move = opponent.myMoveSetScript->GetMoveByName(forced.moveName);
    return forced.move;
}

/// The opponent does what this move wants of him, where it wants him.
void TakeOver(ControlsScript& fighter, OpponentOverride& forced)
{
    ControlsScript& opponent = *fighter.opControlsScript;
    if (forced.stun) {
        opponent.stunTime = forced.stunTime / static_cast<float>(KRN::config->fps);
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
    }
    if (!forced.resetAppliedForces) return;
    opponent.myPhysicsScript->ResetForces(true, true);
    fighter.myPhysicsScript->ResetForces(true, true);
}

/// Only in the version of a special that was made for them, and when a match is won.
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

void EndSpecial(ControlsScript& fighter)
{
    if (fighter.cameraScript) fighter.cameraScript->ResetCam();
    ArenaEvents::EndSpecialMoment();
    for (ControlsScript* one : {&fighter, fighter.opControlsScript.Get()})
        one->isInSpecialMoveFlow = one->isCinematic = false;
    fighter.SetHighCharacterScale();
}

}

void ControlsScript::StartReadMove(MoveInfo& move)
{
    if (move.currentTick != 0.0f) return;
    if (isReplaying) move.blendingIn = 0.0f;
    if (!myMoveSetScript->AnimationExists(move.name))
        GameLog::Error("Animation for move Asset '" + move.name + "' not found!");
    if (move.disableHeadLook) ToggleHeadLook(false);
    const float blending = move.overrideBlendingIn ? move.blendingIn : myInfo->blendingTime;
    myMoveSetScript->PlayAnimation(move.name, blending,
                                   myMoveSetScript->GetAnimationNormalizedTime(move.overrideStartupFrame, &move));
    move.currentFrame = move.overrideStartupFrame;
    move.currentTick = static_cast<float>(move.overrideStartupFrame);
    move.animationSpeedTemp = move.animationSpeed;
    if (move.moveName.starts_with("Dash"))
        move.animationSpeed =
            Talents::Lowered(playerNum, eTalentType::INCREASE_ATTACK_DECREASE_MOVEMENT_SPEED, move.animationSpeed);
    myMoveSetScript->SetAnimationSpeed(move.name, move.animationSpeed);
    if (move.overrideBlendingOut) myMoveSetScript->overrideNextBlendingValue = move.blendingOut;
    AddGauge(static_cast<float>(move.gaugeGainOnMiss));
    RemoveGauge(static_cast<float>(move.gaugeUsage));
}

void ControlsScript::HandleFrameData(MoveInfo& move)
{
    const bool isSlowed = myMoveSetScript->animationPaused || move.slowEnable;
    const float speed = isSlowed ? myMoveSetScript->GetAnimationSpeed() : 1.0f;
    move.currentTick += Time::FixedDelta() * static_cast<float>(KRN::config->fps) * speed;
    if (move.currentTick > static_cast<float>(move.currentFrame)) ++move.currentFrame;
    move.currentFrameData = move.currentFrame <= move.startUpFrames ? CurrentFrameData::StartupFrames
                            : move.currentFrame <= move.startUpFrames + move.activeFrames
                                ? CurrentFrameData::ActiveFrames
                                : CurrentFrameData::RecoveryFrames;
}

void ControlsScript::CheckSpeedKeyFrames(MoveInfo& move)
{
    if (move.fixedSpeed || myPhysicsScript->freeze) return;
    for (const AnimSpeedKeyFrame& key : move.animSpeedKeyFrame)
        if (key.castingFrame <= move.currentFrame)
            myMoveSetScript->SetAnimationSpeed(move.name, move.animationSpeed * key.speed);
}

void ControlsScript::CheckParticleEffects(MoveInfo& move)
{
    for (MoveParticleEffect& effect : move.particleEffects) {
        if (!IsDue(effect, move)) continue;
        const ParticleInfo& info = effect.particleEffect;
        if (VFXManager::IsOfArena(info.m_vfxName))
            PlayInArena(info, m_mirror);
        else if (SceneObject* anchor = AnchorOf(*this, info))
            VFXManager::PlayVFX(info.m_vfxName, *anchor, m_mirror, info.offSet, info.stick, info.duration);
    }
}

void ControlsScript::CheckAppliedForces(MoveInfo& move)
{
    for (AppliedForce& force : move.appliedForces)
        if (IsDue(force, move))
            force.customAppliedForceOptions ? DashToOpponent(*this, force) : PushForward(*this, force);
}

void ControlsScript::CheckSlowMoEffects(MoveInfo& move)
{
    for (SlowMoEffect& slow : move.slowMoEffects) {
        if (!IsDue(slow, move)) continue;
        const float factor = slow.percentage / percent, speed = move.animationSpeed * factor;
        myMoveSetScript->SetAnimationSpeed(move.name, speed);
        for (const OpponentOverride& forced : move.opponentOverride)
            if (forced.move) opControlsScript->myMoveSetScript->SetAnimationSpeed(forced.move->name, speed);
        for (CameraMovement& movement : move.cameraMovements) movement.camAnimationSpeed = speed;
        VFXManager::SetArenaVFXSpeed(speed * KRN::config->gameSpeed);
        VFXManager::SetTrailVFXSpeed(factor);
        if (const ArenaManager* arena = Arena(); arena && arena->m_multiRopeController)
            arena->m_multiRopeController->SetRopeAnimationSpeed(speed);
        if (const Ptr<Card> card = GetCurrentCard(); card && card->m_isGuestInvolved && Guests())
            Guests()->SetAnimationSpeed(*card, speed);
    }
}

void ControlsScript::CheckSoundEffects(MoveInfo& move)
{
    if (isReplaying) return;
    for (SoundEffect& sound : move.soundEffects)
        if (IsDue(sound, move)) PlaySound(*this, sound);
}

void ControlsScript::CheckVoiceOverEffects(MoveInfo& move, bool isSubmission, bool shouldSubmissionPlay)
{
    if (isReplaying || DeterminismMode::IsResimulating() || (isSubmission && !shouldSubmissionPlay)) return;
    for (size_t i = 0; i < move.VOEffects.size(); ++i) {
        const SoundEffect& line = move.VOEffects[i];
        const bool isDue = line.castingFrame <= move.currentFrame && FitsStage(m_currentCard, line.m_VOPlayStage);
        if (isDue && !move.spokenLines.contains(i) && Say(line)) move.spokenLines.insert(i);
    }
}

void ControlsScript::HandleSpecificMoveConditions(MoveInfo& move)
{
    if (move.m_isResetPositionAtStart) TakeResetPosition(*this, move);
    if (move.m_isStandupType) EndSpecial(*this);
}

void ControlsScript::CheckOpponentOverride(MoveInfo& move)
{
    for (OpponentOverride& forced : move.opponentOverride)
        if (IsDue(forced, move)) TakeOver(*this, forced);
}

void ControlsScript::CheckFrameLinks(MoveInfo& move)
{
    for (const Ptr<FrameLink>& link : move.frameLinks) {
        if (move.currentFrame < link->activeFramesBegins || move.currentFrame > link->activeFramesEnds)
            link->cancelable = false;
        else if (IsLinkOpen(*link, move, normalizedDistance))
            link->cancelable = move.cancelable = true;
    }
}

void ControlsScript::CheckForModifiers(MoveInfo& move)
{
    ModifierManager* props = KRN::MyLevelManager ? KRN::MyLevelManager->m_modifierManager.Get() : nullptr;
    if (!props || !UsesProps(*this)) return;
    for (ModifierObject& prop : move.modifiers) {
        if (move.currentFrame < prop.m_rangeMin || move.currentFrame > prop.m_rangeMax) continue;
        for (ModifierState& state : prop.m_state)
            if (!state.m_isCasted && state.m_frame <= move.currentFrame) {
                state.m_isCasted = true;
                props->SetModifier(prop, state, *this);
            }
    }
}

void ControlsScript::CheckForRopes(MoveInfo& move)
{
    for (RopeObject& entry : move.ropes) {
        if (entry.m_isCasted || entry.m_castFrame > move.currentFrame) continue;
        entry.m_isCasted = true;
        if (entry.m_ropeAnim == eRopeAnimations::NONE || entry.m_ropeAnim == eRopeAnimations::MAX) return;
        const ArenaManager* arena = Arena();
        if (arena && arena->m_multiRopeController)
            arena->m_multiRopeController->SetAnimatorsToValue(entry.m_ropeControllerType, entry.m_ropeAnim, this,
                                                              entry);
    }
}

void ControlsScript::CancelCustomDash() { m_customMove = opControlsScript->m_customMove = false; }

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

void ControlsScript::RemoveGauge(float gaugeLoss)
{
    const TrainingModeOptions& options = KRN::config->trainingModeOptions;
    const LifeBarTrainingMode mode = KRN::gameMode != KRN::GameMode::TrainingRoom ? LifeBarTrainingMode::Normal
                                     : playerNum == 1                             ? options.p1Gauge
                                                                                  : options.p2Gauge;
    if (!KRN::config->gameGUI.hasGauge || mode == LifeBarTrainingMode::Infinite) return;
    myInfo->currentGaugePoints = std::max(myInfo->currentGaugePoints - gaugeLoss, 0.0f);
    if (mode != LifeBarTrainingMode::Refill) return;
    const Action refill(this, &ControlsScript::RefillGauge);
    if (!KRN::FindAndUpdateDelaySynchronizedAction(refill, options.refillTime))
        KRN::DelaySynchronizedAction(refill, options.refillTime);
}

void ControlsScript::PausePlayAnimation(bool pause, float animSpeed)
{
    if (pause)
        myMoveSetScript->SetAnimationSpeed(std::max(animSpeed, 0.0f));
    else
        myMoveSetScript->RestoreAnimationSpeed();
}
