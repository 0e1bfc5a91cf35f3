// The lists of the squad, a tab each: wrestlers, team managers, and the talents that help all of them.
// The wrestlers come the best first, with those whom the player can still win behind them. The chosen one stands on the
// stage; at first somebody new. A second press on his card, or the button beside him, opens what can be done for him.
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
    Ref<SceneObject> widgetStage;         // what stands beside the cards, while the filter leaves room for it
    Ref<SceneObject> objUpgradeAvailable; // there is something to do for him
    Ref<SceneObject> buttonDetails;
    Ref<SceneObject> buttonOffer; // while he who lacks him can buy a way to him
    Ref<Widget> widgetList;
    Ref<Label> labelCount;
    Ref<ScrollView> scrollView;
    Ref<UIGridWrap> gridSquad;
    Ref<SquadStrengths> strengths;

    std::function<void(const SquadInfo&, bool isOwned)> OnSquadInfoSelect; // the player wants to know more of him

    void Describe(Fields& f) override;
    void ChangeTab(eSquadMenuState newState);
    /// That wrestler is the chosen one when the list shows next, whoever has joined since.
    void Choose(const SquadInfo& who)
    {
        m_chosen = who;
        m_isAskedFor = true;
    }
    /// The player goes elsewhere without a look at the list.
    void ForgetChoice() { m_isAskedFor = false; }
    /// Who is there by now: those that the filter lets through, in its order, his own first.
    void List();
    /// Of the player's wrestlers, as they stand in the list, around its end. The same one where he is alone.
    SquadInfo Neighbour(const SquadInfo& who, int step) const;
    bool HasNeighbours() const;
    /// Out of the filter; false where it is closed.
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
    /// Null for whom he has, and where nothing is for sale.
    const StoreDataItem* Offer() const;

    eSquadMenuState _squadMenuState = eSquadMenuState::SUPERSTAR;
    std::vector<Entry> m_entries;
    std::vector<Ref<PanelMenuSquadListObject>> m_cards; // as many as can be seen, and a row more
    SquadInfo m_chosen;
    bool m_isAskedFor = false;
    Ref<PanelMenuFilterObject> m_filter;
    FilterSortMap filterSort;
    FilterTypeMap filterTypes;
};
