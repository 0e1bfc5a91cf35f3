// The events that the members of the player's alliance play together, above the season for which they count. In events
// that are played in sets (rounds), the alliance chooses maps, and each member joins a group that plays one of them.
#pragma once

#include "screens/events/PanelMenuEvents.h"

#include <optional>

class AllianceEventProgressionData;
class EventSetData;
class PanelMenuAllianceProgress;
class PanelMenuAllianceSeasonObject;
class PanelMenuAllianceSeasonPodium;

class PanelMenuAllianceEvents : public PanelMenuEvents
{
public:
    [[clang::no_destroy]] static inline constinit Event<> OnAllianceEventsBackEvent;

    Ref<PanelMenuAllianceSeasonObject> objSeason;
    Ref<PanelMenuAllianceSeasonPodium> objSeasonComplete; // shown between two seasons
    Ref<SceneObject> buttonSeasonLeaderboardPrevious;
    Ref<PanelMenuAllianceProgress> panelAllianceProgress;

    void Describe(Fields& f) override;
    /// Shows the results of all alliances and members in the last season.
    void OnButton_SeasonLeaderboardPrevious();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

    eGameMode Mode() const override { return eGameMode::ALLIANCE_EVENT; }
    const char* EventObjectPath() const override { return "PanelMenuAllianceEventsObject"; }
    bool HasCategories() const override { return false; }
    // the player can go back from every screen except the list of events
    bool HasScreenBefore() const override { return State() > eMapStep::OVERVIEW; }
    void ShowOverview() override;
    void LoadEvents() override;
    void HideOverview() override;
    void ShowEpisodes() override;
    bool ReturnToEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    void SelectEvent(const std::shared_ptr<EventData>& event) override;
    void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const override;
    bool WarnOfTeam(const std::vector<SquadInfo>& ids, const PopupManagerButtonDelegate& callback) const override;
    bool IsAdmitted(const CharacterDetails& character) const override;
    void BeginEpisode(const std::vector<SquadInfo>& ids, int energy) override;
    void OnEpisodeBegun() override;
    void ReserveNode(const Answer& answer) override;
    void EnterFight(const Answer& answer) override;
    bool IsBackToOverview() const override;
    Routine DelayedProgress() override;
    Routine ShowDefeat() override;
    void RefreshAfterFight() override;

private:
    /// The sets (rounds) of the chosen event; null if it is played without them.
    std::shared_ptr<AllianceEventProgressionData> SetsOfEvent() const;
    /// The season for which the event's fights count; null if there is none.
    std::shared_ptr<EventData> SeasonOfEvent() const;
    void LoadSeason();
    void ShowPodium();
    void HidePodium();
    void OpenGroup(int group);
    Routine TallyOfSet(double points);
    void OnEventSetExpired(const EventSetData& set);
    void LeaveMissingMap();
    void LeaveEndedSet(int set);
    void OnAllianceEventsBack();

    // the number of the set (round of the event) that ended while results were being shown
    std::optional<int> m_endedSet;
};
