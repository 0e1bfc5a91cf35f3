// How a fighter is set up, and the questions that other classes ask of it.
#include "fight/controller/ControlsScript.h"

#include "core/balancing/GameVariables.h"
#include "core/components/Notification.h"
#include "core/components/ParticlesTrigger.h"
#include "determinism/services/Det.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/AbstractInputController.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/BodyBoxes.h"
#include "fight/physics/HeadLookScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/physics/ProjectileMoveScript.h"
#include "fight/presentation/MatContact.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

namespace {

// How long the notification stays; the streak itself lasts for hitStreakTimeOut from the fighter's
// info.
constexpr float streakSeconds = 3.0f;

// Must come first in MyStart: the starting life, the callbacks and the model's MatContact all
// depend on playerNum.
void SetSide(ControlsScript& fighter)
{
    const TagManager& teams = TagManager::Current();
    const bool isFirst = teams.IsPlayerGroup(fighter.Object());
    const RoundOptions& options = KRN::config->roundOptions;
    // The number is stored in the shared info as well, so both must change together.
    fighter.playerNum = fighter.myInfo->playerNum = isFirst ? 1 : 2;
    fighter.Object().SetPosition(
        {isFirst ? options.p1XPosition : options.p2XPosition, ControlsScript::footingHeight, 0.0f});
    // Takes whoever is active in the other team at this moment, so that team needs to exist with
    // an active player already.
    fighter.opponent = teams.TeamOf(isFirst ? 2 : 1)->GetActivePlayerObject();
    (isFirst ? KRN::config->player1Character : KRN::config->player2Character) = fighter.myInfo;
    // Player 1 stands facing right (-1), player 2 facing left (1).
    fighter.SetMirror(isFirst ? -1 : 1);
}

// Searches from the fighter's root upwards and keeps the first manager for the right side, so the
// nearest one wins. If there is none, m_callBackMgr stays null, and callers must test it.
void FindCallBacks(ControlsScript& fighter)
{
    for (const SceneObject* at = &fighter.Object(); at; at = at->Parent())
        for (CallBackManager* manager : at->GetAll<CallBackManager>())
            if (manager->m_isPlayer == (fighter.playerNum == 1) && !fighter.m_callBackMgr)
                fighter.m_callBackMgr = manager;
}

// Finds or adds the components that the model needs. GetOrAdd keeps those that the prefab brings
// along, with their settings.
void AttachModel(ControlsScript& fighter, SceneObject& model)
{
    fighter.character = model;
    model.SetName(model.Name() + "_1");
    model.SetParent(&fighter.Object(), false);
    fighter.Object().GetOrAdd<MotionSmoother>();
    fighter.myHitBoxesScript = model.GetOrAdd<HitBoxesScript>();
    fighter.myHitBoxesScript->controlsScript = fighter;
    // Boxes set up on the model take precedence; generated ones only fill an empty list.
    if (fighter.myHitBoxesScript->hitBoxes.empty()) fighter.myHitBoxesScript->hitBoxes = BodyBoxes::Of(model);
    fighter.myMoveSetScript = model.GetOrAdd<MoveSetScript>();
    model.GetOrAdd<MatContact>().playerNum = fighter.playerNum;
    // Without this component m_skinnedMeshes stays as it was.
    if (const auto* looks = model.Get<QuickCharacterController>()) fighter.m_skinnedMeshes = looks->m_renderers;
}

// Needs the hit boxes from AttachModel, since the options name body parts and only the boxes know
// the transforms for them. If it is disabled, headLookScript stays null.
void SetUpHeadLook(ControlsScript& fighter)
{
    const HeadLook& options = fighter.myInfo->headLook;
    if (!options.enabled) return;
    auto& look = fighter.character->Add<HeadLookScript>();
    look.segments = options.segments;
    look.nonAffectedJoints = options.nonAffectedJoints;
    look.effect = options.effect;
    look.overrideAnimation = !options.overrideAnimation;
    const HitBoxesScript& boxes = *fighter.myHitBoxesScript;
    for (BendingSegment& segment : look.segments) {
        segment.lastTransform = boxes.GetTransform(segment.bodyPart);
        // Each segment starts at the parent of its body part. A part without a transform leaves
        // firstTransform alone instead of following a null pointer.
        if (segment.lastTransform) segment.firstTransform = segment.lastTransform->Parent();
    }
    for (NonAffectedJoints& joint : look.nonAffectedJoints) joint.joint = boxes.GetTransform(joint.bodyPart);
    fighter.headLookScript = look;
}

// Copies the values once, so a later change of the game variables doesn't reach a fighter who is
// already set up. The stun values are counts of frames; the block code converts them with
// KRN::SecondsOf when it uses them.
void ReadStunFrames(ControlsScript& fighter)
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    fighter.stun.comboEndStunFrames = variables.COMBOEND_STUNFRAMES;
    fighter.stun.blockedStunFrames = variables.BLOCKED_STUNFRAMES;
    fighter.stun.blockedStunFrames_AI = variables.BLOCKED_STUNFRAMES_AI;
    fighter.stun.initBlockStunFrames = variables.INITBLOCK_STUNFRAMES;
    fighter.stun.initBlockStunFrames_AI = variables.INITBLOCK_STUNFRAMES_AI;
    fighter.streak.powerStatsActionCountLimit =
        GameVariables::Instance().TeamManagerData.POWERSTAT_COMBO_ACTION_COUNT_LIMIT;
}

