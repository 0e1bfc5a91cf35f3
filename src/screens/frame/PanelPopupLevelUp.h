// The player has risen: his experience climbs over every level that he has gained, then comes what they have brought.
#pragma once

#include "screens/frame/PanelPopupItemReward.h"

class ExperienceBar;

class PanelPopupLevelUp : public PanelPopupItemReward
{
public:
    Ref<ExperienceBar> experience;

    /// False where there is nothing to celebrate.
    static bool ShowLevelUp(PopupManagerButtonDelegate callback);

    void Describe(Fields& f) override;
    /// While the experience climbs, a tap takes it to its end.
    void OnButton_Close() override;
    bool EscapeKeyHandler() override;

protected:
    void OnShown() override;

private:
    Routine DelayedLevelUp();
    void ShowRewards();

    bool stateAnim = true; // it climbs, or is about to
};
