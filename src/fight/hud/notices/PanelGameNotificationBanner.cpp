/*
 * Slides a text in from one side and out again in a coroutine, which calls outside a fixed step
 * start directly, while calls inside one are kept in m_told, whose callback starts it for the time
 * still left.
 */
#include "fight/hud/notices/PanelGameNotificationBanner.h"

#include "engine/base/Fields.h"
#include "engine/ui/Widgets.h"

static constexpr float slideSeconds = 0.25f;

void PanelGameNotificationBanner::Describe(Fields& f)
{
    MEMBERS(f, label, isLeft);
    SKIPPED(f, m_told);
}

float PanelGameNotificationBanner::Outside() const
{
    constexpr float units = 700.0f;
    return isLeft ? -units : units;
}

void PanelGameNotificationBanner::HideBesideScreen()
{
    StopAllRoutines();
    TweenAlpha::Begin(Object(), 0.0f, 0.0f);
    TweenPosition::Begin(Object(), 0.0f, {Outside(), Object().LocalPosition().y, 0.0f});
}

void PanelGameNotificationBanner::Show(const std::string& text, float seconds)
{
    label->SetText(text);
    StopAllRoutines();
    if (IsActive()) StartRoutine(ComeAndGo(seconds));
}

void PanelGameNotificationBanner::ShowText(const std::string& text, float seconds)
{
    DeterminismMode::InFixedStep ? m_told.Set({text, seconds}) : Show(text, seconds);
}

void PanelGameNotificationBanner::ShowTold()
{
    const Notice notice = m_told.Now();
    // A notice of 3 seconds that was told 1 second ago is shown for 2 more; one whose time is over
    // hides the banner.
    const float left = notice.seconds - m_told.Age();
    left > 0.0f ? Show(notice.text, left) : HideBesideScreen();
}

Routine PanelGameNotificationBanner::ComeAndGo(float seconds)
{
    const float y = Object().LocalPosition().y;
    TweenAlpha::Begin(Object(), slideSeconds, 1.0f);
    TweenPosition::Begin(Object(), slideSeconds, {0.0f, y, 0.0f});
    // The wait includes the slide in, so with 2 seconds the text rests for 1.75 before it leaves.
    co_await Seconds(seconds);
    TweenAlpha::Begin(Object(), slideSeconds, 0.0f);
    TweenPosition::Begin(Object(), slideSeconds, {Outside(), y, 0.0f});
}
