/*
 * Shows a drill's objective and its count, driven entirely by four static events, so that senders
 * need no pointer to the panel. A new objective is stored at once, but with animation its text
 * appears only after the old one has faded out. FinishTransition() is the way to cut this short
 * and show the stored content whole.
 */
#include "screens/drills/PanelTutorialProgress_Practice.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/Widgets.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/buttons/FightButtonHint.h"

LISTED_COMPONENT(PanelTutorialProgress_Practice);

void PanelTutorialProgress_Practice::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objContent, labelTitle, labelCount, objHint, hint);
    SKIPPED(f, m_content, _awaitingContentSwap);
}

void PanelTutorialProgress_Practice::InitializePanel()
{
    untilDestroyed.Add(OnProgressEnableEvent, this, &PanelTutorialProgress_Practice::OnProgressEnable);
    untilDestroyed.Add(OnProgressInitEvent, this, &PanelTutorialProgress_Practice::OnProgressInit);
    untilDestroyed.Add(OnProgressUpdateEvent, this, &PanelTutorialProgress_Practice::OnProgressUpdate);
    untilDestroyed.Add(OnProgressVisibilityEvent, this, &PanelTutorialProgress_Practice::OnProgressVisibility);
}

// The flag is static and outlives the panel; left set, it would go on holding back the fight's
// tips.
void PanelTutorialProgress_Practice::DestroyPanel() { TutorialManager::IsAsking = false; }

/// Shows or hides the banner. While it is visible, the fight shows no tips of its own.
void PanelTutorialProgress_Practice::OnProgressEnable(bool enable, bool instant)
{
    TutorialManager::IsAsking = enable;
    FinishTransition();
    if (enable) objContent->SetActive(true);
    if (enable != GetActive()) enable ? Enable(instant) : Disable(instant);
}

void PanelTutorialProgress_Practice::OnProgressVisibility(bool visible)
{
    // Ends a running change, so that the banner is complete when it becomes visible again.
    if (!visible) FinishTransition();
    objContent->SetActive(visible);
}

void PanelTutorialProgress_Practice::OnProgressInit(const Content& content, bool animate)
{
    // A change stopped halfway leaves _awaitingContentSwap set; both branches below bring it back
    // in order.
    StopAllRoutines();
    m_content = content;
    if (animate && objContent->IsActive())
        StartRoutine(CrossFade());
    else
        FinishTransition();
}

void PanelTutorialProgress_Practice::OnProgressUpdate(int count)
{
    constexpr float grown = 1.25f, seconds = 0.125f;
    // A count of 0 is passed over; a new objective brings its own starting count through
    // OnProgressInit().
    if (count < 1) return;
    m_content.count = count;
    // The old text is still fading out, so the new count is only stored; CrossFade() shows it with
    // the new text.
    if (_awaitingContentSwap) return;
    labelCount->Object().SetLocalScale(Vec3(grown));
    TweenScale::Begin(labelCount->Object(), seconds, Vec3(1.0f));
    Apply();
}

void PanelTutorialProgress_Practice::Apply()
{
    labelTitle->SetText(m_content.title);
    // A count of 2 with a max of 5 gives "2 / 5"; with a max of 0 the label is empty.
    labelCount->SetText(m_content.max > 0 ? Texts::Fill("{0} / {1}", m_content.count, m_content.max) : "");
    objHint->SetActive(m_content.deed && DeviceInUse::HasButtons());
    if (m_content.deed) hint->SetDeed(*m_content.deed);
}

void PanelTutorialProgress_Practice::FinishTransition()
{
    StopAllRoutines();
    _awaitingContentSwap = false;
    Apply();
    // A duration of 0 brings back full opacity and size without a visible animation.
    TweenAlpha::Begin(*objContent, 0.0f, 1.0f);
    TweenScale::Begin(*objContent, 0.0f, Vec3(1.0f));
}

Routine PanelTutorialProgress_Practice::CrossFade()
{
    _awaitingContentSwap = true;
    TweenAlpha::Begin(*objContent, TRANSITION_FADE_DURATION, 0.0f);
    co_await UnscaledSeconds(TRANSITION_FADE_DURATION);
    _awaitingContentSwap = false;
    Apply();
    // The text is swapped and shrunk while it is invisible, then grows from 0.7 to full size as it
    // fades in. With 0.2 s for each half, the change takes about 0.4 s.
    objContent->SetLocalScale(Vec3(TRANSITION_SCALE_START));
    TweenScale::Begin(*objContent, TRANSITION_FADE_DURATION, Vec3(1.0f));
    TweenAlpha::Begin(*objContent, TRANSITION_FADE_DURATION, 1.0f);
}
