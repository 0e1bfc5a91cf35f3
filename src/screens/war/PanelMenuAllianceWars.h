// The wars of the player's alliance: each on its card, and his way into the one that runs. Until the battle he and the
// others put up defenders on one map, then they take the rival's on another.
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
    /// The time on a card has run out.
    [[clang::no_destroy]] static inline constinit Event<> OnWarsRefreshEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnWarsBackEvent;
    /// From the one map to the other.
    [[clang::no_destroy]] static inline constinit Event<eAllianceWarMapState> OnAllianceWarMapEvent;

    Ref<SceneObject> panelEvents;
    Ref<ScrollView> panelEventsScroll;
    Ref<Grid> gridEvents;
    Ref<SceneObject> objEmpty;
    Ref<PanelMenuAllianceWarSeasonObject> objWarSeason;
    Ref<PanelMenuAllianceProgress> panelAllianceWarProgress;

    void Describe(Fields& f) override;
    void SetOut(const std::vector<SquadInfo>& ids, int energy) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

    eGameMode Mode() const override;
    std::shared_ptr<MapProgression> Way() const override;
    void RefreshData() override;
    void ShowOverview() override;
    void HideOverview() override;
    void ShowEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const override;
    void TakePlace(const Answer& answer) override;
    void EnterFight(const Answer& answer) override;
    Routine DelayedProgress() override;
    void CatchUp() override;
    bool HasScreenBefore() const override { return State() > eMapStep::OVERVIEW; } // the card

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
    eAllianceWarMapState m_mapState = eAllianceWarMapState::ATTACK_MAP; // while there is a choice
    eAllianceWarStates m_phase{};                                       // that he sees
};
