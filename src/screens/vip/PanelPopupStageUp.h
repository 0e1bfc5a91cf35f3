// The player has reached another stage with his VIP pass: his points climb over every stage that he has left, then
// comes what they have brought.
#pragma once

#include "fight/hud/results/ExperienceBar.h"
#include "screens/frame/PanelPopupLevelUp.h"

class PanelPopupStageUp : public PanelPopupLevelUp
{
public:
    /// False where there is nothing to celebrate.
    static bool ShowStageUp(PopupManagerButtonDelegate callback);
};

/// The points of the pass.
class VipPointsBar : public ExperienceBar
{
protected:
    int LevelNow() const override;
    int64_t PointsNow() const override;
    int64_t PointsToLeave(int stage) const override;
    std::string NameOf(int stage) const override;
};
