// The effects of a blow on the fighter who takes it.
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/Counts.h"
#include "fight/controller/HitEffects.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

#include <cmath>

namespace {

constexpr Vec3 nearer{0.0f, 0.0f, 0.5f};

void RewardDodge(const ControlsScript& fighter)
{
    fighter.TriggerAbilities(eAbilityTriggerType::DODGE_SUCCESS);
    fighter.TriggerAbilities(eAbilityTriggerType::ALL);
    if (EnergySystem* energy = fighter.MyEnergySystem()) energy->AddEnergyOnDodge();
    NoticeEvents::Show(fighter.playerNum, "k_DODGE");
    ++fighter.m_GameplayQVA->dodgeCount;
    Counts::LogDeed(fighter, "DODGE");
}

/// Lets the commentators mention an exchange of blows now and then.
void CommentOnExchange(const ControlsScript& fighter)
{
    LevelManager* level = KRN::MyLevelManager.Get();
    const Ptr<MoveInfo>& attack = fighter.opControlsScript->currentMove;
    if (!level || fighter.playerNum != 2 || !attack || !ControlsScript::IsT2TAttack(*attack) ||
        level->lastToeToToePlayTime > 0.0f)
        return;
    level->lastToeToToePlayTime = KRN::config->GapBetweenToetoToes;
    const int number = Det::Rng().Range(0, 100);
    if (!fighter.isReplaying && number <= 40 && DeterminismMode::ShowsNow("T2T"))
        AudioManager::Instance().PlayVO(number <= 20 ? "T2T 01" : "T2T 02");
}

/// Reports a strike for tasks when it lands, whatever happens before the move's end.
void ReportStrikeForTasks(const ControlsScript& attacker)
{
    if (attacker.currentMove && ControlsScript::IsT2TAttack(*attacker.currentMove) && !attacker.isReplaying &&
        KRN::IsLocal(attacker.playerNum))
        CharacterDetails::OnActionDone(*attacker.m_CharacterDetailsRef, eAbilityTriggerType::TAP_SWIPE_SUCCESS);
}

/// Counts hits in a row. Those of a special are reported at its end, others at once.
void CountCombo(ControlsScript& attacker, ControlsScript& defender)
{
    ++attacker.streak.comboCount;
    if (static_cast<int>(++attacker.streak.powerStatsActionCount) == attacker.streak.powerStatsActionCountLimit) {
        attacker.streak.powerStatsActionCount = 0.0f;
        if (KRN::IsLocal(attacker.playerNum)) AbilityEvents::OnPowerStatsActionTrigger();
    }
    defender.streak.comboCount = defender.streak.powerStatsActionCount = 0.0f;
    const ControlsScript& first = attacker.playerNum == 1 ? attacker : defender;
    NoticeEvents::OnUpdateComboEvent(static_cast<int>(first.streak.comboCount),
                                     static_cast<int>(first.opControlsScript->streak.comboCount));
    const int count = static_cast<int>(attacker.streak.comboCount);
    if (attacker.isInSpecialMode()) {
        attacker.held.m_eSavedTriggerForCombo |= count % 5 == 0;
        attacker.held.m_eSavedTriggerForHit = true;
        return;
    }
    if (count % 10 == 0) attacker.TriggerAbilities(eAbilityTriggerType::COMBO_NUMBER);
    if (count % 5 == 0) attacker.TriggerAbilities(eAbilityTriggerType::COMBO_NUMBER_FIVE);
    attacker.TriggerAbilities(eAbilityTriggerType::HIT_SUCCESS);
}

/// Cancels the call for a partner if the fighter is hit meanwhile, so that the fighter stays in the ring.
void EndTagCall(ControlsScript& fighter)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    const bool isCalling = fighter.IsTagTransitionCard(fighter.GetCurrentCard()) ||
                           (map && fighter.IsTagTransitionCard(map->RequestingCard()));
    if (isCalling && KRN::MyLevelManager) KRN::MyLevelManager->NewTagOutInit1Cancelled(fighter, true);
}