// Outside the training room the life points stay as they are. Inside it, the option is a
// percentage of the full life: 25 percent of 1200 points gives 300.
void ApplyStartingLife(const ControlsScript& fighter)
{
    if (KRN::gameMode != KRN::GameMode::TrainingRoom) return;
    const TrainingModeOptions& options = KRN::config->trainingModeOptions;
    const float percent = fighter.playerNum == 1 ? options.p1StartingLife : options.p2StartingLife;
    fighter.myInfo->currentLifePoints = percent / 100.0f * static_cast<float>(fighter.myInfo->lifePoints);
}

void InitParticleTriggers(ControlsScript& fighter)
{
    // Emptied first, so that a second call doesn't list the same triggers twice.
    fighter.particlesTriggers.clear();
    for (ParticlesTrigger* trigger : fighter.Object().GetAllInChildren<ParticlesTrigger>(true)) {
        trigger->Stop();
        fighter.particlesTriggers.push_back(trigger);
    }
}

}

// --- Set-up

void ControlsScript::OnCreated() { m_GameplayQVA = KRN::Objects().Make<GameplayQVA>(); }

// The order matters: the side comes before everything that reads playerNum, and the model before
// the head look, which reads its hit boxes.
void ControlsScript::MyStart()
{
    SetSide(*this);
    ApplyStartingLife(*this);
    setPinVariables();
    FindCallBacks(*this);
    AttachModel(*this, *myInfo->characterPrefab);
    standardYRotation = 90.0f; // models look to the right
    myPhysicsScript = Object().Get<PhysicsScript>();
    // The fighter's root must have a parent, the object on which the camera script is looked up.
    cameraScript = Object().Parent()->Get<CameraScript>();
    SetUpHeadLook(*this);
    ReadStunFrames(*this);
    InitParticleTriggers(*this);
    // Only player 2 has to be turned, as player 1 already faces right like the models do.
    if (playerNum == 2) testCharacterRotation(atOnce, true);
    // A setting shared by both fighters, not one of this fighter alone.
    KRN::config->lockMovements = !KRN::config->roundOptions.allowMovement;
}

// May run twice, early for a waiting partner and again later, and uses the same component both
// times.
void ControlsScript::InitHealthManager()
{
    m_healthManager = Object().GetOrAdd<HealthManager>();
    // The manager is given its fighter before its health is initialised.
    m_healthManager->SetCharacterControllers(*this);
    m_healthManager->InitHealth(TagTeamIndex);
}

