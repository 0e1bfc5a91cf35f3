#include "fight/ai/TindraRandomAI.h"

#include "engine/base/Fields.h"
#include "fight/cards/Card.h"
#include "fight/engine/KRN.h"
#include "fight/input/KRNController.h"

TindraRandomAI* TindraRandomAI::Of(int player)
{
    const KRNController* controller = KRN::GetController(player);
    return controller ? dynamic_cast<TindraRandomAI*>(controller->GetCpuController()) : nullptr;
}

void TindraRandomAI::Describe(Fields& f)
{
    AbstractInputController::Describe(f);
    MEMBERS(f, m_idleAfterSpecial, m_isInTag, m_isInTagInTrans, m_isInTagOutTrans, m_IsTagFlowSuccess);
}
