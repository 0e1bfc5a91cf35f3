#include "ui/framework/PanelConnecting.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Label.h"

void PanelConnecting::Waiting::End()
{
    if (!std::exchange(m_hasEnded, true)) OnHideConnectEvent();
}

void PanelConnecting::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objAnim, labelConnect);
}

void PanelConnecting::InitializePanel()
{
    untilDestroyed.Add(OnDisplayConnectEvent, this, &PanelConnecting::OnDisplayConnect);
    untilDestroyed.Add(OnUpdateTextEvent, this, &PanelConnecting::OnUpdateText);
    untilDestroyed.Add(OnHideConnectEvent, this, &PanelConnecting::OnHideConnect);
    untilDestroyed.Add(OnInstantHideConnectEvent, this, &PanelConnecting::OnInstantHideConnect);
}

void PanelConnecting::DestroyPanel() { isActive = false; }

void PanelConnecting::OnDisplayConnect(const std::string& text)
{
    constexpr float aboveText = 184.0f;
    StopAllRoutines(); // it may be about to hide
    labelConnect->SetText(text);
    objAnim->SetLocalPosition({0.0f, text.empty() ? 0.0f : aboveText, 0.0f});
    if (!std::exchange(isActive, true)) Enable(false);
}

void PanelConnecting::OnUpdateText(const std::string& text)
{
    if (isActive)
        labelConnect->SetText(text);
    else
        OnDisplayConnect(text);
}

void PanelConnecting::OnHideConnect()
{
    if (!std::exchange(isActive, false)) return;
    if (Object().IsActive())
        StartRoutine(HideAfterFrame());
    else
        Disable(false);
}

Routine PanelConnecting::HideAfterFrame()
{
    co_await EndOfFrame();
    Disable(false);
}

void PanelConnecting::OnInstantHideConnect()
{
    if (std::exchange(isActive, false)) Disable(true);
}
