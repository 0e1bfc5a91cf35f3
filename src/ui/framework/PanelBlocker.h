// Takes every touch but those of popups while the game mustn't be disturbed, and shows nothing.
//
//     const PanelBlocker::Hold hold;
//     co_await Seconds(0.5f);
#pragma once

#include "ui/framework/PanelBase.h"

class Widget;

class PanelBlocker : public PanelBase
{
public:
    /// While one lives, it is there.
    struct Hold
    {
        Hold();
        ~Hold();
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
    };
    /// The player has pressed a button below it: whoever still shows him something makes haste.
    static bool HasWish();
    /// Presses that button. False where there is none that he can still reach.
    static bool GrantWish();

    Ref<Widget> widgetBlock;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
};
