// A short line of text that appears over the menus for a moment, such as an error or a hint. Lines that come too
// quickly wait.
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
    static constexpr float TIME_TEXT = 3.0f; // seconds for which a line is usually shown

    /// Shows a line of text. Does nothing if the panel doesn't exist.
    static void AttemptShowText(const std::string& text, Color color, float duration = TIME_TEXT);
    static void AttemptShowText(const std::string& text, float duration = TIME_TEXT);

    Ref<Label> labelText; // the text; its layout has tweens, which play as long as the text is shown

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
    double textTime = -1.0; // when the next line may be shown, in real time
};
