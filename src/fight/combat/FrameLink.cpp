/*
 * Lists the fields of a link for `Fields`, both its fixed conditions and whether it is open now;
 * `MoveInfo.h` is needed because the header only declares that class.
 */
#include "fight/combat/FrameLink.h"

#include "engine/base/Fields.h"
#include "fight/moves/MoveInfo.h"

void FrameLink::Describe(Fields& f)
{
    MEMBERS(f, linkType, allowBuffer, onStrike, onBlock, onParry, moveCancelDistance, activeFramesBegins,
            activeFramesEnds, counterMoveType, counterMoveFilter, disableHitImpact, anyHitStrength, hitStrength,
            anyStrokeHitBox, hitBoxType, anyHitType, hitType, ignoreInputs, ignorePlayerConditions,
            nextMoveStartupFrame, linkableMoves, cancelable, counterCancelable, m_isSuccessCase);
}
