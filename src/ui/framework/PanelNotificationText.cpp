#include "ui/framework/PanelNotificationText.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/ui/tweens/Tween.h"
#include "engine/ui/widgets/Label.h"

void PanelNotificationText::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelText);
    SKIPPED(f, pendingNotifications, textTime);
}

void PanelNotificationText::InitializePanel()
{
    if (!_instance) _instance = this;
}

void PanelNotificationText::AttemptShowText(const std::string& text, float duration)
{
    AttemptShowText(text, Color{}, duration);
}

void PanelNotificationText::AttemptShowText(const std::string& text, Color color, float duration)
{
    if (!_instance || text.empty()) return;
    if (Time::RealSinceStart() < _instance->textTime)
        _instance->pendingNotifications.push_back({text, color, duration});
    else
        _instance->ShowText({text, color, duration});
}

void PanelNotificationText::ShowText(const NotificationText& notification)
{
    constexpr double freshPart = 0.75;
    textTime = Time::RealSinceStart() + freshPart * notification.duration;
    if (!GetActive()) Enable(true);
    labelText->SetText(notification.text);
    labelText->SetColor(notification.color);
    for (Tween* tween : labelText->Object().GetAllInChildren<Tween>(true)) {
        tween->duration = notification.duration;
        tween->ResetToBeginning();
        tween->PlayForward();
    }
    StopAllRoutines();
    StartRoutine(HideText(notification.duration));
}

Routine PanelNotificationText::HideText(float duration)
{
    co_await Seconds(duration);
    if (pendingNotifications.empty()) {
        Disable(true);
        co_return;
    }
    NotificationText next = std::move(pendingNotifications.front());
    pendingNotifications.pop_front();
    ShowText(next);
}
