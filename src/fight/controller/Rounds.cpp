// One fighter's part in events of the whole match: tags, rounds, and its end.
#include "engine/anim/Clip.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/FightPause.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/physics/ProjectileMoveScript.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

namespace {

constexpr float beforeRoundSeconds = 2.0f;
constexpr float outroBlendSeconds = 0.1f;

/// Puts the fighter on its side of the ring, facing the middle.
void PutInPlace(ControlsScript& fighter)
{
    const bool isFirst = fighter.playerNum == 1;
    const RoundOptions& options = KRN::config->roundOptions;
    fighter.Object().SetPosition(
        {isFirst ? options.p1XPosition : options.p2XPosition, ControlsScript::footingHeight, 0.0f});
    // puts the model back to the fighter's place, since a partner who waited stood beside it
    fighter.character->SetLocalPosition(Vec3(0.0f));
    fighter.m_mirror = isFirst ? -1 : 1;
    fighter.standardYRotation = isFirst ? 90.0f : -90.0f;
    fighter.fixCharacterRotation();
    fighter.PlayMyIdleMove();
}

void RestoreLife(KRNCharacterInfo& info, int player)
{
    const TrainingModeOptions& options = KRN::config->trainingModeOptions;
    const bool isTraining = KRN::gameMode == KRN::GameMode::TrainingRoom;
    const float percent = !isTraining ? 100.0f : player == 1 ? options.p1StartingLife : options.p2StartingLife;
    info.currentLifePoints = percent / 100.0f * static_cast<float>(info.lifePoints);
}

/// Prepares the fighter for the round after a draw: ends the current move, and restores the full health if the settings
/// say so.
void Refresh(ControlsScript& fighter)
{
    fighter.KillCurrentMove(true);
    fighter.KillCurrentCard();
    fighter.isCinematic = fighter.special.isInSpecialMoveFlow = false;
    if (!KRN::config->roundOptions.resetLifePoints) return;
    fighter.ResetStunAnim();
    fighter.m_healthManager->IncrementHealthInstantly(fighter.m_healthManager->m_FullHealth);
}

void ShowWinner(const ControlsScript& winner)
{
    using Screen = ArenaEvents::BigScreenState;
    const FightBase* fight = GameManager::CurrentFight();
    const bool isLadder =
        fight && FightBase::GetFightLadder(fight->m_matchType) && !FightBase::GetFightTitle(fight->m_fightType);
    constexpr float textSeconds = 30.0f; // long enough to last until the results
    if (KRN::IsLocal(winner.playerNum)) {
        ArenaEvents::OnSetBigScreenTextEvent(Texts::Get(isLadder ? "k_INGAME_YOU_WIN_LADDER" : "k_INGAME_YOU_WIN"),
                                             Color(), isLadder ? 1.1f : 0.2f, textSeconds);
        return;
    }
    if (FightPause::IsShared()) { // the winner is another person, whose own device shows the win
        constexpr Color red{1.0f, 0.137f, 0.137f, 1.0f};
        return ArenaEvents::OnSetBigScreenTextEvent(Texts::Get("k_INGAME_YOU_LOSE"), red, 0.2f, textSeconds);
    }
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(winner.playerNum);
    const Screen first = winner.playerNum == 1 ? Screen::PLAYER1_0 : Screen::PLAYER2_0;
    ArenaEvents::OnSetBigScreenEvent(static_cast<Screen>(static_cast<int>(first) + team->m_currentPlayerIndex), true);
}

/// Destroys the projectiles of both fighters.
void DestroyProjectiles(ControlsScript& fighter)
{
    for (const ControlsScript* one : {&fighter, fighter.opControlsScript.Get()})
        for (const Ref<ProjectileMoveScript>& projectile : one->projectiles)
            if (projectile) projectile->destroyMe = true;
}

}

// --- Tags

bool ControlsScript::IsTagAllowed() const
{
    const Ptr<MoveMapBase> map = GetMyMoveMap();
    const Ptr<Card> requested = map ? map->RequestingCard() : nullptr;
    const bool isInit = currentMove && (currentMove->m_reversalType == eReversalResult::INIT_1 ||
                                        currentMove->m_reversalType == eReversalResult::INIT_2);
    // A requested tag prevents another one, but only if the requested one can still begin. A request that came at the
    // wrong time is never carried out but stays stored, and it must not prevent all further tags.
    const bool mayBegin = currentMove || storedMove || Hands::Of(playerNum).Awaits(eButton::TAG);
    return !isInSpecialMode() && !IsInCharge() && !isInit &&
           !(mayBegin && requested && requested->m_type == eMoveType::TAG_TRANSITION);
}

