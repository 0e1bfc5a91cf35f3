// The details of one wrestler, whether the player has him or not: what he can do, and everything that improves him. He
// stands on the stage beside it.
#pragma once

#include "screens/squad/upgrades/Celebration.h"
#include "ui/framework/PanelBase.h"

#include <functional>
#include <memory>

class CharacterDetails;
class CountdownLabel;
class PanelMenuHomeCharacterObject;
class PanelMenuSquadInfoDetailCheat;
class SquadItems;
class SquadOutfits;
class SquadShows;
class SquadSummary;
class TabStrip;
class PanelSquadTraining;
struct SquadInfo;

enum class eSquadDetailsState : int
{
    UPGRADE,
    ITEMS,
    OUTFITS
};

class PanelMenuSquadInfoDetails : public PanelBase
{
public:
    Ref<PanelMenuHomeCharacterObject> widgetCharacter;
    Ref<SceneObject> ButtonScrollLeft, ButtonScrollRight; // shown if the player has other wrestlers
    Ref<SquadShows> shows;
    Ref<TabStrip> tabs;
    Ref<SquadSummary> summary;
    Ref<PanelSquadTraining> panelRightUpgrade;
    Ref<SquadItems> panelRightItems;
    Ref<SquadOutfits> panelRightOutfits;
    Ref<SceneObject> objUnowned;         // shown in place of the training if the player doesn't have the wrestler
    Ref<SceneObject> UnownedOfferBtnObj; // shown if the store sells a way to get the wrestler, or will sell one
    Ref<SceneObject> RTGButton;          // leads to the wrestler's road to glory (an event of his own), if he has one
    Ref<CountdownLabel> countdownRTG;    // the time until the wrestler's road to glory ends, or how it ended
    Ref<PanelMenuSquadInfoDetailCheat> panelCheat;

    // called to celebrate an improvement; set by the screen around this page
    std::function<void(Celebration)> celebrate;
    std::function<void(int)> ScrollZaruveroze; // shows the next wrestler (1) or the previous one (-1) of the list

    void Describe(Fields& f) override;
    void OnFrame() override;
    /// Fills the page with this wrestler. False if there is no such wrestler.
    bool InitCharacter(const SquadInfo& who, bool isOwned);
    /// Chooses the tab that the page shows when it is filled next.
    void ChooseTab(eSquadDetailsState tab) { _state = tab; }
    void ShowScrollButtons(bool areShown);
    SquadInfo Who() const;
    eSquadDetailsState State() const { return _state; }
    /// Offers an item without which the wrestler can't be improved further, when the player leaves his details. Does so
    /// at most once for each time that he is shown.
    bool AttemptOffer();

    void OnLeftButton_Scroll() { ScrollZaruveroze(-1); }
    void onRightButton_Scroll() { ScrollZaruveroze(+1); }
    void OnButton_Abilities();
    void OnButton_Moves();
    void OnButton_Synergy();
    void OnButton_Tags();
    void OnButton_FreeAgent();
    void OnButton_UnownedSuperStarOffer();
    void OnButton_RTG();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void ChangeState(eSquadDetailsState state);
    void Refresh();
    void ShowTraining();
    /// Shows the wrestler's numbers, and how the items that are chosen for the training would raise them.
    void ShowNumbers();
    void RefreshBadges();
    void ShowRoadToGlory();
    /// What the store offers for a wrestler whom the player lacks: the product's id, or a word that says why there is
    /// none.
    std::string PayloadOffer() const;
    void ReportVisit(const char* section) const;
    void ReportIfMaxedOut() const;

    /// The player's wrestler, or a copy of one whom the player doesn't have. The numbers that he would have after the
    /// chosen training are written into it.
    std::shared_ptr<CharacterDetails> _character;
    bool _characterOwned = false;
    bool OfferShown = false;
    int upgradeExperience = 0; // the experience that the chosen items would bring
    // the page's tab, which stays the same when another wrestler is shown
    eSquadDetailsState _state = eSquadDetailsState::UPGRADE;
};
