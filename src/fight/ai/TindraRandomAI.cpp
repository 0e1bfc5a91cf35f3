#include "fight/ai/TindraRandomAI.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/KRNController.h"
#include "fight/hands/Presses.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"

#include <algorithm>

namespace {

constexpr double secondsInDecision = 0.3;
constexpr double secondsInReaction = 0.5;
constexpr float specialAttemptSeconds = 1.25f;
constexpr float tauntAttemptSeconds = 1.7f;
constexpr float shortStun = 0.01f;

/// Whether a light attack has begun and may still land.
bool IsStriking(const ControlsScript& fighter)
{
    return fighter.currentMove && ControlsScript::IsT2TAttack(*fighter.currentMove) && !fighter.didMoveHit;
}

/// Whether a stun keeps the fighter from using the button.
bool IsStunnedFor(const ControlsScript& fighter, eButton button)
{
    if (fighter.stun.m_isInPhysicalStun) return fighter.stun.gotBlockedStunTime > 0.0f;
    if (fighter.stun.comboEndStunTime > 0.0f) return true;
    return button != eButton::BLOCK &&
           (fighter.currentSubState == SubStates::Stunned || fighter.stun.stunTime > shortStun);
}

}

TindraRandomAI* TindraRandomAI::Of(int player)
{
    const KRNController* controller = KRN::GetController(player);
    return controller ? dynamic_cast<TindraRandomAI*>(controller->GetCpuController()) : nullptr;
}

// --- The computer's view of the fight

ControlsScript& TindraRandomAI::Self() const { return *KRN::GetControlsScript(GetPlayer()); }
ControlsScript& TindraRandomAI::Opponent() const { return *Self().opControlsScript; }
MoveMapBase& TindraRandomAI::Moves() const { return *Self().GetMyMoveMap(); }

float TindraRandomAI::EnergyOf(const ControlsScript& fighter)
{
    const EnergySystem* energy = fighter.MyEnergySystem();
    return energy ? energy->m_energy : 0.0f;
}

bool TindraRandomAI::IsStunned(const ControlsScript& fighter)
{
    return fighter.currentSubState == SubStates::Stunned || fighter.stun.gotBlockedStunTime > 0.0f;
}

bool TindraRandomAI::IsOnSpecial(const ControlsScript& fighter)
{
    return fighter.isInSpecialMode() || fighter.special.isInSpecialMoveFlow;
}

bool TindraRandomAI::IsStepping(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& move = fighter.storedMove ? fighter.storedMove : fighter.currentMove;
    return move && move->m_basicType == eBasicMoveType::TRANSITION;
}

/// Whether the computer decides anything now: not before the bell, in a pause, while its fighter is dazed, or while an
/// ability forces the opponent to attack.
bool TindraRandomAI::IsAwake() const
{
    const LevelManager* level = KRN::MyLevelManager.Get();
    const bool isBeforeBell = level && !level->m_fightStarted;
    return !isBeforeBell && Time::Now() >= m_pausedUntil && !Self().stun.IsInPhysicalStun_Anim() &&
           !Hands::OfOther(GetPlayer()).MustAttack();
}

bool TindraRandomAI::IsFree() const
{
    return IsAwake() && !m_isHeld && KRN::GetCPU(GetPlayer()) && !IsOnSpecial(Self()) && !m_spAttempt &&
           !OwnHands().IsTagging() && !KRN::IsInCinematicMode();
}

int TindraRandomAI::Distance() const { return Self().DistancePercent(); }

/// Returns the button for this kind of move. Doesn't choose one of the button's cards by chance, since only the fight
/// may do that. If the deck has no card for the far version of a move, the button of the near version is taken.
eButton TindraRandomAI::ButtonFor(eMoveType move) const
{
    for (const auto& [button, slot] : Moves().m_inputMap)
        if (!slot.cards.empty() && slot.cards.front() && slot.cards.front()->m_type == move) return button;
    if (move == eMoveType::DASH_FORWARD_FAR) return ButtonFor(eMoveType::DASH_FOWARD);
    return move == eMoveType::SWIPE_FAR ? ButtonFor(eMoveType::SWIPE) : eButton::MAX;
}

// --- Set-up and frames

void TindraRandomAI::Initialize(const std::vector<Ptr<InputReferences>>& references)
{
    AbstractInputController::Initialize(references);
    m_random.Reset(static_cast<uint64_t>(Random::Range(0, std::numeric_limits<int>::max())));
}

