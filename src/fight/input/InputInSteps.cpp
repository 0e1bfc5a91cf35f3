// What the player wants, as his fighter hears it: in the steps, by the fight's rules.
#include "determinism/services/DeterminismMode.h"
#include "engine/scene/Time.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Reversals.h"
#include "fight/hud/manager/ManagerPower.h"
#include "fight/input/PanelGameInput.h"
#include "fight/input/Presses.h"
#include "fight/kinds/eMatchType.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

namespace {

constexpr float spamSeconds = 0.5f;
constexpr int fairBlocks = 2;           // in quick succession
constexpr float tagRequestLasts = 1.0f; // seconds, where no tag comes of it

/// The lower, the sooner it counts when several are pressed.
int LevelOf(eButton button)
{
    switch (button) {
    case eButton::MOVE_1:
    case eButton::MOVE_2:
    case eButton::MOVE_3:
    case eButton::TAG:
        return 0;
    case eButton::BLOCK:
        return 1;
    case eButton::CHARGE:
        return 2;
    case eButton::TAP:
        return 3;
    case eButton::RIGHT_SWIPE:
    case eButton::RIGHT_SWIPE_FAR:
        return 4;
    case eButton::TAUNT:
        return 5;
    case eButton::DASH_FORWARD:
    case eButton::DASH_FORWARD_FAR:
        return 6;
    case eButton::DASH_BACK:
        return 7;
    default:
        return 8;
    }
}

bool IsInLightAttack(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    return move && ControlsScript::IsT2TAttack(*move) && move->currentFrame < move->totalFrames - 1;
}

}

void PanelGameInput::CarryOut(Wish wish, int what)
{
    const ControlsScript* fighter = KRN::p1ControlsScript.Get();
    if (!fighter || !fighter->GetMyMoveMap()) return;
    switch (wish) {
    case Wish::Press:
        return Press(static_cast<eButton>(what));
    case Wish::SwipeRight:
        return SwipeRight(what != 0);
    case Wish::Block:
        return HoldBlock(what != 0);
    case Wish::Walk:
        m_walk = what;
        break;
    case Wish::Tag:
        return CallPartner(what);
    case Wish::LetGo:
        if (fighter->isBlocking || fighter->blockStunned) KRN::p1ControlsScript->ResetBlockStun();
        break;
    case Wish::EndOnTime:
        return EndOnTime(static_cast<eMatchType>(what));
    case Wish::Assist:
        return CallForHelp(what);
    case Wish::Manager:
        return ManagerPower::From(what).Apply();
    }
}

// --- Presses

void PanelGameInput::Press(eButton button)
{
    const bool isBlocked = m_blockTap && LevelOf(eButton::BLOCK) < LevelOf(button);
    if (!isBlocked && LevelOf(button) <= LevelOf(m_press)) m_press = button;
}

void PanelGameInput::SwipeRight(bool isGamepad)
{
    const bool isFar = !isGamepad && KRN::p1ControlsScript->DistancePercent() > DISTANCE_SWIPE_FAR_MAX;
    if (isFar ? m_disableFwd : m_disableSwipeAttacks) return;
    if (!isFar && !DeterminismMode::IsResimulating()) OnSwipeAttackEvent();
    Press(isFar ? eButton::DASH_FORWARD_FAR : eButton::RIGHT_SWIPE);
}

/// A press is tried until its move begins, mostly in the next step.
void PanelGameInput::BeginStep()
{
    CountStep(Time::FixedDelta());
    if (!KRN::p1ControlsScript) return;
    TakePress();
    if (m_BufferedInput == eButton::MAX) return;
    if (Reversals::Answer(*KRN::p1ControlsScript, m_BufferedInput)) return ResetBufferedInput();
    const Readiness readiness = ReadinessFor(m_BufferedInput);
    if (readiness == Readiness::Soon) return;
    if (readiness == Readiness::Never || !Presses::Play(1, m_BufferedInput)) return ResetBufferedInput();
    m_moveAtPress = KRN::p1ControlsScript->currentMove;
    if (m_BufferedInput == eButton::TAG && !m_moveAtPress) BeginTag(*KRN::p1ControlsScript);
}

/// Whoever goes on striking still gets the special that he has asked for.
void PanelGameInput::TakePress()
{
    const eButton press = std::exchange(m_press, eButton::MAX);
    if (press == eButton::MAX || (IsSpecial(m_BufferedInput) && !IsSpecial(press))) return;
    m_BufferedInput = press;
    m_fInputBufferTime = 0.0f;
    m_moveAtPress = KRN::p1ControlsScript->currentMove;
}

PanelGameInput::Readiness PanelGameInput::ReadinessFor(eButton button) const
{
    const ControlsScript& fighter = *KRN::p1ControlsScript;
    if (IsTagging() || Presses::IsBusy(fighter) || fighter.gotBlockedStunTime > 0.0f) return Readiness::Never;
    if (!fighter.currentMove && fighter.stunTime > 0.0f) {
        const bool isNear =
            fighter.comboEndStunTime > 0.0f || m_fInputBufferTime + fighter.stunTime <= INPUT_BUFFER_TIME;
        return isNear && button != eButton::CHARGE ? Readiness::Soon : Readiness::Never;
    }
    if (IsSpecial(button) && IsInLightAttack(fighter)) return Readiness::Soon;
    if (fighter.currentMove && fighter.currentMove != m_moveAtPress) return Readiness::Never; // it has begun
    if (m_fInputBufferTime > INPUT_BUFFER_TIME) return Readiness::Never;
    const bool isFreeNow = !fighter.currentMove && m_moveAtPress;
    return fighter.storedMove && !isFreeNow ? Readiness::Soon : Readiness::Now;
}

