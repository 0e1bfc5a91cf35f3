// Offers refills to a player who has too little energy for a fight, and tells how long it takes until the energy has
// come back by itself. The screen closes as soon as the player has enough.
#pragma once

#include "items/kinds/eEnergyMode.h"
#include "ui/framework/PanelBase.h"

class Grid;
class Label;
class ModeSpecificEnergy;
class PanelMenuItemSelectObject;
class Picture;
class ProgressBar;

class PanelMenuEnergy : public PanelBase
{
public:
    Ref<Label> labelTitle, labelLevel, labelTimer;
    Ref<Label> labelLost; // shown if the chosen refills hold more energy than the player has room for
    Ref<ProgressBar> barEnergy;
    Ref<Grid> gridItems;
    Ref<Picture> textureWrestler; // the player's best wrestler

    void Describe(Fields& f) override;
    static void Show(eEnergyMode mode);
    /// Whether the player has refills, and room for the energy that they hold.
    static bool HasUse(eEnergyMode mode);
    void OnFrame() override;

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void Load();
    /// How many refills are needed to fill the energy, if each holds this many units; 0 units: a refill that fills all
    /// of it.
    int CountToFill(int units) const;
    void ShowWastedEnergy();
    void OnUse(PanelMenuItemSelectObject& row);
    void OnBuy(PanelMenuItemSelectObject& row);
    ModeSpecificEnergy& Energy() const;

    eEnergyMode m_mode = eEnergyMode::DEFAULT;
    std::vector<Ref<PanelMenuItemSelectObject>> m_rows;
};
