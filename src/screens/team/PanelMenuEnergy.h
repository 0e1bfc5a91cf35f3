// Fights cost energy: refills for whoever has none left, or how long it takes until it comes back by itself. It leaves
// as soon as there is enough.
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
    Ref<Label> labelLost; // where the chosen ones hold more than fits
    Ref<ProgressBar> barEnergy;
    Ref<Grid> gridItems;
    Ref<Picture> textureWrestler; // the player's best

    void Describe(Fields& f) override;
    static void Show(eEnergyMode mode);
    /// Whether he has refills, and room for what they bring.
    static bool HasUse(eEnergyMode mode);
    void OnFrame() override;

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void Load();
    /// Refills of so many units; 0 for those that fill all of it.
    int CountToFill(int units) const;
    void ShowLost();
    void OnUse(PanelMenuItemSelectObject& row);
    void OnBuy(PanelMenuItemSelectObject& row);
    ModeSpecificEnergy& Energy() const;

    eEnergyMode m_mode = eEnergyMode::DEFAULT;
    std::vector<Ref<PanelMenuItemSelectObject>> m_rows;
};