void ControlsScript::SetEnergySystemValues()
{
    // The system belongs to the side, so partners share it. Outside a match there is none, and
    // nothing happens.
    EnergySystem* energy = MyEnergySystem();
    if (!energy) return;
    energy->SetCharEnergyVariables(m_CharacterDetailsRef->m_EnergyGainClassBonus);
    energy->AssignEnergySystemMax();
}

void ControlsScript::SetTagTeamIndex(int index)
{
    TagTeamIndex = index;
    // The health manager has an index of its own that must agree with this one. If it doesn't
    // exist yet, InitHealthManager hands over the stored index later.
    if (m_healthManager) m_healthManager->SetTagTeamIndex(index);
}

void ControlsScript::OnDestroyed()
{
    if (character) character->Destroy();
    // The configuration may already be gone when the game shuts down.
    if (!KRN::config) return;
    // Cleared only if it still points to this fighter's info; SetSide of another fighter may have
    // replaced it in the meantime.
    if (KRN::config->player1Character == myInfo) KRN::config->player1Character = nullptr;
    if (KRN::config->player2Character == myInfo) KRN::config->player2Character = nullptr;
}

// --- Questions

Ptr<Card> ControlsScript::GetCurrentCard() const
{
    // A replay without a recorded card falls back to the ordinary current card.
    return isReplaying && m_currentReplayCard ? m_currentReplayCard : m_currentCard;
}

bool ControlsScript::isInSpecialMode() const
{
    // Goes through GetCurrentCard, so in a replay the recorded card decides.
    const Ptr<Card> card = GetCurrentCard();
    return card && card->isSpecial();
}

// Rounds to the nearest whole number and, in the default rounding mode, halves to the even one:
// 0.125 gives 12.5 and so 12, 0.375 gives 37.5 and so 38.
int ControlsScript::DistancePercent() const { return static_cast<int>(std::nearbyint(normalizedDistance * 100.0f)); }

bool ControlsScript::IsActive() const { return TagManager::Current().IsActive(playerNum == 1, TagTeamIndex); }

QuickCharacterController* ControlsScript::m_myCharacterController() const
{
    // myInfo may be null before the fighter is set up.
    return myInfo ? myInfo->m_charController.Get() : nullptr;
}

Ptr<MoveMapBase> ControlsScript::GetMyMoveMap() const { return m_myTagPlayer ? m_myTagPlayer->m_moveMap : nullptr; }

EnergySystem* ControlsScript::MyEnergySystem() const
{
    const LevelManager* level = KRN::MyLevelManager.Get();
    if (!level) return nullptr;
    // Any number other than 1 counts as the opponent's side.
    return (playerNum == 1 ? level->m_playerEnergySystem : level->m_opponentEnergySystem).Get();
}

// Zero or less ends the streak: the time-out becomes 0 and no notification appears.
void ControlsScript::SetHitStreakDamagePercent(float percent)
{
    streak.hitStreakPercent = percent;
    streak.hitStreakTimeOut = percent > 0.0f ? static_cast<float>(myInfo->hitStreakTimeOut) : 0.0f;
    if (percent > 0.0f) Notification::Show(Notification::SlideDown, {"Hit Streak"}, streakSeconds);
}

// The member holds the clock's time at the start of the fight, not a duration: with the clock at
// 95 and a start at 80, the result is 15.
float ControlsScript::GetCurrentRoundTime() const { return Det::Clock().TimeSinceLevelLoad() - timeSinceLevelLoad; }

