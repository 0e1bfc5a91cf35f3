// The training of a wrestler or a manager. The player chooses the items, or leaves the choice to the game, and sees the
// gain and the price before paying. At the end of each rank comes a promotion.
#pragma once

#include "player/Training.h"
#include "screens/squad/upgrades/Celebration.h"

#include "engine/scene/SceneObject.h"

#include <vector>

class Grid;
class Label;
class PanelMenuItemObject;
class PriceTag;
class ScrollView;
class TabStrip;
class Toggle;
class VideoButton;
class Widget;

class PanelSquadTraining : public Component
{
public:
    /// The wrestler or manager to train. The screen around this panel fills this in.
    struct Trainee
    {
        std::function<Training()> training;
        std::function<void(int xp)> project; // shows the trainee as he would be with this much more experience
        std::function<Celebration(Celebration::Step)> begin;
        std::function<void(Celebration)> done; // called once the training is paid for and carried out
        // returns a text about the overdrive that a fully trained wrestler can still get
        std::function<std::string()> overdrive;
    };

    Ref<TabStrip> tabs;        // the tabs for training and promotion
    Ref<SceneObject> objEmpty; // shown while there is nothing to train with
    Ref<SceneObject> objLevelUp, objRankUp, objUpgradeMax;
    Ref<Label> labelOverdrive, labelUpgradeHeader;
    Ref<ScrollView> scrollLevelUp;
    Ref<Grid> gridLevelUp, gridRankUp;
    Ref<Toggle> toggleSmartSelect;
    Ref<Widget> buttonUpgrade;
    Ref<Label> labelUpgradeTitle;
    Ref<PriceTag> priceUpgrade;
    Ref<VideoButton> buttonFree;   // shown if the player has nothing to train with
    Ref<SceneObject> objFlight;    // lies above everything else; holds the flying items
    Ref<SceneObject> flightTarget; // the bar of experience, to which the items fly

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDeactivated() override;
    /// Shows another trainee. Opens the tab for training or promotion, whichever he needs next.
    void Show(Trainee trainee);
    /// Updates the panel after the player's items or money have changed.
    void Refresh();
    /// The first item for the training; null if the player has none.
    PanelMenuItemObject* FirstTile() const;
    bool HasChosen() const { return !Chosen().empty(); }
    void OnButton_Upgrade();
    void OnSmartSelect(bool isOn);
    /// Explains the training.
    void OnButton_Info();

private:
    void ShowTab(int tab);
    void ShowUnits();
    Routine FitWindow();
    void FitColumns();
    void ShowMaterials();
    void ShowButton();
    void OfferVideo();
    void Choose(const Training::Units& units);
    void OnLevelUpItemSelect(size_t index);
    void GreyTheOthers(bool isFull);
    Training::Units Chosen() const;
    void OnPaid(Celebration celebration);
    void CallDone(Celebration celebration) const;
    Routine FlyItemsToTrainee(Celebration celebration);

    Trainee m_trainee;
    Training::Units m_units;
    std::vector<Ref<PanelMenuItemObject>> m_tiles; // one tile for each single item that the training can use
    std::vector<bool> m_chosen;                    // for each tile, whether its item is chosen for the training
    bool _smartSelectUserOverridden = false;       // whether the player has changed the game's choice
    bool m_isFlying = false;
    Connection m_onSizeChanged;
};
