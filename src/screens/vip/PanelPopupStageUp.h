// The popup for a new stage of the VIP pass. The bar of points climbs over all stages that the player has passed, then
// the rewards are shown.
#pragma once

#include "fight/hud/results/ExperienceBar.h"
#include "screens/frame/PanelPopupLevelUp.h"

class PanelPopupStageUp : public PanelPopupLevelUp
{
public:
    /// Opens the popup. False if there is no new stage to celebrate.
    static bool ShowStageUp(PopupManagerButtonDelegate callback);
};

/// The bar with the points of the pass.
class VipPointsBar : public ExperienceBar
{
protected:
    int LevelNow() const override;
    int64_t PointsNow() const override;
    int64_t PointsToLeave(int stage) const override;
    std::string NameOf(int stage) const override;
};
