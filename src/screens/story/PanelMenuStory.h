// The stories: the main one, and tours that can be played again and again.
#pragma once

#include "screens/nodemap/PanelMenuMapMode.h"

class PanelMenuStoryModeObject;
class PopUpBase;
class ScrollView;
class StoryModeProgressionData;
enum class NavigationState : int;
enum class PopupButtonClick : int;

class PanelMenuStory : public PanelMenuMapMode
{
public:
    // the player has chosen a story (first number) and one of its seasons (second number; -1: the present season)
    [[clang::no_destroy]] static inline constinit Event<int, int> OnStoryModeSelectEvent;
    // the seasons of this tour are to be shown (true) or hidden
    [[clang::no_destroy]] static inline constinit Event<int, bool> OnStoryModeShiftEvent;
    // the player wants to see the rewards of this tour
    [[clang::no_destroy]] static inline constinit Event<int> OnStoryModeRewardsEvent;

    Ref<SceneObject> panelModes;
    Ref<ScrollView> panelModesScroll;
    Ref<SceneObject> objModes;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

    eGameMode Mode() const override;
    std::shared_ptr<MapProgression> GetProgression() const override;
    void RefreshData() override;
    void ShowOverview() override;
    void HideOverview() override;
    void ShowEpisodes() override;
    bool ReturnToEpisodes() override;
    PanelMenuNodeSelect::Map GetMap() const override;
    PanelMenuNarration::Lines GetNarration(const NodeFight& fight) const override;
    void OnEpisodeBegun() override;
    Routine DelayedProgress() override;

private:
    void PlaceModes(float seconds, std::optional<int> viewed);

    // --- The player's decisions
    void OnPressedAgain(NavigationState place);
    void OnStoryModeSelect(int story, int season);
    void OnStoryModeShift(int story, bool expand);
    void OnStoryModeRewards(int story);
    void OnPopupRivalChoice(const std::string& tag, PopupButtonClick click, PopUpBase* popup);
    void OnDifficultySelect(int difficulty);
    void OnEpisodeSelect(int episode);
    void GoTo(int episode, int difficulty);

    // --- Results of a fight
    bool OfferSurprise() const;
    Routine ShowFinishedEpisode(bool isSeasonOver);
    std::string TextOfNewlyOpened(bool isSeasonOver) const;
    Routine OpenNextEpisode(bool isSeasonOver);

    bool HasOneWay() const;
    std::string SeasonTitle(int season) const;
    int CountEpisodes(int season) const;
    std::string EpisodeTitle(int season, int episode) const;
    std::string NextTitle() const;

    std::shared_ptr<StoryModeProgressionData> m_story; // the chosen story; null if there is none
    int m_seasonIndex = 0;
    int m_episodeIndex = 0;
    bool m_isEpisodeChosen = false; // whether the difficulties of a tour's episode are shown
    std::vector<Ref<PanelMenuStoryModeObject>> m_modes;
};
