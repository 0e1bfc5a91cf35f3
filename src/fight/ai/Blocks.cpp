// How the computer opponent blocks.
#include "fight/ai/TindraRandomAI.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"

void TindraRandomAI::SetBlock()
{
    const ControlsScript& self = Self();
    const Ptr<MoveInfo> attack = Opponent().currentMove;
    if (KRN::IsInCinematicMode() || self.isInSpecialMode() || self.IsInSpecialMoveStart() ||
        (attack && attack->m_reversalType == eReversalResult::INIT_2))
        return;
    // An end planned by an earlier call would otherwise cut this block short. Calling again while
    // blocking thus restarts the hold time without pressing the button again.
    CancelPlans(&TindraRandomAI::EndBlock);
    if (!m_isInBlock) {
        m_isInBlock = true;
        m_isActive = false;
        DecideTo(parryAttempted || ParriesForAgent() ? Hands::Act::HoldBlockToParry : Hands::Act::HoldBlock);
        ExecuteDecision(eButton::BLOCK);
    }
    if (!m_continuousBlockCheat) PlanLater(tuning.m_blockHoldTime, &TindraRandomAI::EndBlock);
}

void TindraRandomAI::ResetBlock()
{
    CancelPlans(&TindraRandomAI::EndBlock);
    // The planned end is already cancelled by now, but a continuous block itself stays.
    if (!m_isInBlock || m_continuousBlockCheat) return;
    m_isInBlock = parryAttempted = false;
    m_isActive = true;
    DecideTo(Hands::Act::LetGoOfBlock);
}

void TindraRandomAI::EnableContinuousBlock(bool isOn)
{
    // The flag must change first: SetBlock reads it to plan no end, and ResetBlock would return
    // early if it were still set.
    m_continuousBlockCheat = isOn;
    isOn ? SetBlock() : ResetBlock();
}
