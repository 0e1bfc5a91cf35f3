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
}

void PanelGameCinematic::InitializePanel()
{
    untilDestroyed.Add(OnShowCinematicEvent, this, &PanelGameCinematic::OnShowCinematic);
    untilDestroyed.Add(OnHideCinematicEvent, this, &PanelGameCinematic::OnHideCinematic);
}

void PanelGameCinematic::OnShowCinematic(const std::string& text, bool instant)
{
    if (!IsOpen()) {
        Enable(instant);
        MoveBars(outside, 0.0f);
    }
    const float seconds = instant ? 0.0f : delayOn;
    ShowName(text);
    PanelGamePlayer::OnToggleCinematicEvent(true, seconds);
    PanelGameSpecial::OnToggleCinematicEvent(true, 0.0f);
    MoveBars(0.0f, seconds);
}

void PanelGameCinematic::OnHideCinematic(bool instant)
{
    if (!IsOpen()) return;
    const float seconds = instant ? 0.0f : delayOff;
    PanelGamePlayer::OnToggleCinematicEvent(false, seconds);
    PanelGameSpecial::OnToggleCinematicEvent(false, 0.0f);
    MoveBars(outside, seconds);
    Disable(instant);
}

/// With the game: a pause holds them where they are.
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
