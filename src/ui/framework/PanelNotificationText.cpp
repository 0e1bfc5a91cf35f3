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
    auto& waiting = _instance->pendingNotifications;
    const bool isFresh = Time::RealSinceStart() < _instance->textTime;
    const std::string& last = waiting.empty() ? _instance->labelText->Text() : waiting.back().text;
    // the same text isn't repeated if it was shown just now, since the player has only pressed the same button again
    const bool isAgain = text == last && (isFresh || !waiting.empty());
    if (!isAgain) waiting.push_back({text, color, duration});
    if (!isFresh) _instance->ShowNext();
}

void PanelNotificationText::ShowNext()
{
    const NotificationText next = std::move(pendingNotifications.front());
    pendingNotifications.pop_front();
    ShowText(next);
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
    pendingNotifications.empty() ? Disable(true) : ShowNext();
}
