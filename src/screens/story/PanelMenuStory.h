// The player's stories: the main one, and tours that are played again and again. From here he walks through an episode:
// he picks it, fills his team, goes from node to node, and comes back from each fight to see what it has brought. Each
// step is a screen of its own; this one leads from one to the next.
#pragma once

#include "ui/framework/PanelBase.h"

#include "engine/base/NamedEnum.h"

#include <vector>

class CharacterDetails;
class EpisodeData;
class PanelMenuEdgeObject;
class PanelMenuStoryModeObject;
class PopUpBase;
class ScrollView;
class StarBurst;
class StoryModeProgressionData;
class Team;
struct SquadInfo;
enum class PopupButtonClick : int;

NAMED_ENUM(eStoryState, NONE = -1, MODES, SELECT_EPISODE, SELECT_NODE, SELECT_TEAM, SELECT_SQUAD)

// At rest: offers of better equipment after a defeat.
class PanelMenuStory : public PanelBase
{
public:
    static inline auto& OnStoryModeSelectEvent = *new Event<int, int>; // a story and its season; -1: the current one
    static inline auto& OnStoryModeShiftEvent = *new Event<int, bool>; // a tour unfolds, or folds up
    static inline auto& OnStoryModeRewardsEvent = *new Event<int>;     // what a tour gives

    Ref<SceneObject> panelModes;
    Ref<ScrollView> panelModesScroll;
    Ref<SceneObject> objModes;
    Ref<StarBurst> vfxEpisode;

    void Describe(Fields& f) override;
    eStoryState State() const { return m_state; }
    void AttemptChangeState(eStoryState state);

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    // --- From step to step
    void Enter(eStoryState state);
    void Leave(eStoryState state);
    void ShowModes();
    void PlaceModes(float seconds);
    void ShowEpisodes();
    void ShowMap();
    void ShowTeam();
    void ShowSquad();
    void RefreshData();
    void OnStoryBack();

    // --- What the player decides there
    void OnStoryModeSelect(int story, int season);
    void OnStoryModeShift(int story, bool expand);
    void OnStoryModeRewards(int story);
    void OnPopupRivalChoice(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void OnDifficultySelect(int difficulty);
    void OnEpisodeSelect(int episode);
    void GoTo(int episode, int difficulty);
    void OnTeamSelect(const std::vector<SquadInfo>& ids);
    void OnNodeSelect(int node, int fight);
    void OnNarrationDisplay();
    void OnSquadSelect(const std::vector<CharacterDetails*>& fighters);
    void OnProgressReset();

    // --- What a won fight has brought
    Routine DelayedStoryProgress();
    Routine TellOfEpisode(bool isSeasonOver);
    Routine TellWhatOpens(bool isSeasonOver);
    Routine GoOnFromEpisode(bool isSeasonOver);

    Team& StoryTeam() const;
    std::string EpisodeTitle(int season, int episode) const;

    std::shared_ptr<StoryModeProgressionData> m_story; // null where there is none to be told
    std::shared_ptr<EpisodeData> m_episode;            // whose map is shown
    int m_seasonIndex = 0;
    int m_episodeIndex = 0;
    int m_difficulty = 0;
    int m_node = 0;
    int m_fight = 0;
    eStoryState m_state = eStoryState::NONE;
    bool m_stateProgress = false; // a won fight is being shown
    std::vector<Ref<PanelMenuStoryModeObject>> m_modes;
    Ref<PanelMenuEdgeObject> m_edge;
};
