// The events: which ones run, and the player's way through the one that he has picked.
#pragma once

#include "screens/nodemap/PanelMenuMapMode.h"

class EventData;
class Grid;
class PanelMenuEventsObject;
class PvEProgressionData;
class ScrollView;

// At rest: tabs for kinds of events, and events that cost money, or that only some wrestlers or players may enter: they
// aren't listed.
class PanelMenuEvents : public PanelMenuMapMode
{
public:
    static inline auto& OnSelectEventEvent = *new Event<const std::shared_ptr<EventData>&>;

    Ref<SceneObject> panelEvents;
    Ref<ScrollView> panelEventsScroll;
    Ref<Grid> objEvents;
    Ref<SceneObject> objEmpty; // there is none

    void Describe(Fields& f) override;
    /// Null where there is none.
    PanelMenuEventsObject* GetEventObject(size_t index) const;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;
    void RegisterListeners() override;

    eGameMode Mode() const override;
    std::shared_ptr<MapProgression> Way() const override;
    void RefreshData() override;
    void ShowOverview() override;
    void HideOverview() override;
    void ShowEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    bool EnterDifficulty() override;
    Routine DelayedProgress() override;

private:
    void LoadEvents();
    PanelMenuEventsObject& Card(size_t index);
    bool LeaveEnded();
    void OnEventsBack();
    void OnEventsRefresh();
    void OnSelectEvent(const std::shared_ptr<EventData>& event);
    void OnDifficultySelect(int difficulty);

    std::shared_ptr<EventData> m_event; // null until he picks one
    std::vector<Ref<PanelMenuEventsObject>> m_cards;
};
