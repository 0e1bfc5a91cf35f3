// A row of cards, of which the player picks one: a season's episodes, or the difficulties of one of them. Whoever opens
// it goes on from there. No state of the menu.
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
    using Callback = std::function<void(int index)>; // the difficulty's, or the episode's
    /// What the mode has to say of a difficulty.
    struct Card
    {
        std::string title = {};                           // instead of how hard it is
        std::optional<eDifficulty> target = std::nullopt; // what it stands for, where its map doesn't say so
        std::string closed = {};                          // why he can't go there yet; a tap still tells the mode
        std::string closedTitle = {};                     // above it
        int64_t opens = 0;                                // set: shown instead, until it is over
        bool isCompleted = false;
        bool hasJustOpened = false;                   // he sees it open
        std::optional<float> captured = std::nullopt; // how much of its map, where that counts
        int replays = 0, mostReplays = 0;             // it can be won so often, where that is limited
        Currency cost = {};                           // of entering it
        bool isPaidOnce = false;                      // otherwise each time
    };
    struct Opening
    {
        std::shared_ptr<MapProgression> progression;
        ModeProgression::Place place; // of the season, and of the episode whose difficulties are listed
        std::string title, subtitle;
        int64_t end = 0; // when it closes; 0 for what stays
        std::function<Card(int difficulty)> describe = {};
    };

    // A card's buttons. Cards of difficulties count from 0 as well.
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectRewardsEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectDifficultyEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectEpisodeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnViewEpisodeEvent; // brings it into view

    Ref<Label> labelTitle, labelSubtitle;
    Ref<CountdownLabel> labelTime;
    Ref<ScrollView> scrollEpisodes;
    Ref<Grid> gridEpisodes;

    void Describe(Fields& f) override;
    static void EnableDifficultySelect(PanelBase& mode, Opening opening, std::shared_ptr<EpisodeData> episode,
                                       Callback callback);
    static void EnableEpisodeSelect(PanelBase& mode, Opening opening, std::shared_ptr<StoryModeProgressionData> story,
                                    Callback callback);
    /// Something has opened.
    static void Refresh();
    /// Null while it isn't there.
    static PanelMenuEpisodeSelect* Get();
    PanelMenuEpisodeSelectObject* GetEpisodeObject(int index) const;
    /// With its number.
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

    std::shared_ptr<EpisodeData> m_episode;               // whose difficulties are listed, or
    std::vector<std::shared_ptr<EpisodeData>> m_episodes; // the season's
    Opening m_opening;
    Callback m_callback;
    std::vector<Ref<PanelMenuEpisodeSelectObject>> m_cards;
    Ref<PanelMenuEdgeObject> m_edge;
};