void ReportInterruption(ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (!card || fighter.stun.stunTime > 0.0f) return;
    if (card->m_type == eMoveType::CHARGE || card->m_specialTier == eCardTier::SP_CHARGE) {
        NoticeEvents::Show(fighter.playerNum, "k_GAMEPLAY_NOTIFICATION_CH_INTERRUPT");
    } else if (IsSpecial(card->m_specialTier)) {
        Counts::FailSpecial(fighter, SpecialEvents::Failure::Interrupted);
    } else if (card->m_type == eMoveType::TAUNT) {
        NoticeEvents::Show(fighter.playerNum, "k_GAMEPLAY_NOTIFICATION_TAUNT_INTERRUPT");
    }
}

void LoseCards(ControlsScript& fighter)
{
    const ControlsScript& attacker = *fighter.opControlsScript;
    if (!attacker.currentMove || !attacker.m_currentCard) return;
    fighter.SetCurrentCard(nullptr);
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    if (!map) return;
    map->ForgetRequests();
    map->m_chargeSuccessCard = nullptr;
}

bool IsCounterOpen(const FrameLink& link, const ControlsScript& fighter, const Hit& hit)
{
    const MoveInfo& move = *fighter.currentMove;
    if (link.linkType != LinkType::CounterMove || move.currentFrame < link.activeFramesBegins ||
        move.currentFrame > link.activeFramesEnds)
        return false;
    if (link.counterMoveType == CounterMoveType::SpecificMove)
        return link.counterMoveFilter && link.counterMoveFilter->name == move.name;
    const Ptr<HitBox> struck = fighter.myHitBoxesScript->GetStrokeHitBox();
    return (link.anyHitStrength || link.hitStrength == hit.hitStrength) &&
           (link.anyStrokeHitBox || (struck && link.hitBoxType == struck->type)) &&
           (link.anyHitType || link.hitType == hit.hitType);
}

/// Lets the fighter's own move counter the blow, if one of the move's links does. Returns whether the blow then has no
/// effect.
bool CounterByMove(ControlsScript& fighter, const Hit& hit)
{
    if (!fighter.currentMove) return false;
    MoveInfo& move = *fighter.currentMove;
    for (const Ptr<FrameLink>& link : move.frameLinks) {
        if (!IsCounterOpen(*link, fighter, hit)) continue;
        link->counterCancelable = move.cancelable = true;
        if (!link->disableHitImpact) continue;
        fighter.myHitBoxesScript->ResetHit();
        KRN::DelaySynchronizedAction({fighter.myHitBoxesScript, &HitBoxesScript::ResetHit},
                                     KRN::SecondsOf(move.totalFrames - move.currentFrame));
        return true;
    }
    return false;
}

void PullToAttacker(ControlsScript& fighter, const PullIn& pull)
{
    fighter.isPulledIn = false;
    if (pull.enemyBodyPart == BodyPart::none || pull.characterBodyPart == BodyPart::none) return;
    const Vec3 mine = fighter.myHitBoxesScript->GetPosition(pull.enemyBodyPart);
    if (mine == Vec3(0.0f)) return;
    fighter.StartPullIn(pull, mine, fighter.opHitBoxesScript->GetPosition(pull.characterBodyPart));
}

Ptr<BasicMoveInfo> ChooseReaction(ControlsScript& fighter, const Hit& hit)
{
    const BasicMoves& moves = *fighter.myMoveSetScript->basicMoves;
    const Ptr<HitBox> struck = fighter.myHitBoxesScript->GetStrokeHitBox();
    const bool isLow = struck && struck->type == HitBoxType::low && moves.getHitLow->clip1;
    const Ptr<BasicMoveInfo> reaction = isLow ? moves.getHitLow : moves.getHitHigh;
    if (!reaction->clip1)
        GameLog::Error(
            "(" + fighter.myInfo->characterName +
            ") Standing High Hit animation not found! Make sure you have it set on Character -> Basic Moves -> "
            "Hit Reactions");
    fighter.currentHitAnimation = fighter.GetHitAnimation(*reaction, hit);
    fighter.myPhysicsScript->overrideStunAnimation = nullptr;
    return reaction;
}

