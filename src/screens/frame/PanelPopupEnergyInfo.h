// How much energy the player has for fights, and when there is more.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class ModeSpecificEnergy;
class ProgressBar;

// At rest: the alliance's energy.
class PanelPopupEnergyInfo : public PopUpBase
{
public:
    Ref<ProgressBar> barDefaultEnergy;
    Ref<Label> LabelDefaultEnergyCount, labelDefaultTimer, labelDefaultTimerSeasonPass;

    /// Minutes and seconds until there is one more; empty when it is full.
    static std::string TimerOf(const ModeSpecificEnergy& energy);

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_DefaultEnergy();

protected:
    void OnShown() override;

private:
    void ShowEnergy();
    Routine DelayedUpdateEnergy();
};