bool TindraRandomAI::HandleRegisterations()
{
    const ControlsScript* self = KRN::GetControlsScript(GetPlayer());
    if (!self || !self->m_callBackMgr || !self->opControlsScript || !self->opControlsScript->m_callBackMgr ||
        !self->GetMyMoveMap())
        return false;
    if (m_heardSide && m_heardSide.Get() == self->m_callBackMgr.Get()) return true;

    // Makes a handler that ignores events in steps that run again after a rewind.
    const auto awake = [this](auto method) {
        return [this, method](const auto&... what) {
            if (!DeterminismMode::IsResimulating() && !DeterminismMode::SilencesAi()) (this->*method)(what...);
        };
    };
    CallBackManager& mine = *self->m_callBackMgr;
    CallBackManager& theirs = *self->opControlsScript->m_callBackMgr;
    m_hears.clear();
    m_hears.push_back(mine.Del_OnIdle.Connect(awake(&TindraRandomAI::OnSelfIdle)));
    m_hears.push_back(mine.Del_OnSetMove.Connect(awake(&TindraRandomAI::OnSelfSetMove)));
    m_hears.push_back(mine.Del_OnHit.Connect(awake(&TindraRandomAI::OnSelfHit)));
    m_hears.push_back(mine.Del_OnBlockHit.Connect(awake(&TindraRandomAI::OnSelfBlockHit)));
    m_hears.push_back(theirs.Del_OnIdle.Connect(awake(&TindraRandomAI::OnOpponentIdle)));
    m_hears.push_back(theirs.Del_OnSetMove.Connect(awake(&TindraRandomAI::OnOpponentSetMove)));
    m_hears.push_back(theirs.Del_OnHit.Connect(awake(&TindraRandomAI::OnOpponentHit)));
    m_hears.push_back(theirs.Del_OnBlockHit.Connect(awake(&TindraRandomAI::OnOpponentBlockHit)));
    m_hears.push_back(theirs.Del_OnReversalWindowOpen.Connect(awake(&TindraRandomAI::OnOppReversalWindowOpen)));
    m_heardSide = self->m_callBackMgr;
    SetDecisionTime(tuning.m_idleAfterStart);
    ValidateTagPossibility();
    return true;
}

void TindraRandomAI::DoUpdate()
{
    if (!IsInitialized() || !HandleRegisterations() || DeterminismMode::SilencesAi()) return;
    AdaptToTaggedMember();
    RunPlans();
    PressBuffered();
    CountTimers();
    MLUpdateMethods(Time::Delta());
}

void TindraRandomAI::CountTimers()
{
    const double now = Time::UnscaledNow();
    if (timeLastDecision == never) timeLastDecision = now;
    if (now - timeLastReactionDecision >= secondsInReaction)
        m_isInReactionDecision = m_isInSpecialCounterDecision = false;
    if (now - timeLastDecision >= secondsInDecision) m_isInDecision = false;
    if (now - timeLastDecision < static_cast<double>(m_decisionTime) || Self().GetTimeTilBranch() > 0.0f) return;
    if (!IsFree()) return;
    timeLastDecision = now;
    TakeDecisionForRegularAttack();
}

// --- Plans

void TindraRandomAI::PlanLater(float seconds, Plan::Deed deed, int argument)
{
    m_plans.push_back({Time::Now() + static_cast<double>(seconds), deed, argument});
}

void TindraRandomAI::CancelPlans(Plan::Deed deed)
{
    std::erase_if(m_plans, [&](const Plan& plan) { return plan.deed == deed; });
}

void TindraRandomAI::ForgetDecisions()
{
    CancelPlans(&TindraRandomAI::DelayDecision);
    CancelPlans(&TindraRandomAI::DelayCounterDecision);
    CancelPlans(&TindraRandomAI::SetReversal);
}

/// Runs the plans that are due. Searches again after each one, since a plan may change the others.
void TindraRandomAI::RunPlans()
{
    const auto isDue = [now = Time::Now()](const Plan& plan) { return plan.at <= now; };
    for (auto due = std::ranges::find_if(m_plans, isDue); due != m_plans.end();
         due = std::ranges::find_if(m_plans, isDue)) {
        const Plan plan = *due;
        m_plans.erase(due);
        (this->*plan.deed)(plan.argument);
    }
}

// --- Presses

void TindraRandomAI::ExecuteDecision(eButton button)
{
    OnSendButton(button);
    if (button == eButton::MAX || !IsAwake() || m_isHeld || !KRN::GetCPU(GetPlayer())) return;
    if (IsStunnedFor(Self(), button)) return ResetBlock();
    m_isInSpecialCounterDecision = false;
    if (IsSpecial(button) || button == eButton::CHARGE) {
        m_spAttempt = true;
        CancelPlans(&TindraRandomAI::ClearSPAttemptInput);
        PlanLater(specialAttemptSeconds, &TindraRandomAI::ClearSPAttemptInput);
    }
    if (button == eButton::TAUNT) {
        m_tauntAttempt = true;
        PlanLater(tauntAttemptSeconds, &TindraRandomAI::ClearTauntAttemptInput);
    }
    PressLater(IsOutOfReach(button) ? StepIn() : button);
}

