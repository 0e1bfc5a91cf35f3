#include "fight/hud/results/PanelGameResults.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/events/ArenaEvents.h"

void PanelGameResults::Describe(Fields& f)
{
    ResultsScreen::Describe(f);
    MEMBERS(f, flash);
    SKIPPED(f, m_hasReplay, m_isReplaySeen);
}

void PanelGameResults::InitializePanel()
{
    ResultsScreen::InitializePanel();
    untilDestroyed.Add(ArenaEvents::OnReplayMoveEvent, this, &PanelGameResults::ReplayScreenFlash);
}

/// Moves the view of the ring away from the texts.
void PanelGameResults::PrepareEnablePanel(bool instant)
{
    const float toTheSide = UiMirror::IsOn() ? 0.54f : -0.54f;
    ResultsScreen::PrepareEnablePanel(instant);
    if (Camera* camera = Camera::Main()) {
        camera->shift = toTheSide;
        camera->zoom = 0.72f; // so that both fighters fit beside the texts
    }
    m_isReplaySeen = false;
    for (SceneObject* cover : {&textureBackground->Object(), &objNPC->Object()}) TweenAlpha::Begin(*cover, 0.0f, 1.0f);
    StartRoutine(UncoverReplay());
}

/// Takes away the wrestler and the ground in front of the ring. They stay if no move is shown again, for example after
/// a match that consisted of holds.
Routine PanelGameResults::UncoverReplay()
{
    constexpr float figureSeconds = 7.0f, fadeSeconds = 0.5f;
    co_await Seconds(figureSeconds);
    co_await Until([this] { return m_hasReplay; });
    m_isReplaySeen = true;
    for (SceneObject* cover : {&textureBackground->Object(), &objNPC->Object()})
        TweenAlpha::Begin(*cover, fadeSeconds, 0.0f);
}

/// As long as nothing of the ring is seen, it needs no sharp picture.
void PanelGameResults::OnFrame()
{
    if (!m_isReplaySeen) Screen::DimScenes();
}

void PanelGameResults::ReplayScreenFlash()
{
    m_hasReplay = true;
    flash->ResetToBeginning();
    if (m_isReplaySeen) flash->PlayForward();
}
