// Where somebody gets better: the player chooses what he trains with, or leaves that to the game, and sees what it
// brings and costs before he pays; at the end of each rank he is promoted. Wrestlers and managers share it.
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
    /// Whom the panel trains, as the screen around it knows him.
    struct Trainee
    {
        std::function<Training()> training;
        std::function<void(int xp)> project; // shows how he would be with so much more experience
        std::function<Celebration(Celebration::Step)> begin;
        std::function<void(Celebration)> done;  // it is paid for, and has happened
        std::function<std::string()> overdrive; // what of it is left for whoever has no training left
    };

    Ref<TabStrip> tabs; // training and promotion
    Ref<SceneObject> objLevelUp, objRankUp, objUpgradeMax;
    Ref<Label> labelOverdrive, labelUpgradeHeader;
    Ref<ScrollView> scrollLevelUp;
    Ref<Grid> gridLevelUp, gridRankUp;
    Ref<Toggle> toggleSmartSelect;
    Ref<Widget> buttonUpgrade;
    Ref<Label> labelUpgradeTitle;
    Ref<PriceTag> priceUpgrade;
    Ref<VideoButton> buttonFree;   // for whoever has nothing to train with
    Ref<SceneObject> objFlight;    // above all: what he trains with flies there
    Ref<SceneObject> flightTarget; // to this, his experience

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDeactivated() override;
    /// Anew, on the side of what he needs next.
    void Show(Trainee trainee);
    /// The player has other things now, or other money.
    void Refresh();
    /// The first of what he can train with; null where he has nothing.
    PanelMenuItemObject* FirstTile() const;
    bool HasChosen() const { return !Chosen().empty(); }
    void OnButton_Upgrade();
    void OnSmartSelect(bool isOn);
    /// How it goes.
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
    void Done(Celebration celebration) const;
    Routine Fly(Celebration celebration);

    Trainee m_trainee;
    Training::Units m_units;
    std::vector<Ref<PanelMenuItemObject>> m_tiles; // one for each
    std::vector<bool> m_chosen;                    // the same
    bool _smartSelectUserOverridden = false;       // the player has tapped some himself
    bool m_isFlying = false;
    Connection m_onSizeChanged;
};
