#include "ui/framework/PanelConnecting.h"

#include "engine/base/Fields.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/widgets/Label.h"

PanelConnecting::Waiting::Waiting(std::string text) : m_text(std::move(text))
{
    m_waiting.push_back(this);
    OnChanged();
}

void PanelConnecting::Waiting::End()
{
    if (std::erase(m_waiting, this) > 0) OnChanged();
}

void PanelConnecting::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objAnim, labelConnect);
}

void PanelConnecting::InitializePanel()
{
    m_waiting.clear(); // entries may remain if the game has started again
    untilDestroyed.Add(OnChanged, this, &PanelConnecting::Refresh);
    untilDestroyed.Add(Scenes::Loaded(), this, &PanelConnecting::OnSceneLoaded);
}

/// Ends all waiting when the scene changes, so that a request from the menu doesn't cover the ring.
void PanelConnecting::OnSceneLoaded(Scene&, LoadMode mode)
{
    if (mode != LoadMode::Single || m_waiting.empty()) return;
    m_waiting.clear();
    Refresh();
}

void PanelConnecting::Refresh()
{
    constexpr float aboveText = 184.0f;
    StopAllRoutines(); // keeps the panel from hiding, if it was just about to
    if (m_waiting.empty()) {
        if (Object().IsActive())
            StartRoutine(HideAfterFrame());
        else
            Disable(false);
        return;
    }
    const std::string& text = m_waiting.back()->m_text;
    labelConnect->SetText(text);
    objAnim->SetLocalPosition({0.0f, text.empty() ? 0.0f : aboveText, 0.0f});
    if (!IsOpen()) Enable(false);
}

/// Hides the panel, unless another request begins in the same frame.
Routine PanelConnecting::HideAfterFrame()
{
    co_await EndOfFrame();
    Disable(false);
}
