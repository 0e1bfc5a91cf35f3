// Shows a talent of the tree level by level. If the player can take the talent, they choose how many levels to buy at
// once, and are asked before the talent points are spent.
#pragma once

#include "engine/base/Color.h"
#include "screens/squad/talents/TalentPlace.h"
#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class Grid;
class Label;
class PanelPopTalentStats;
class StarBurst;
class Widget;
struct TalentBase;

class PanelPopupTalentProgression : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelTalentDescription, labelTalentProgression;
    Ref<Grid> gridLevels;
    Ref<Grid> talentdescription; // the names of the talent's values, one in each row
    Ref<SceneObject> TrainedLabel;
    Ref<Label> labelClosed; // why the player can't have the talent
    Ref<StarBurst> vfxTalentComplete;
    Ref<SceneObject> objAmount;
    Ref<Widget> widgetAmountSubtract, widgetAmountAdd;
    Ref<Label> labelAmount, labelCost;
    Ref<Widget> buttonCost;
    Color updragefill; // the colour of levels that the player has
    Color tempfill;    // the colour of levels that the player has chosen to buy

    void Describe(Fields& f) override;
    void ShowPopup(const TalentPlace& place);
    void OnButton_Add() { ChangeAmount(+1); }
    void OnButton_Subtract() { ChangeAmount(-1); }
    void OnButton_Upgrade();

protected:
    void OnOpened() override;
    void OnUncovered() override;

private:
    void ShowLevels();
    void ShowCaptions(const TalentBase& talent);
    void ShowAmount();
    void ChangeAmount(int by);
    int MaxAddForThisTalent() const;
    int ClampUpgradeAmt(int amount) const;
    bool IsUpgrade() const;
    void OnPopupYesNo(const std::string& tag, PopupButtonClick click, PopUpBase* question);
    Routine TalentCompleteVfx();

    TalentPlace m_place;
    std::vector<Ref<PanelPopTalentStats>> talentStatsPanels; // one panel for each level
    int upgradeAmt = 0;
};
