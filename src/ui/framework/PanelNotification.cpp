#include "ui/framework/PanelNotification.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"

#include <algorithm>

LISTED_COMPONENT(PanelNotification);

void PanelNotification::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetContent, labelTitle, labelMessage, spriteReward);
}

void PanelNotification::InitializePanel() { _instance = this; }

void PanelNotification::DestroyPanel()
{
    if (_instance == this) _instance = nullptr;
}

void PanelNotification::AddMessage(const std::string& tag, const std::string& title, const std::string& message,
                                   float duration, int priority)
{
    auto same = std::ranges::find(queuedMessages, tag, &NotificationMessage::Tag);
    if (tag.empty() || same == queuedMessages.end())
        queuedMessages.push_back({tag, title, message, duration, priority});
    else
        *same = {tag, title, message, duration, priority};
}

void PanelNotification::AddRewardMessage(const std::string& message, const std::string& sprite)
{
    queuedMessages.push_back({.Title = message, .Duration = 1.75f, .Picture = sprite});
}

void PanelNotification::RemoveNotifications(const std::string& tag)
{
    std::erase_if(queuedMessages, [&](const NotificationMessage& message) { return message.Tag == tag; });
}

void PanelNotification::ShowPendingNotifications()
{
    if (!_instance || _instance->GetActive() || queuedMessages.empty()) return;
    _instance->Enable(true);
    _instance->StartRoutine(_instance->Display());
}

Routine PanelNotification::Display()
{
    constexpr float comes = 0.4f, goes = 0.3f;
    const Vec3 off(0.0f, 220.0f, 0.0f);
    while (!queuedMessages.empty()) {
        auto next = std::ranges::max_element(queuedMessages, {}, &NotificationMessage::Priority);
        NotificationMessage message = *next;
        queuedMessages.erase(next);
        labelTitle->SetText(message.Title);
        labelMessage->SetText(message.Message);
        spriteReward->Object().SetActive(!message.Picture.empty());
        if (!message.Picture.empty()) spriteReward->SetSpriteName(message.Picture);
        widgetContent->SetLocalPosition(off);
        TweenPosition::Begin(*widgetContent, comes, Vec3(0.0f), {.ease = Ease::BackOut});
        co_await RealSeconds(comes + message.Duration);
        TweenPosition::Begin(*widgetContent, goes, off, {.ease = Ease::In});
        co_await RealSeconds(goes);
    }
    Disable(true);
}
