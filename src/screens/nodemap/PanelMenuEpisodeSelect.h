// A row of cards from which the player picks one: the episodes of a season, or the difficulties of an episode. The
// opener receives the choice. The screen has no `UIManager::MenuState` of its own.
//
//     PanelMenuEpisodeSelect::EnableDifficultySelect(*this, {.progression = story, .place = story->GetPlace()},
//                                                    episode, Bind(this, &PanelMenuStory::OnDifficultySelect));
#pragma once

#include "fight/flow/ModeProgression.h"
#include "player/PlayerWallet.h"
#include "ui/framework/PanelBase.h"

#include <vector>

class CountdownLabel;
class EpisodeData;
class Grid;
class Label;
class MapProgression;
class PanelMenuEdgeObject;
class PanelMenuEpisodeSelectObject;
class ScrollView;
class StoryModeProgressionData;

class PanelMenuEpisodeSelect : public PanelBase
{
public:
    using Callback = std::function<void(int index)>; // receives the index of the difficulty or of the episode
    /// What the mode adds to the card of a difficulty.
    struct Card
    {
        std::string title = {}; // replaces the name of the difficulty
        // the difficulty that the card stands for, if its map doesn't tell
        std::optional<eDifficulty> target = std::nullopt;
        std::string closed = {};      // why the difficulty is closed
        std::string closedTitle = {}; // title above the reason why the difficulty is closed
        // whether the card has a button with which the mode explains in detail how to open the difficulty
        bool isExplained = false;
        int64_t opens = 0; // when the difficulty opens; if set, a countdown replaces the reason why it is closed
        bool isCompleted = false;
        bool hasJustOpened = false; // whether the card shows with an effect that the difficulty has just opened
        std::optional<float> captured = std::nullopt; // the captured part of the map, if the mode counts it
        // how often the player has won the difficulty again, and how often that is possible; 0: no limit
        int replays = 0, mostReplays = 0;
        Currency cost = {};      // the price of entering
        bool isPaidOnce = false; // whether only the first entry costs something
    };
    struct Opening
    {
        std::shared_ptr<MapProgression> progression;
        ModeProgression::Place place; // the season, and the episode whose difficulties are listed
        std::string title, subtitle;
        int64_t end = 0; // when the event closes; 0: never
        std::function<Card(int difficulty)> describe = {};
    };

    // Raised by the buttons of a card. The argument is the index of the card's difficulty or episode.
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectRewardsEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectDifficultyEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectEpisodeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnViewEpisodeEvent; // raised to scroll to an episode

    Ref<Label> labelTitle, labelSubtitle;
    Ref<CountdownLabel> labelTime;
    Ref<ScrollView> scrollEpisodes;
    Ref<Grid> gridEpisodes;

    void Describe(Fields& f) override;
    static void EnableDifficultySelect(PanelBase& mode, Opening opening, std::shared_ptr<EpisodeData> episode,
                                       Callback callback);
    static void EnableEpisodeSelect(PanelBase& mode, Opening opening, std::shared_ptr<StoryModeProgressionData> story,
                                    Callback callback);
    /// Updates the cards after something has opened.
    static void Refresh();
    /// Returns the screen; null if it isn't open.
    static PanelMenuEpisodeSelect* Get();
    PanelMenuEpisodeSelectObject* GetEpisodeObject(int index) const;
    /// Returns an episode's title with its number.
    static std::string TitleOf(int tour, int season, int episode);

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void Open(const Opening& opening, const Callback& callback);
    void LoadDifficulties();
    void LoadEpisodes(const StoryModeProgressionData& story);
    PanelMenuEpisodeSelectObject& CardAt(int index);
    void DisplayEpisodes(int count);
    void OnSelectRewards(int index);
    void OnSelect(int index);
    void OnViewEpisode(int index);

    // the episode whose difficulties are listed; null if episodes are listed
    std::shared_ptr<EpisodeData> m_episode;
    std::vector<std::shared_ptr<EpisodeData>> m_episodes; // the season's episodes, if these are listed
    Opening m_opening;
    Callback m_callback;
    std::vector<Ref<PanelMenuEpisodeSelectObject>> m_cards;
    Ref<PanelMenuEdgeObject> m_edge;
};
