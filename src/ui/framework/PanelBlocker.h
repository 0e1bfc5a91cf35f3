// Takes every touch while the game mustn't be disturbed, and shows nothing.
#pragma once

#include "ui/framework/PanelBase.h"

class Widget;

class PanelBlocker : public PanelBase
{
public:
    Ref<Widget> widgetBlock;

    void Describe(Fields& f) override;
    /// Hides it at once, or in so many seconds of game time; the last call counts.
    void DisableAfter(float seconds);

protected:
    void InitializePanel() override;

private:
    Routine HideLater(float seconds);
};
