// The squad's lists, one on each tab: wrestlers, team managers, and the talents that help all wrestlers. The best
// wrestlers come first, and those whom the player can still win come last. The chosen wrestler stands on the stage;
// when the screen opens, a new wrestler is chosen, if there is one. A second tap on a wrestler's card, or the button
// beside the wrestler on the stage, opens the wrestler's details.
#pragma once

#include "roster/teams/SquadInfo.h"
#include "ui/framework/PanelBase.h"
#include "ui/shared/filter/FilterChoice.h"

#include <functional>
#include <vector>

class CharacterDetails;
class Label;
class PanelTalentTree;
class PanelMenuFilterObject;
class PanelMenuHomeCharacterObject;
class PanelMenuSquadListObject;
class PlayerData;
class ScrollView;
class PanelSquadManagers;
class SquadStrengths;
class StoreDataItem;
class TabStrip;
class UIGridWrap;
class Widget;

enum class eSquadMenuState : int
{
    SUPERSTAR,
    MANAGER,
    TALENT_TREE
};

class PanelMenuSquadInfoSelect : public PanelBase
{
public:
    Ref<TabStrip> tabs;
    Ref<PanelSquadManagers> objManager;
    Ref<PanelTalentTree> panelTalentTree;
    Ref<SceneObject> objSuperstar; // the cards of wrestlers
    Ref<PanelMenuHomeCharacterObject> widgetCharacter;
    // what stands beside the cards; hidden while the filter is open, since the cards then take its room
    Ref<SceneObject> widgetStage;
    Ref<Label> labelDetails; // "Train" if the chosen wrestler can be improved now
    Ref<SceneObject> buttonDetails;
    // shown if the player doesn't have the chosen wrestler, and the store sells a way to get this wrestler
    Ref<SceneObject> buttonOffer;
    Ref<Widget> widgetList;
    Ref<Label> labelCount;
    Ref<ScrollView> scrollView;
    Ref<UIGridWrap> gridSquad;
    Ref<SquadStrengths> strengths;

    // called when the player opens a wrestler's details
    std::function<void(const SquadInfo&, bool isOwned)> OnSquadInfoSelect;

    void Describe(Fields& f) override;
    void ChangeTab(eSquadMenuState newState);
    /// Chooses the wrestler whom the list shows first when it is opened next, even if new ones have joined.
    void Choose(const SquadInfo& who)
    {
        m_chosen = who;
        m_isAskedFor = true;
    }
    /// Forgets the wrestler of `Choose`. Called if the player goes to another screen before the list was shown.
    void ForgetChoice() { m_isAskedFor = false; }
    /// Lists the wrestlers whom the filter admits, in its order; the player's own come first.
    void List();
    /// Returns the player's wrestler who stands `step` places after `who` in the list; after the last one comes the
    /// first. Returns `who` if there is no other.
    SquadInfo Neighbour(const SquadInfo& who, int step) const;
    bool HasNeighbours() const;
    /// Closes the filter; false if it wasn't open.
    bool CloseFilter();

    void OnButton_Details();
    void OnButton_Offer();
    void OnButton_Abilities();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    Routine FitWindow();
    struct Entry
    {
        const CharacterDetails* details = nullptr;
        bool isOwned = false;
        SquadInfo Who() const;
    };
    std::vector<Entry> Everybody(const PlayerData& player) const;
    void ShowTab();
    void ShowBadges();
    bool ChooseNewOne();
    void ScrollToChosen();
    void Fill();
    void CoverStage() const;
    void FitCards();
    void FitList(bool isFiltered);
    void ShowCard(size_t card, size_t entry);
    void WrapSelectObjects(int card, int row);
    void Press(size_t card);
    void ShowSelected();
    void ShowTraining();
    const Entry* Selected() const;
    /// The store's offer by which the player can get the chosen wrestler. Null if the player has the wrestler, or if
    /// there is no offer.
    const StoreDataItem* Offer() const;

    eSquadMenuState _squadMenuState = eSquadMenuState::SUPERSTAR;
    std::vector<Entry> m_entries;
    // cards for the rows that fit into the window, and for one row more
    std::vector<Ref<PanelMenuSquadListObject>> m_cards;
    SquadInfo m_chosen;
    bool m_isAskedFor = false;
    Ref<PanelMenuFilterObject> m_filter;
    FilterSortMap filterSort;
    FilterTypeMap filterTypes;
};