void ControlsScript::SetOpponent(ControlsScript& opponentControls)
{
    opControlsScript = opponentControls;
    opponent = opponentControls.Object();
    opHitBoxesScript = nullptr; // the next step finds the new opponent's hit boxes
}

void ControlsScript::SetOpponentAfterTagComplete(ControlsScript& opponentControls)
{
    SetOpponent(opponentControls);
    opPhysicsScript = opponentControls.myPhysicsScript;
    opHitBoxesScript = opponentControls.myHitBoxesScript;
    opHitBoxesScript->ResetHit();
    opInfo = opponentControls.myInfo;
}

// --- Rounds

void ControlsScript::CastNewRound() { KRN::CastNewRound(); }

void ControlsScript::NewRound()
{
    DestroyProjectiles(*this);
    potentialBlock = opControlsScript->potentialBlock = false;
    inRound.reversalCount = inRound.blockCount = 0;
    KRN::DelaySynchronizedAction({this, &ControlsScript::StartNewRound}, beforeRoundSeconds);
}

void ControlsScript::StartNewRound()
{
    ++KRN::config->currentRound;
    KRN::ResetTimer();
    for (ControlsScript* fighter : {this, opControlsScript.Get()}) {
        Refresh(*fighter);
        fighter->ResetData(false);
    }
    if (cameraScript) cameraScript->ResetCam();
    KRN::config->lockInputs = true;
    KRN::ResetRoundCast();
    KRN::CastNewRound();
    KRN::config->lockMovements = !KRN::config->roundOptions.allowMovement;
}

void ControlsScript::ResetData(bool resetLife)
{
    const RoundOptions& options = KRN::config->roundOptions;
    if (options.resetPositions) {
        PutInPlace(*this);
        PutInPlace(*opControlsScript);
        myPhysicsScript->ForceGrounded();
    } else if (currentState == PossibleStates::Down && myPhysicsScript->IsGrounded()) {
        myMoveSetScript->PlayAnimation("standUp", 0.0f);
    }
    if (resetLife || options.resetLifePoints) RestoreLife(*myInfo, playerNum);
    ForgetFighting();
    CheckBlocking(false);
    myPhysicsScript->isTakingOff = myPhysicsScript->isLanding = false;
    myPhysicsScript->ResetWeight();
    ToggleHeadLook(true);
}

void ControlsScript::ForgetFighting()
{
    stun.blockStunned = isDead = false;
    stun.stunTime = stun.gotBlockedStunTime = stun.comboEndStunTime = 0.0f;
    streak.comboHits = 0;
    streak.comboCount = streak.powerStatsActionCount = 0.0f;
    held = {};
    currentState = PossibleStates::Stand;
    currentSubState = SubStates::Resting;
}

// --- The end

void ControlsScript::EndFightWithVictory(bool isOutroChained)
{
    if (!isOutroChained) KillCurrentMove(true);
    opControlsScript->KillCurrentMove(true);
    KRN::config->lockInputs = KRN::config->lockMovements = true;
    ++roundsWon;
    DestroyProjectiles(*this);
    opControlsScript->SetSkinnedMeshRenderer(false);
    SetMoveToOutro(isOutroChained);
    special.m_canGameEnd = false;
    KRN::FireRoundEnds(myInfo.get(), opInfo.get());
}

/// Begins the winner's outro. If `isOutroChained`, the current move already goes over into the outro, so no new one is
/// started. A device that only watches the fight (for developers) has none.
void ControlsScript::SetMoveToOutro(bool isOutroChained)
{
    if (!isOutroChained) SetMove(myMoveSetScript->GetOutro());
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && FightBase::GetFightTitle(fight->m_fightType)) ArenaEvents::OnAnimateModifierEvent("BriefcaseOutro");
    NoticeEvents::OnUpdateResetEvent();
    outroPlayed = true;
    if (currentMove) {
        currentMove->currentFrame = 0;
        currentMove->currentTick = 0.0f;
        const float length = currentMove->animationClip ? currentMove->animationClip->Length() : 0.0f;
        KRN::config->m_winnerAnimDuration = length - outroBlendSeconds;
        ShowWinner(*this);
    }
}
