#include "fight/hud/results/PanelGameResults.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/events/ArenaEvents.h"

void PanelGameResults::Describe(Fields& f)
{
    ResultsScreen::Describe(f);
    MEMBERS(f, flash);
}

void PanelGameResults::InitializePanel()
{
    ResultsScreen::InitializePanel();
    untilDestroyed.Add(ArenaEvents::OnReplayMoveEvent, this, &PanelGameResults::ReplayScreenFlash);
}

/// Moves the view of the ring beside the panel, and makes it small enough to show both wrestlers there.
void PanelGameResults::PrepareEnablePanel(bool instant)
{
    constexpr float small = 0.65f;
    const float toTheSide = UiMirror::IsOn() ? 0.55f : -0.55f;
    ResultsScreen::PrepareEnablePanel(instant);
    if (Camera* camera = Camera::Main()) {
        camera->shift = toTheSide;
        camera->zoom = small;
    }
}

void PanelGameResults::ReplayScreenFlash()
{
    flash->ResetToBeginning();
    flash->PlayForward();
}
