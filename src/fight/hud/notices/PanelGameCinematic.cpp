#include "fight/hud/notices/PanelGameCinematic.h"

#include "engine/base/Fields.h"
#include "engine/ui/Widgets.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGameSpecial.h"

static constexpr float outside = 256.0f;

void PanelGameCinematic::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objTop, objBottom, labelText);
    SKIPPED(f, m_frame);
}

void PanelGameCinematic::InitializePanel()
{
    untilDestroyed.Add(OnShowCinematicEvent, this,
                       [this](const std::string& text, bool isInstant) { m_frame.Set({true, text, isInstant}); });
    untilDestroyed.Add(OnHideCinematicEvent, this, [this](bool isInstant) { m_frame.Set({false, "", isInstant}); });
}

void PanelGameCinematic::ShowFrame()
{
    const auto [isOn, text, isInstant] = m_frame.Now();
    if (!isOn && !IsOpen()) return;
    if (!IsOpen()) {
        Enable(isInstant);
        MoveBars(outside, 0.0f);
    }
    const float seconds = isInstant ? 0.0f : isOn ? delayOn : delayOff;
    if (isOn) ShowName(text);
    PanelGamePlayer::OnToggleCinematicEvent(isOn, seconds);
    PanelGameSpecial::OnToggleCinematicEvent(isOn, 0.0f);
    MoveBars(isOn ? 0.0f : outside, seconds);
    if (!isOn) Disable(isInstant);
}

/// Uses the game's time, so that a pause stops the bars.
void PanelGameCinematic::MoveBars(float y, float seconds)
{
    TweenPosition::Begin(*objTop, seconds, {0.0f, y, 0.0f}, {.isScaled = true});
    TweenPosition::Begin(*objBottom, seconds, {0.0f, -y, 0.0f}, {.isScaled = true});
}

void PanelGameCinematic::ShowName(const std::string& text)
{
    constexpr float readSeconds = 5.0f, fadeSeconds = 0.5f;
    labelText->SetText(text);
    labelText->SetAlpha(text.empty() ? 0.0f : 1.0f);
    if (!text.empty())
        TweenAlpha::Begin(labelText->Object(), fadeSeconds, 0.0f, {.delay = readSeconds, .isScaled = true});
}
