// What a move's end settles for the abilities, and whether a pin follows.
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"

bool ControlsScript::CurrentMoveContainsActiveChainForPin() const
{
    if (!currentMove || currentMove->frameLinks.empty()) return false;
    const auto& next = currentMove->frameLinks.front()->linkableMoves;
    return !next.empty() && next.front() && next.front()->m_isPinType;
}

bool ControlsScript::IsInTagTransitionTandemInit1(const MoveInfo& move, const Ptr<Card>& card) const
{
    return move.m_reversalType == eReversalResult::INIT_1 && IsTagTransitionCard(card);
}

void ControlsScript::ResetMirrorsOnAnimEnd()
{
    SetMirror(playerNum == 1 ? -1 : 1);
    if (KRN::config->characterRotationOptions.autoMirror) ForceMirror(playerNum != 1);
}
