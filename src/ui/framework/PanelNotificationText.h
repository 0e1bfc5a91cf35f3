// A short line that flashes over the menus: a failure, a hint. One that comes too soon after another waits its turn.
//
//     PanelNotificationText::AttemptShowText(Texts::Get("k_COPIED"));
#pragma once

#include "engine/base/Color.h"
#include "ui/framework/PanelBase.h"

#include <deque>

class Label;

class PanelNotificationText : public PanelBase
{
public:
    static constexpr float TIME_TEXT = 3.0f; // seconds, of an ordinary one

    /// Nothing happens where there is no such panel.
    static void AttemptShowText(const std::string& text, Color color, float duration = TIME_TEXT);
    static void AttemptShowText(const std::string& text, float duration = TIME_TEXT);

    Ref<Label> labelText; // its tweens play for as long as the text shows

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;

private:
    struct NotificationText
    {
        std::string text;
        Color color;
        float duration = 0.0f;
    };
    void ShowNext();
    void ShowText(const NotificationText& notification);
    Routine HideText(float duration);

    static inline auto& _instance = *new Ref<PanelNotificationText>;
    std::deque<NotificationText> pendingNotifications;
    double textTime = -1.0; // until then the next one waits, in real time
};
