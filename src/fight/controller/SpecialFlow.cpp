// Functions that decide how a special that is under way goes on. Their decision counts, even if the players press other
// buttons.
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/Counts.h"
#include "fight/engine/KRN.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/moves/MoveInfo.h"

namespace {

constexpr float loopDamageSeconds = 0.5f;

void Decide(ControlsScript& fighter, eReversalResult decision)
{
    fighter.special.m_forceMode = true;
    fighter.special.m_reversalResult = decision;
}

void ManageReversalUI(ControlsScript& fighter)
{
    if (KRN::IsLocal(fighter.playerNum)) SpecialEvents::OnDisplayReversalEvent(nullptr, 0.0f);
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (card && card->m_isMatchSpecificMove == eMatchType::LADDER) return;
    Counts::FailSpecial(fighter, SpecialEvents::Failure::Reversed);
}

}

void ControlsScript::SetFlow_ON() { Decide(*this, eReversalResult::NONE); }

void ControlsScript::SetFlow_OFF()
{
    special.m_forceMode = false;
    special.m_reversalResult = eReversalResult::NONE;
}

void ControlsScript::SetFlowToReverse()
{
    Decide(*this, eReversalResult::REVERSE);
    ManageReversalUI(*this);
    if (m_callBackMgr) m_callBackMgr->OnReverse();
}

void ControlsScript::SetFlowToCounter() { Decide(*this, eReversalResult::COUNTER); }

void ControlsScript::SetFlowToSuccess() { Decide(*this, eReversalResult::SUCCESS); }

void ControlsScript::SetFlowToLoopDamage()
{
    Decide(*this, eReversalResult::LOOP_DAMAGE);
    SetFlowToLoopDelayed(loopDamageSeconds);
}

void ControlsScript::SetFlowToLoopDelayed(float seconds)
{
    KRN::DelaySynchronizedAction({this, &ControlsScript::SetFlow_ON}, seconds);
}

void ControlsScript::SetGameToEndThroughPin()
{
    // true if the fight has been decided before, when the player saw that the pin holds; it isn't decided a second time
    const bool isDecided = std::exchange(special.m_canGameEnd, true);
    SetFlowToSuccess();
    if (!isDecided) DecideFight();
}

bool ControlsScript::IsT2TAttack(const MoveInfo& move)
{
    return move.m_reversalType == eReversalResult::BASIC && IsStrike(move.m_basicType);
}

bool ControlsScript::IsInCharge() const
{
    const Ptr<Card> card = GetCurrentCard();
    if (card && card->m_type == eMoveType::CHARGE) return true;
    return currentMove &&
           (currentMove->m_basicType == eBasicMoveType::CHARGE ||
            (currentMove->m_reversalType == eReversalResult::LOOP && currentMove->m_sourceLoopType == eLoopType::NONE));
}
