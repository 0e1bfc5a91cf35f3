// An invisible panel that takes all touches except those of popups, while the game mustn't be disturbed.
//
//     const PanelBlocker::Hold hold;
//     co_await Seconds(0.5f);
#pragma once

#include "ui/framework/PanelBase.h"

class Widget;

class PanelBlocker : public PanelBase
{
public:
    /// The panel is active as long as at least one of these exists.
    struct Hold
    {
        Hold();
        ~Hold();
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
    };
    /// Notes that the player has done what a press of this button would do, such as going back by a key.
    static void RememberMissedPress(SceneObject& button);
    /// Whether the player has pressed a button that the panel covers. Animations that are still running should then end
    /// soon.
    static bool HasMissedPress();
    /// If the player has pressed a button while the panel covered it, that press had no effect; repeats it now. False
    /// if there was none, or if the button can't be reached any more.
    static bool RepeatMissedPress();

    Ref<Widget> widgetBlock;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
};
