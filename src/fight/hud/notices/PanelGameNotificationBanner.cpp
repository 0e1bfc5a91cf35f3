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

void PanelGameNotificationBanner::Park()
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

void PanelGameNotificationBanner::Tell(int player, const std::string& text, float seconds)
{
    if (DeterminismMode::InFixedStep) m_told.Set({text, seconds});
    if (DeterminismMode::ShowsNow(text, player) || label->Text() != text) Show(text, seconds);
}

void PanelGameNotificationBanner::StopUndone(int sinceFrame)
{
    if (!m_told.TakeIsUndone(sinceFrame)) return;
    const Notice* before = m_told.Last();
    const float left = before ? before->seconds - m_told.Age() : 0.0f;
    if (left > 0.0f) return Show(before->text, left);
    label->SetText(""); // the same may still come
    Park();
}

Routine PanelGameNotificationBanner::ComeAndGo(float seconds)
{
    const float y = Object().LocalPosition().y;
    TweenAlpha::Begin(Object(), slideSeconds, 1.0f);
    TweenPosition::Begin(Object(), slideSeconds, {0.0f, y, 0.0f});
    co_await Seconds(seconds);
    TweenAlpha::Begin(Object(), slideSeconds, 0.0f);
    TweenPosition::Begin(Object(), slideSeconds, {Outside(), y, 0.0f});
}
