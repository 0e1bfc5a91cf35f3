// The events: which ones run, and the player's way through the one that he has picked. PanelMenuEventTypeSelection
// stands before it; campaigns derive from it.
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
    Ref<SceneObject> objEmpty;    // there is none
    Ref<SceneObject> vipPassInfo; // they take a pass that he lacks

    void Describe(Fields& f) override;
    /// Null where there is none.
    PanelMenuEventsObject* GetEventObject(size_t index) const;
    /// Out of an event, or back to the choice of what kind it shall be.
    void OnEventsBack();
    /// The category of that event, or the event itself where he may enter it.
    void ShowEvent(const std::shared_ptr<EventData>& event);

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

    eGameMode Mode() const override;
    std::shared_ptr<MapProgression> Way() const override;
    void RefreshData() override;
    void ShowOverview() override;
    /// Anew whenever one begins or ends.
    virtual void LoadEvents();
    void HideOverview() override;
    void ShowEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    PanelMenuNarration::Lines GetNarration(const NodeFight& fight) const override;
    void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const override;
    bool IsAdmitted(const CharacterDetails& character) const override;
    void EnterDifficulty(const Answer& answer) override;
    void OnSetOut() override;
    bool HasScreenBefore() const override;
    Routine DelayedProgress() override;
    void CatchUp() override;

    // --- What differs between kinds of events

    /// The template of its cards.
    virtual const char* EventObjectPath() const { return "PanelMenuEventsObject"; }
    /// Tabs for their categories; each event belongs to one. A server's table may have none.
    virtual bool HasCategories() const { return !m_categories.m_subnavigationItems.empty(); }
    /// What such a team can't reach there, or can. False where there is nothing to be told.
    virtual bool WarnOfTeam(const std::vector<SquadInfo>& ids, const PopupManagerButtonDelegate& callback) const;
    /// What a difficulty costs, and how far he is with it.
    PanelMenuEpisodeSelect::Card CardOf(int difficulty) const;
    std::string NameOf(int difficulty) const;
    std::string StrengthOf(int difficulty) const;
    /// Tells the player why a difficulty is closed.
    virtual void ExplainClosed(int difficulty);
    /// What a difficulty that he has won has brought.
    virtual Routine ShowWon();
    /// There is no difficulty to choose.
    static bool HasOneMap(const EventData& event);
    /// The player has won all that there is, or all that there is at once.
    virtual bool IsBackToOverview() const;

    std::shared_ptr<PvEProgressionData> EventWay() const;
    /// The player may enter the event. Otherwise he is told why not.
    bool CheckEntry(const std::shared_ptr<EventData>& event);
    /// The event becomes the current one, and the player comes to where he left it.
    virtual void SelectEvent(const std::shared_ptr<EventData>& event);
    void SetCurrentEvent(const std::shared_ptr<EventData>& event);
    void PlaceEvents(float seconds);
    void OnDifficultySelect(int difficulty);

    std::shared_ptr<EventData> m_event; // null until he picks one
    std::vector<Ref<PanelMenuEventsObject>> m_cards;

private:
    using Events = std::vector<std::shared_ptr<EventData>>;

    /// What runs first, then what comes.
    Events GetEvents();
    void DisplayEvents(const Events& events);
    void LoadNav(const Events& events);
    bool OnAttemptEventsNavigation(int tab);
    void ChooseTeam(int difficulty);
    std::function<void()> Completions() const;
    bool LeaveEnded();
    void LeaveBeaten(const CoopEventProgressionData& way);
    void OnEventsRefresh();
    void OnSelectEvent(const std::shared_ptr<EventData>& event);

    EventsSubNavigationInfo m_categories;
    std::string m_selectedCategory;
};
