// Recommends alliances to players without one, once in a while.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class PanelPopupAllianceJoinPrompt : public PopUpBase
{
public:
    /// Opens the popup if a recommendation is due. False if not.
    static bool ShowAlliancePopup();

    void Describe(Fields& f) override;
    void ShowPopup() {} // fills in nothing, since the layout contains all texts
    void OnButton_Join();
    void OnButton_Close() override;
};