void EndMoveByHit(ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    if (!move || move->hitAnimationOverride) return;
    const CounterHitOptions& options = KRN::config->counterHitOptions;
    const CurrentFrameData phase = move->currentFrameData;
    if ((options.startUpFrames && phase == CurrentFrameData::StartupFrames) ||
        (options.activeFrames && phase == CurrentFrameData::ActiveFrames) ||
        (options.recoveryFrames && phase == CurrentFrameData::RecoveryFrames))
        KRN::FireAlert(KRN::config->selectedLanguage.counterHit, fighter.opInfo.get());
    fighter.storedMove = nullptr;
    fighter.m_ChargeStarted = false;
    fighter.KillCurrentMove(true);
}

void AnnounceFirstHit(const ControlsScript& fighter)
{
    ControlsScript& attacker = *fighter.opControlsScript;
    if (!fighter.firstHit && !std::exchange(attacker.firstHit, true))
        KRN::FireAlert(KRN::config->selectedLanguage.firstHit, fighter.opInfo.get());
    if (fighter.streak.comboHits >= 2 &&
        KRN::config->comboOptions.comboDisplayMode == ComboDisplayMode::ShowDuringComboExecution)
        KRN::FireAlert(KRN::config->selectedLanguage.combo, fighter.opInfo.get());
}

/// Frames until the next hit of the series, that is, of a move that may follow this one; -2 if there is no move.
int GetFramesTilNextHit(const Ptr<MoveInfo>& move)
{
    if (!move) return -2;
    int windowBegins = 0, hitBegins = -1;
    for (const Ptr<FrameLink>& link : move->frameLinks)
        for (const Ptr<MoveInfo>& next : link->linkableMoves) {
            if (!next || next->hits.empty()) continue;
            if (next->CardButton() != eMyButton::Swipe_1 && next->CardButton() != eMyButton::Tap_1) continue;
            if (next->hits.front()->activeFramesBegin <= hitBegins) continue;
            windowBegins = std::max(windowBegins, link->activeFramesBegins);
            hitBegins = next->hits.front()->activeFramesBegin;
        }
    const int untilWindow = move->hits.empty() ? 0 : windowBegins - move->hits.front()->activeFramesBegin;
    if (windowBegins > 0 && untilWindow >= 1) windowBegins = untilWindow;
    return hitBegins + windowBegins + 1;
}

/// Returns for how many frames the hit stuns the fighter. A blow that ends a series also stuns the attacker; it stuns
/// the fighter for the same time, so that both are free together. If the attacker isn't stunned, since the blow came
/// without a series, it counts like any other.
int StunFrames(const ControlsScript& fighter, const Hit& hit)
{
    const ControlsScript& attacker = *fighter.opControlsScript;
    if (hit.isComboEnder && attacker.stun.comboEndStunTime > 0.0f)
        return static_cast<int>(attacker.stun.comboEndStunTime * static_cast<float>(KRN::config->fps));
    return hit.hitStunOnHit >= 1.0f ? static_cast<int>(hit.hitStunOnHit) : GetFramesTilNextHit(attacker.currentMove);
}

void Stun(ControlsScript& fighter, const Hit& hit, int remainingFrames)
{
    switch (hit.hitStunType) {
    case HitStunType::FrameAdvantage:
        fighter.stun.stunTime = KRN::SecondsOf(std::max(hit.frameAdvantageOnHit + remainingFrames, 1));
        break;
    case HitStunType::Frames:
        fighter.stun.stunTime = KRN::SecondsOf(std::max(StunFrames(fighter, hit), 1));
        if (!KRN::IsInSpecial()) fighter.SetStunState(fighter.stun.stunTime);
        break;
    case HitStunType::Seconds:
        fighter.stun.stunTime = hit.hitStunOnHit;
        break;
    }
    if (fighter.stun.stunTime > 0.0f) fighter.currentSubState = SubStates::Stunned;
}

