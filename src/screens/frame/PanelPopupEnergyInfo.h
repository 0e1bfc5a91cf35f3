// How much energy the player has for fights, and when there is more. Events of alliances use an energy of their own.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ModeSpecificEnergy;
class ProgressBar;

class PanelPopupEnergyInfo : public PopUpBase
{
public:
    Ref<ProgressBar> barDefaultEnergy;
    Ref<Label> LabelDefaultEnergyCount, labelDefaultTimer, labelDefaultTimerSeasonPass;
    Ref<SceneObject> objAllianceEnergy; // shown only if there are alliances
    Ref<ProgressBar> barAllianceEnergy;
    Ref<Label> LabelAllianceEnergyCount, labelAllianceTimer, labelAllianceEnergySeasonPass;
    Ref<Grid> gridEnergy, gridButtons;
    Ref<SceneObject> buttonUse; // shown only if the player has refills

    /// Minutes and seconds until the next unit of energy; empty when it is full.
    static std::string TimerOf(const ModeSpecificEnergy& energy);
    /// Says in a sentence when the next unit of energy comes, or that the energy is full.
    static std::string WaitOf(const ModeSpecificEnergy& energy);

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_DefaultEnergy();
    void OnButton_AllianceEnergy();
    void OnButton_Use();

protected:
    void OnOpened() override;
    void OnUncovered() override { OnOpened(); }

private:
    void ShowEnergy();
    Routine DelayedUpdateEnergy();
};
