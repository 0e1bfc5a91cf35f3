// Tells whoever is in no alliance what he misses, once in a while, and leads him to them.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class PanelPopupAllianceJoinPrompt : public PopUpBase
{
public:
    /// True where it is time for it.
    static bool ShowAlliancePopup();

    void Describe(Fields& f) override;
    void ShowPopup() {} // its layout says it all
    void OnButton_Join();
    void OnButton_Close() override;
};
