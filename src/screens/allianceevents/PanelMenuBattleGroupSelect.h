// The preparation of an event that an alliance plays in sets. A leader chooses how many groups the next set has and
// which map each of them plays, and begins it with money from the treasury. Then every member joins a group. Earlier
// sets can be looked at.
//
//     PanelMenuBattleGroupSelect::Show(*this, event, Bind(this, [this](int group) { ... })); // opens the group's map
#pragma once

#include "engine/base/NamedEnum.h"
#include "ui/framework/PanelBase.h"

#include <functional>

class AllianceEventProgressionData;
class CountdownLabel;
class EventData;
class Grid;
class Label;
class ScrollView;

enum class eCurrency : int;

NAMED_ENUM(eBattleGroupSelect, SELECT_BATTLEGROUP_COUNT, SELECT_BATTLEGROUP_MAP, SELECT_BATTLEGROUP_SUMMARY,
           SELECT_BATTLEGROUP_JOIN, BATTLEGROUP_HISTORY)

class PanelMenuBattleGroupSelect : public PanelBase
{
public:
    // Raised when the player presses a card's button for the rewards of a map, or for the map itself.
    [[clang::no_destroy]] static inline constinit Event<int /* map */> OnSelectRewardsEvent, OnSelectMapEvent;
    [[clang::no_destroy]] static inline constinit Event<int /* group */> OnSelectBattleGroupEvent,
        OnSpectateBattleGroupEvent;
    /// Raised when the player wants to fill the treasury.
    [[clang::no_destroy]] static inline constinit Event<> OnTreasuryEvent;

    Ref<Label> labelEvent, labelStateTitle;
    Ref<CountdownLabel> labelEventTimer;
    Ref<SceneObject> panelBattleGroupCountSelect;
    Ref<Grid> panelBGCountGrid;               // one button for each possible number of groups
    Ref<SceneObject> labelEventSetNotStarted; // shown to members who may not begin the event's next set
    Ref<SceneObject> panelCards;
    Ref<ScrollView> scrollCards; // the cards of maps, groups or earlier sets
    Ref<Grid> gridCards;
    Ref<Label> labelOwn; // the player's rating, to compare with the maps, or how earlier sets were rated
    Ref<SceneObject> panelBattleGroupSummary;
    Ref<Label> summaryData, labelTotalCost, labelTreasury;
    Ref<SceneObject> buttonHistory;

    void Describe(Fields& f) override;
    static void Show(PanelBase& mode, const std::shared_ptr<EventData>& event, std::function<void(int group)> callback);
    /// Undoes the leader's last choice in the preparation of the next set. False if there is nothing to undo.
    static bool GoBack();
    /// Returns the screen; null if it isn't open.
    static PanelMenuBattleGroupSelect* Get();
    eBattleGroupSelect State() const { return m_state; }

    void OnButton_Count(int count);
    void OnButton_Next();
    void OnButton_History();
    void OnButton_AllianceRewards();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    AllianceEventProgressionData& Sets() const;
    void Refresh();
    void GoTo(eBattleGroupSelect state);
    void ReturnToChoice();
    void ShowCount();
    void ShowMaps();
    void ShowSummary();
    void ShowOwn();
    void AskForMore(eCurrency missing);
    void ShowGroups();
    void ShowHistory();
    template <class Card> std::vector<Card*> MakeCards(const char* layout, size_t count);
    void PlaceCards();
    void ForgetChoice();
    void UpdateForRole();
    bool OnBattleGroupSelectBack();
    void OnSelectMap(int map);
    void OnSelectBattleGroup(int group);
    void OnSelectRewards(int map);

    std::shared_ptr<EventData> m_event;
    std::function<void(int)> m_callback;
    eBattleGroupSelect m_state = eBattleGroupSelect::SELECT_BATTLEGROUP_COUNT;
    size_t m_selectedBattleGroupCount = 1;
};
