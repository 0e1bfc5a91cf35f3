#include "fight/hud/results/PanelGameResults.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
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

/// Moves the view of the ring away from the texts.
void PanelGameResults::PrepareEnablePanel(bool instant)
{
    const float toTheSide = UiMirror::IsOn() ? 0.35f : -0.35f;
    ResultsScreen::PrepareEnablePanel(instant);
    if (Camera* camera = Camera::Main()) camera->shift = toTheSide;
}

/// The replay lies behind a dark cover, so it needs no sharp picture.
void PanelGameResults::OnFrame() { Screen::DimScenes(); }

void PanelGameResults::ReplayScreenFlash()
{
    flash->ResetToBeginning();
    flash->PlayForward();
}
