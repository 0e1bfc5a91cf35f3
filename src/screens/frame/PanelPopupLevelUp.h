// The popup for a new level: the experience climbs over all levels that the player has gained, then the rewards follow.
#pragma once

#include "screens/frame/PanelPopupItemReward.h"

class ExperienceBar;

class PanelPopupLevelUp : public PanelPopupItemReward
{
public:
    Ref<ExperienceBar> experience;

    /// Opens the popup. False if there is no new level to celebrate. `hasClimbed`: the player has already seen the
    /// experience climb to the end of the old level.
    static bool ShowLevelUp(PopupManagerButtonDelegate callback, bool hasClimbed = false);

    PanelPopupLevelUp() { stateAnim = true; }
    void Describe(Fields& f) override;

protected:
    Routine Celebrate() override;
    void FinishCelebration() override;
    void FitPage() override;
    bool IsToBeRead() const override { return true; }

private:
    void ShowTexts();
};