/// Plays the clip of the reaction, which lasts as long as the stun.
void PlayReaction(ControlsScript& fighter, const Hit& hit, const Ptr<BasicMoveInfo>& reaction)
{
    MoveSetScript& moveSet = *fighter.myMoveSetScript;
    const HitOptions& options = KRN::config->hitOptions;
    const std::string& clip = fighter.currentHitAnimation;
    const float speed = fighter.stun.stunTime > 0.0f ? moveSet.GetAnimationLengh(clip) / fighter.stun.stunTime : 0.0f;
    if (options.useHitStunDeceleration) fighter.hitStunDeceleration = speed + fighter.stun.stunTime * 0.5f;
    if (hit.overrideHitAnimationBlend)
        moveSet.PlayBasicMove(reaction, clip, hit.newHitBlendingIn, options.resetAnimationOnHit);
    else
        moveSet.PlayStruck(reaction, clip, options.resetAnimationOnHit);
    if (reaction->autoSpeed && speed > 0.0f) moveSet.SetAnimationSpeed(clip, speed);
}

void React(ControlsScript& fighter, const Hit& hit, int remainingFrames, const Ptr<BasicMoveInfo>& reaction)
{
    fighter.stun.gotBlockedStunTime = fighter.stun.comboEndStunTime = 0.0f;
    if (fighter.currentMove && fighter.currentMove->hitAnimationOverride) return;
    Stun(fighter, hit, remainingFrames);
    if (KRN::config->characterRotationOptions.fixRotationOnHit) fighter.testCharacterRotation(ControlsScript::atOnce);
    fighter.myPhysicsScript->ResetForces(hit.resetPreviousHorizontalPush, hit.resetPreviousVerticalPush);
    fighter.myPhysicsScript->AddForce(hit.pushForce, -fighter.opControlsScript->m_mirror);
    PlayReaction(fighter, hit, reaction);
}

/// Lets the struck fighter stand still for a moment, to make the blow felt.
void FreezeByHit(ControlsScript& fighter, const Hit& hit)
{
    const float seconds = fighter.GetHitFreezingTime(hit.hitStrength);
    if (seconds <= 0.0f || hit.damageOnHit <= 0.0f) return;
    fighter.HitPause(fighter.GetHitAnimationSpeed(hit.hitStrength) * 0.01f);
    KRN::DelaySynchronizedAction({&fighter, &ControlsScript::HitUnpause}, seconds);
}

void ChangeStanceFor(ControlsScript& fighter, const Hit& hit)
{
    if (!hit.m_stunOpponent) return;
    const float now = Det::Clock().Time();
    float seconds = static_cast<float>(hit.m_stunDutation);
    if (hit.m_stunIfStunned) {
        if (fighter.myInfo->currentCombatStance != CombatStances::Stance2) return;
        seconds += std::max(now - fighter.stun.m_lastStunInvokeTime, 0.0f);
    } else {
        const Ptr<MoveInfo>& attack = fighter.opControlsScript->currentMove;
        if (hit.m_stunIfBlocked && !(attack && attack->isBlockMove)) return;
        fighter.ChangeStance(hit.m_setStunStance);
    }
    fighter.stun.m_lastStunInvokeTime = now;
    Det::Scheduler().Schedule(&fighter, "RevertStance", {&fighter, &ControlsScript::RevertStance}, seconds);
}

void UpdatePlayerHitCount(const ControlsScript& fighter)
{
    FightBase* fight = GameManager::CurrentFight();
    if (!fight || !fighter.opControlsScript->GetCurrentCard() || std::exchange(fight->m_bStopHitCounter, true)) return;
    ++fight->m_hitCount;
}

}