void PanelGameInput::CountStep(float seconds)
{
    const bool isWaitingForAttack =
        IsSpecial(m_BufferedInput) && KRN::p1ControlsScript && IsInLightAttack(*KRN::p1ControlsScript);
    if (m_BufferedInput != eButton::MAX && !isWaitingForAttack) m_fInputBufferTime += seconds;
    m_BlockExploitTracker += seconds;
    if (m_BlockExploitTracker > spamSeconds) m_BlockExploitCounter = 0;
    if (m_enableAfterSeconds > 0.0f && (m_enableAfterSeconds -= seconds) <= 0.0f) inputEnabled = true;
    // A tag that was called for and never began leaves him his hands.
    m_tagRequestSeconds = m_IsTagInputGiven && !m_IsTagInit1 ? m_tagRequestSeconds + seconds : 0.0f;
    if (m_tagRequestSeconds > tagRequestLasts) m_IsTagInputGiven = false;
}

// --- What is held

void PanelGameInput::HoldBlock(bool isHeld)
{
    if (isHeld && !m_blockTap) {
        ++m_BlockExploitCounter;
        m_BlockExploitTracker = 0.0f;
        KRN::p1ControlsScript->UpdateTrackingAttemptBlock(true);
    }
    m_blockTap = isHeld;
}

bool PanelGameInput::GetBlockSpamExploit() const { return m_BlockExploitCounter > fairBlocks; }

bool PanelGameInput::IsAutoParryActive() const
{
    return KRN::p1ControlsScript->m_CharacterDetailsRef->HasRunningAbility(eAbilityCategoryType::AUTOPARRY);
}

bool PanelGameInput::GetButton(std::string_view key) const
{
    if (key == "P1Button5") return m_blockTap;
    const ControlsScript* fighter = KRN::p1ControlsScript.Get();
    const int forward = fighter ? -fighter->m_mirror : 0;
    if (m_walk == 0 || forward == 0) return false;
    return key == (m_walk == forward ? "P1Button1" : "P1Button2");
}

// --- Partners

bool PanelGameInput::IsTagging() const
{
    const TindraRandomAI* ai = TindraRandomAI::Of(2);
    return m_IsInTag || m_isInTagInTrans || m_isInTagOutTrans || m_IsTagInputGiven || m_IsTagInit1 ||
           m_IsTagFlowSuccess || (ai && ai->m_isInTag);
}

void PanelGameInput::CallPartner(int index)
{
    const Ptr<TagTeam>& team = TagManager::Current().m_playerTagTeam;
    ControlsScript& fighter = *KRN::p1ControlsScript;
    if (!team || !team->CanComeIn(index) || IsTagging() || Presses::IsBusy(fighter) || fighter.m_isInPhysicalStun)
        return;
    if (fighter.currentMove && ControlsScript::IsT2TAttack(*fighter.currentMove)) {
        fighter.KillCurrentMove(false);
        fighter.storedMove = nullptr;
    }
    team->m_playerToBeTaggedIn = index;
    m_press = eButton::TAG;
}

/// From here on he does nothing else.
void PanelGameInput::BeginTag(const ControlsScript& fighter)
{
    ResetBufferedInput();
    m_IsTagInputGiven = true;
    if (fighter.m_callBackMgr) fighter.m_callBackMgr->OnTagPlayer();
}

void PanelGameInput::CallForHelp(int index)
{
    if (KRN::IsInSpecial()) return;
    AADetails* ready = AssistAbilityManager::FirstReady(true);
    if (index >= 0)
        AssistAbilityManager::ActivateAA(index, true);
    else if (ready)
        AssistAbilityManager::ActivateAA(*ready);
}

// --- The end on time

void PanelGameInput::EndOnTime(eMatchType type)
{
    ControlsScript& player = *KRN::p1ControlsScript;
    ControlsScript& opponent = *player.opControlsScript;
    DisableInputAll();
    if (TindraRandomAI* ai = TindraRandomAI::Of(2)) ai->EnableDisableAIDecision(false);
    const eGameMode mode = GameManager::Mode();
    if (type == eMatchType::LADDER || type == eMatchType::EVENT_C) {
        const bool isPlayers = player.m_healthManager->m_CurrentHealth > opponent.m_healthManager->m_CurrentHealth;
        (isPlayers ? player : opponent).SetGameToLadderThroughTime();
    } else if (type == eMatchType::EVENT_A || type == eMatchType::EVENT_B || mode == eGameMode::ALLIANCE_EVENT ||
               mode == eGameMode::PVE_EVENT) {
        player.SetGameToEndThroughTime();
    }
}
