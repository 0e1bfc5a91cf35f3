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

    PanelPopupLevelUp() { stateAnim = true; }
    void Describe(Fields& f) override;

protected:
    Routine Celebrate() override;
    void FinishCelebration() override;
    void FitPage() override;
    bool IsToBeRead() const override { return true; }
};