bool TindraRandomAI::IsOutOfReach(eButton button) const
{
    return IsOneOf(button, {eButton::TAP, eButton::RIGHT_SWIPE}) && Distance() > Hands::DISTANCE_STRIKE;
}

/// Returns the button for a step towards the opponent. Soon after the step, the computer decides anew.
eButton TindraRandomAI::StepIn()
{
    m_decisionTime = m_random.Range(0.0f, tuning.m_counterDelayVariance);
    return eButton::DASH_FORWARD;
}

/// Presses the button now. Only a special has to wait while the fighter steps, or strikes and hasn't hit.
void TindraRandomAI::PressLater(eButton button)
{
    if (IsSpecial(button) && m_DEBUG_disableSpecialMoves) return;
    if (AbilityBase* forbidding = Presses::ForbiddenBy(Self(), button)) return forbidding->LightUp();
    if (IsSpecial(button) && (IsStriking(Self()) || IsStepping(Self())))
        m_BufferedDecision = button;
    else
        Decisions::AddPress(GetPlayer(), button);
}

void TindraRandomAI::PressBuffered()
{
    if (m_BufferedDecision == eButton::MAX || IsStriking(Self()) || IsStepping(Self())) return;
    const eButton button = std::exchange(m_BufferedDecision, eButton::MAX);
    if (IsAwake()) PressLater(button);
}

void TindraRandomAI::DecideTo(Hands::Act act, int argument) const
{
    Decisions::Make(GetPlayer(), Decisions::Kind::Computer, static_cast<int>(act), argument);
}

void TindraRandomAI::DoFixedUpdate()
{
    currentFrameInputs.Set(GetInputReference(ButtonPress::Button5), InputEvents(OwnHands().m_blockTap));
    AbstractInputController::DoFixedUpdate();
}

// --- Switches

void TindraRandomAI::ResetInputs()
{
    if (!m_isInBlock) m_BufferedDecision = eButton::MAX;
}

void TindraRandomAI::ResetAll()
{
    ResetInputs();
    ResetBlock();
    timeLastDecision = Time::UnscaledNow();
}

void TindraRandomAI::Hold(bool isHeld)
{
    m_isHeld = isHeld;
    if (isHeld) ForgetDecisions();
    ResetAll();
}

void TindraRandomAI::PauseDecisions(float seconds)
{
    m_pausedUntil = std::max(m_pausedUntil, Time::Now() + static_cast<double>(seconds));
}

void TindraRandomAI::OnlyDefendFor(float seconds)
{
    timeLastDecision = Time::UnscaledNow();
    m_decisionTime = seconds;
}

void TindraRandomAI::DisableAIDecisions(bool isOff)
{
    m_DEBUG_disableAllDecisions = isOff;
    m_DEBUG_disableMakeDecisions = m_DEBUG_disableCounterDecisions = m_DEBUG_disableReactionDecisions = isOff;
}

void TindraRandomAI::SetDecisionChannels(bool attacks, bool countersAndReactions)
{
    m_DEBUG_disableAllDecisions = false;
    m_DEBUG_disableMakeDecisions = !attacks;
    m_DEBUG_disableCounterDecisions = m_DEBUG_disableReactionDecisions = !countersAndReactions;
}

void TindraRandomAI::Describe(Fields& f)
{
    AbstractInputController::Describe(f);
    MEMBERS(f, m_idleAfterSpecial, m_aiBlockSynergyPercent, m_aiParrySynergyPercent, m_aiReveralSynergyPercent,
            m_aiDifficultySynergyPercent);
    // The computer's plans and memory stay as they are when the fight is rewound.
    SKIPPED(f, OnChangeState, OnSendButton, DecisionsTakenOverByML, mlInputButton, chargeInputDisable, doSpecial,
            lastSituation, chargeResetTime, m_StopMLBlock, parryPity, m_DEBUG_disableAllDecisions,
            m_DEBUG_disableMakeDecisions, m_DEBUG_disableCounterDecisions, m_DEBUG_disableReactionDecisions,
            m_DEBUG_disableSpecialMoves, tuning, aiDifficulty, currentAIBehavior, m_weightMatrix, m_WtMat, m_random,
            m_hears, m_heardSide, m_plans, m_BufferedDecision, m_isActive, m_pausedUntil, m_isHeld, m_hasOverwhelmed,
            m_spAttempt, m_tauntAttempt, m_decisionTime, timeLastDecision, timeLastReactionDecision,
            m_OpponentChargeStart, m_isInDecision, m_isInReactionDecision, m_isInSpecialCounterDecision, m_isInBlock,
            m_continuousBlockCheat, parryAttempted, blockHits, stopSpam, spamExploitCheck, m_habits, m_isForeseen,
            abilityMove, signatureVulnerableActive, specialVulnerableActive, chargeVulnerableActive, reverseAllActive,
            balanceManager, m_partners, TagOppNum, m_shouldTag, m_TagInIndex, startTagProb, currTagProb);
}