// Hands the members to f in the order of the header. A member that isn't listed is invisible to
// whatever walks the fields, so a new one needs an entry here. Grouped states such as stun, streak
// and special are passed whole and list their own members below.
void ControlsScript::Describe(Fields& f)
{
    MEMBERS(f, playerNum, TagTeamIndex, character, myInfo, m_CharacterDetailsRef, m_myTagPlayer, myPhysicsScript,
            myMoveSetScript, myHitBoxesScript, m_healthManager, headLookScript, m_callBackMgr, m_skinnedMeshes,
            particlesTriggers, projectiles, opponent, opControlsScript, opInfo, opPhysicsScript, opHitBoxesScript);
    MEMBERS(f, m_mirror, standardYRotation, currentState, currentSubState, currentBasicMove, applyRootMotion,
            isBlockMove, m_isInIdle, m_isOnArenaEdge, ignoreCollisionMass, normalizedDistance, normalizedJumpArc,
            horizontalForce, afkTimer, activePullIn, isPulledIn, walk);
    MEMBERS(f, isBlocking, blockSeconds, potentialBlock, potentialParry, stun, currentHit, currentHitAnimation,
            hitStunDeceleration, standUpOverride, isAirRecovering, airRecoveryType, isDead, m_hitWasBlocked, firstHit,
            streak, shaking);
    MEMBERS(f, currentMove, storedMove, storedMoveTime, didMoveHit, isCinematic, isReplaying, m_currentCard, m_lastCard,
            m_currentReplayCard, m_ChargeStarted, m_shouldScaleAtMoveStart, isIdleMoveCoroutineRunning);
    MEMBERS(f, special, pins);
    MEMBERS(f, held, abilityTimeInterval, abilityTimeIntervalTracker);
    MEMBERS(f, isSetUp, introPlayed, outroPlayed, roundsWon, timeSinceLevelLoad, inRound, moveTrackList,
            abilityTrackList, lastPerformedButton, m_GameplayQVA);
    MEMBERS(f, cameraScript, rig);
}

void RoundCounts::Describe(Fields& f)
{
    MEMBERS(f, reversalCount, blockCount, SP1Count, SP2Count, SP3Count, ChargeCount);
}
void StunState::Describe(Fields& f)
{
    // Holds both the running times in seconds and the frame counts that ReadStunFrames has copied.
    MEMBERS(f, blockStunned, stunTime, gotBlockedStunTime, comboEndStunTime, comboEndStunFrames, blockedStunFrames,
            blockedStunFrames_AI, initBlockStunFrames, initBlockStunFrames_AI, m_isInPhysicalStun, m_isInStunAnim,
            m_fPhysicalStunTimer, m_sigStunWaitGeneration, didNoHealthStun, m_lastStunInvokeTime);
}
void SpecialCourse::Describe(Fields& f)
{
    MEMBERS(f, m_forceMode, m_reversalResult, m_qteResult, m_qteType, m_reverseResultCard, isInSpecialMoveFlow,
            bHasReversed, m_iContReversalCount, hasTurnedLast, bHasSubmission, m_isForcePin, m_canGameEnd);
}
void HitStreak::Describe(Fields& f)
{
    // The limit comes from the game variables, while SetHitStreakDamagePercent sets the last two.
    MEMBERS(f, comboHits, comboCount, powerStatsActionCount, powerStatsActionCountLimit, hitStreakTimeOut,
            hitStreakPercent);
}
void PinChances::Describe(Fields& f)
{
    MEMBERS(f, lastChanceNum, lastChanceConsumed, isEarlyPinActive, pinAdjustMultiplier);
}
void HeldTriggers::Describe(Fields& f)
{
    MEMBERS(f, m_eSavedTriggerForCombo, m_eSavedTriggerForHit, m_eSavedTriggerForHealth, m_eSavedTriggerForBigDamage,
            m_eSavedTriggerForZeroHealth);
}
void OrderedWalk::Describe(Fields& f) { MEMBERS(f, m_customMove, m_targetPosition, m_moveSpeed); }
void Shaking::Describe(Fields& f) { MEMBERS(f, shakeDensity, shakeCharacter, shakeCamera); }
// Belongs to the camera during a move; DeterminismDestroyOrphanedRig takes an earlier state of
// this struct to find rigs no longer used.
void CameraRig::Describe(Fields& f) { MEMBERS(f, emulatedCam, cameraRefFrame, emulatedCamAnim); }