void ControlsScript::GetHit(Ptr<Hit> hit, int remainingFrames, std::span<const Vec3> location)
{
    ControlsScript& attacker = *opControlsScript;
    hitStunDeceleration = 0.0f;
    if (currentMove && currentMove->m_IsInDodge) {
        RewardDodge(*this);
        return;
    }
    if (Hands::Of(playerNum).IsChangingPlaces()) return;
    currentHit = hit;
    myHitBoxesScript->isHit = true;
    AdvanceAbility::CaptureHit(playerNum);
    const Ptr<Card> card = attacker.GetCurrentCard();
    CharacterAbilities::updateActiveModifierMoveHitCount(card ? card->m_type : eMoveType::NONE, attacker.playerNum);
    CommentOnExchange(*this);
    if (attacker.currentMove && hit->bDisableRootMotionOnHit) attacker.currentMove->applyRootMotion = false;
    if (playerNum == 2) UpdatePlayerHitCount(*this);
    ReportStrikeForTasks(attacker);
    CountCombo(attacker, *this);
    EndTagCall(*this);
    ReportInterruption(*this);
    Counts::LogInterruption(*this);
    LoseCards(*this);
    if (KRN::IsInSpecial()) isCinematic = true;
    if (myInfo->headLook.disableOnHit) ToggleHeadLook(false);
    if (CounterByMove(*this, *hit)) return;

    PullToAttacker(*this, hit->pullEnemyIn);
    const Ptr<BasicMoveInfo> reaction = ChooseReaction(*this, *hit);
    const HitTypeOptions& effects = HitEffects::EffectsOfStrength(*hit);
    EndMoveByHit(*this);
    AnnounceFirstHit(*this);
    DamageMe(hit->damageOnHit, hit->doesntKill, hit);
    HitEffects::ShowHit(*this, *hit, location);
    KRN::DelaySynchronizedAction({myHitBoxesScript, &HitBoxesScript::ResetHit},
                                 effects.autoHitStop ? effects.freezingTime : effects.hitStop);
    React(*this, *hit, remainingFrames, reaction);
    FreezeByHit(*this, *hit);
    ChangeStanceFor(*this, *hit);
    if (m_callBackMgr) m_callBackMgr->OnHit(hit);
    KRN::FireHit(myHitBoxesScript->GetStrokeHitBox().Get(), attacker.currentMove, attacker.myInfo.get());
    Counts::GameplayQVADmgData(*this);
    Counts::GameplayDamageLogs(*this);
}

void ControlsScript::StartPullIn(const PullIn& pull, Vec3 from, Vec3 to)
{
    activePullIn = pull;
    Vec3& place = activePullIn.position;
    place = Object().Position() + to - from;
    place.z = 0.0f;
    if (pull.forceStand) {
        place.y = 0.0f;
        myPhysicsScript->ForceGrounded();
    }
    isPulledIn = true;
}

float ControlsScript::GetHitAnimationSpeed(HitStrengh hitStrength) const
{
    const HitTypeOptions* effects = HitEffects::EffectsOfStrength(hitStrength);
    return effects ? effects->animationSpeed : 0.0f;
}

float ControlsScript::GetHitFreezingTime(HitStrengh hitStrength) const
{
    const HitTypeOptions* effects = HitEffects::EffectsOfStrength(hitStrength);
    return effects ? effects->freezingTime : 0.0f;
}

void ControlsScript::HitPause(float animSpeed)
{
    if (Camera* camera = shaking.shakeCamera ? Camera::Main() : nullptr)
        camera->Object().SetPosition(camera->Object().Position() + nearer);
    myPhysicsScript->freeze = true;
    PausePlayAnimation(true, animSpeed);
}

void ControlsScript::HitUnpause()
{
    if (cameraScript && cameraScript->cinematicFreeze) return;
    myPhysicsScript->freeze = false;
    myMoveSetScript->RestoreAnimationSpeed();
}

void ControlsScript::ChangeStance(CombatStances targetStance)
{
    myMoveSetScript->ChangeMoveStances(targetStance);
    if (currentMove && currentMove->m_switchStanceDuration > 0.0f)
        Det::Scheduler().Schedule(this, "RevertStance", {this, &ControlsScript::RevertStance},
                                  currentMove->m_switchStanceDuration);
}
