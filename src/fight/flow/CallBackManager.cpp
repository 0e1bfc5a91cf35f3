/*
 * Describes m_isPlayer as the component's one member and passes the events to SKIPPED; a new event
 * belongs in that list.
 */
#include "fight/flow/CallBackManager.h"

#include "engine/base/Fields.h"

void CallBackManager::Describe(Fields& f)
{
    SKIPPED(f, Del_OnIdle, Del_OnSetMove, Del_OnPreHit, Del_OnHit, Del_OnBlockHit, Del_OnSetBlock, Del_OnTagPlayer,
            Del_OnTagAI, Del_OnTagPlayerFinished, Del_OnTagAIFinished, Del_OnReversalWindowOpen,
            Del_OnReversalWindowClose, Del_OnReverse);
    MEMBERS(f, m_isPlayer);
}
