#include "fight/input/PanelGameInput.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/Reversals.h"
#include "fight/hud/PanelGameSpecial.h"

Event<Ptr<Card>, float>& PanelGameInput::OnDisplayReversalEvent = *new Event<Ptr<Card>, float>;
Event<>& PanelGameInput::OnNewTagOutTransitionEvent = *new Event<>;
Event<eButton>& PanelGameInput::OnAttemptSpecialEvent = *new Event<eButton>;
Event<eButton>& PanelGameInput::OnAttemptReversalEvent = *new Event<eButton>;
Event<bool, PanelGamePlayerTagObject&>& PanelGameInput::OnAttemptTagEvent3v3 =
    *new Event<bool, PanelGamePlayerTagObject&>;

void PanelGameInput::DescribeStatics(Fields& f) { MEMBERS(f, s_holdDamage); }

void PanelGameInput::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, m_blockTap, m_IsInTag, m_isInTagInTrans, m_isInTagOutTrans, m_IsTagInputGiven, m_IsTagInit1,
            m_IsTagFlowSuccess);
    SKIPPED(f, m_reversals);
}

void PanelGameInput::OnFrame()
{
    if (KRN::p1ControlsScript && KRN::p2ControlsScript) ShowReversals();
}

void PanelGameInput::ShowReversals()
{
    std::vector<eButton> offered = Reversals::Offered(*KRN::p1ControlsScript);
    if (offered == m_reversals) return;
    m_reversals = std::move(offered);
    PanelGameSpecial::OnSpecialReversalEvent(eButton::MAX, 0.0f);
    for (const eButton button : m_reversals)
        PanelGameSpecial::OnSpecialReversalEvent(button, GameVariables::Instance().MoveData.WINDOW_DURATION_TIME);
}

void PanelGameInput::InitializePanel()
{
    for (Event<eButton>* attempt : {&OnAttemptSpecialEvent, &OnAttemptReversalEvent})
        untilDestroyed.Add(*attempt, this, [](eButton button) { Decisions::Press(1, button); });
}
