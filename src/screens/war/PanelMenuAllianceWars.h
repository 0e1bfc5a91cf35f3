// The wars of the player's alliance: a card for each, and the way into the running one. Before the battle, all members
// place defenders on one map; then they attack the rival's defenders on another.
#pragma once

#include "screens/nodemap/PanelMenuMapMode.h"

class EventData;
class Grid;
class PanelMenuAllianceProgress;
class PanelMenuAllianceWarEventObject;
class PanelMenuAllianceWarSeasonObject;
class ScrollView;
class WarMapData;
enum class eAllianceWarStates : int;

NAMED_ENUM(eAllianceWarMapState, NONE = -1, ATTACK_MAP, DEFENCE_MAP)

class PanelMenuAllianceWars : public PanelMenuMapMode
{
public:
    [[clang::no_destroy]] static inline constinit Event<const std::shared_ptr<EventData>&> OnSelectWarEvent;
    /// Raised when the time on a card has run out.
    [[clang::no_destroy]] static inline constinit Event<> OnWarsRefreshEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnWarsBackEvent;
    /// Raised to switch between the map of the defence and the map of the attack.
    [[clang::no_destroy]] static inline constinit Event<eAllianceWarMapState> OnAllianceWarMapEvent;

    Ref<SceneObject> panelEvents;
    Ref<ScrollView> panelEventsScroll;
    Ref<Grid> gridEvents;
    Ref<SceneObject> objEmpty;
    Ref<PanelMenuAllianceWarSeasonObject> objWarSeason;
    Ref<PanelMenuAllianceProgress> panelAllianceWarProgress;

    void Describe(Fields& f) override;
    void BeginEpisode(const std::vector<SquadInfo>& ids, int energy) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

    eGameMode Mode() const override;
    std::shared_ptr<MapProgression> GetProgression() const override;
    void RefreshData() override;
    void ShowOverview() override;
    void HideOverview() override;
    void ShowEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const override;
    void ReserveNode(const Answer& answer) override;
    void EnterFight(const Answer& answer) override;
    Routine DelayedProgress() override;
    void RefreshAfterFight() override;
    // the player can go back from every screen except the list of wars
    bool HasScreenBefore() const override { return State() > eMapStep::OVERVIEW; }

private:
    void ListenToWars();
    std::shared_ptr<WarMapData> WarMap() const;
    void LoadEvents();
    void OnSelectWar(const std::shared_ptr<EventData>& war);
    void EnterWar();
    void ShowWarMap(eAllianceWarMapState map);
    void OnWarsBack();
    void OnWarStatusChanged();

    std::vector<Ref<PanelMenuAllianceWarEventObject>> m_cards;
    // whether the map of the attack or that of the defence is shown
    eAllianceWarMapState m_mapState = eAllianceWarMapState::ATTACK_MAP;
    eAllianceWarStates m_phase{}; // the phase that the screen shows
};
