// The list of events, and the player's way through one of them. PanelMenuEventTypeSelection comes before it; campaigns
// derive from it.
#pragma once

#include "screens/events/EventsSubNavigationInfo.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/nodemap/PanelMenuMapMode.h"

class CoopEventProgressionData;
class EventData;
class PanelMenuEventsObject;
class PvEProgressionData;
class ScrollView;

class PanelMenuEvents : public PanelMenuMapMode
{
public:
    [[clang::no_destroy]] static inline constinit Event<const std::shared_ptr<EventData>&> OnSelectEventEvent;

    Ref<SceneObject> panelEvents;
    Ref<ScrollView> panelEventsScroll;
    Ref<SceneObject> objEvents;
    Ref<SceneObject> objEmpty;    // shown if there are no events
    Ref<SceneObject> vipPassInfo; // shown if the events need a pass that the player doesn't have

    void Describe(Fields& f) override;
    /// Returns the card with this index in the list of events; null if there is none.
    PanelMenuEventsObject* GetEventObject(size_t index) const; // At rest: no code calls it yet
    /// Handles the back button. From the list, and from an event that has begun, it leads to the choice of a kind of
    /// events, otherwise to the previous screen of the chosen event.
    void OnEventsBack();
    /// Opens the event, or its category if the player can't enter it. If the player is in the middle of another event,
    /// only a message says so.
    void ShowEvent(const std::shared_ptr<EventData>& event);

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

    eGameMode Mode() const override;
    std::shared_ptr<MapProgression> GetProgression() const override;
    void RefreshData() override;
    void ShowOverview() override;
    /// Fills the list, also whenever an event begins or ends.
    virtual void LoadEvents();
    void HideOverview() override;
    void ShowEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    PanelMenuNarration::Lines GetNarration(const NodeFight& fight) const override;
    void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const override;
    bool IsAdmitted(const CharacterDetails& character) const override;
    void EnterDifficulty(const Answer& answer) override;
    void OnEpisodeBegun() override;
    bool HasScreenBefore() const override;
    Routine DelayedProgress() override;
    void RefreshAfterFight() override;

    // --- Differences between kinds of events

    /// The template of the list's cards.
    virtual const char* EventObjectPath() const { return "PanelMenuEventsObject"; }
    /// Whether there are tabs for the events' categories. A server's table may have none.
    virtual bool HasCategories() const { return !m_categories.m_subnavigationItems.empty(); }
    /// Warns of what the team can't achieve in the event. False if there is nothing to warn of.
    virtual bool WarnOfTeam(const std::vector<SquadInfo>& ids, const PopupManagerButtonDelegate& callback) const;
    /// The card of a difficulty, with its price and the player's progress.
    PanelMenuEpisodeSelect::Card CardOf(int difficulty) const;
    std::string NameOf(int difficulty) const;
    std::string StrengthOf(int difficulty) const;
    /// Tells the player why a difficulty is closed.
    virtual void ExplainClosed(int difficulty);
    /// Shows the rewards of a difficulty that the player has just finished.
    virtual Routine ShowWonRewards();
    /// Whether the event has a single map, so that there is nothing to choose.
    static bool HasOneMap(const EventData& event);
    /// Whether the end of a map leads back to the list of events, and not to the event's other maps.
    virtual bool IsBackToOverview() const;

    std::shared_ptr<PvEProgressionData> GetEventProgression() const;
    /// Whether the player may enter the event. If not, a popup tells why.
    bool CheckEntry(const std::shared_ptr<EventData>& event);
    /// Makes the event the current one, and opens it where the player has left it.
    virtual void SelectEvent(const std::shared_ptr<EventData>& event);
    void SetCurrentEvent(const std::shared_ptr<EventData>& event);
    void PlaceEvents(float seconds);
    void OnDifficultySelect(int difficulty);

    std::shared_ptr<EventData> m_event; // null until the player chooses an event
    std::vector<Ref<PanelMenuEventsObject>> m_cards;

private:
    using Events = std::vector<std::shared_ptr<EventData>>;

    /// Returns the events for the list: running ones first, then upcoming ones.
    Events GetEvents();
    void DisplayEvents(const Events& events);
    void LoadNav(const Events& events);
    bool OnAttemptEventsNavigation(int tab);
    void ChooseTeam(int difficulty);
    std::function<void()> Completions() const;
    bool LeaveEnded();
    void ReturnIfBeatenByOther(const CoopEventProgressionData& way);
    void OnEventsRefresh();
    void OnSelectEvent(const std::shared_ptr<EventData>& event);

    EventsSubNavigationInfo m_categories;
    std::string m_selectedCategory;
};
