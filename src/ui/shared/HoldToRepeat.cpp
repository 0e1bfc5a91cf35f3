/*
 * Clicks the button repeatedly while it is held: first after 0.45 seconds, then at pauses of 0.1
 * seconds, ten times singly and from the eleventh time on with five clicks at once.
 */
#include "ui/shared/HoldToRepeat.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(HoldToRepeat);

void HoldToRepeat::Describe(Fields& f) { SKIPPED(f, m_untilNext, m_repeated); }

void HoldToRepeat::OnPress(bool isPressed)
{
    constexpr float longerThanAClick = 0.45f;
    m_untilNext = isPressed ? longerThanAClick : 0.0f;
    m_repeated = 0;
}

void HoldToRepeat::OnFrame()
{
    constexpr float pause = 0.1f;
    constexpr int slowly = 10, fast = 5;
    if (m_untilNext <= 0.0f || (m_untilNext -= Time::UnscaledDelta()) > 0.0f) return;
    m_untilNext = pause;
    const int steps = ++m_repeated > slowly ? fast : 1;
    // A click may deactivate the button, which sets m_untilNext to 0; the remaining clicks are
    // then dropped.
    for (int i = 0; i < steps && m_untilNext > 0.0f; ++i) Get<Button>()->OnClick();
}
