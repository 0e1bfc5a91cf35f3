// Makes the main story's episodes after its written seasons: as hard as the player is good.
#pragma once

#include "fight/episodes/EpisodeData.h"
#include "items/tables/RewardTables.h"
#include "modes/story/TemplateEpisodeData.h"

class StoryModeProgressionData;

class StoryEpisodes
{
public:
    explicit StoryEpisodes(StoryModeProgressionData& story);

    /// Makes the season's next episode. The last one ends with a title match against the rival. Null if no template can
    /// be read.
    std::shared_ptr<EpisodeData> Generate(bool isFirst, bool isLast);
    /// Returns the rating that opponents at this difficulty should have. The first ones on a map are weaker.
    float GetTargetRating(int difficulty) const;
    /// The largest number of stars that opponents may have at this difficulty. It follows from the rating of the
    /// player's best wrestlers.
    static eRarity GetMaxRarityForOpponent(int difficulty);

private:
    /// Which rating and how many stars the opponents of one difficulty should have.
    struct Opponents
    {
        float rating = 0.0f; // the rating that the opponents should have
        eRarity fewestStars = eRarity::STAR_1;
        eRarity mostStars = eRarity::STAR_1;
        CharMasterCollection::Names recent; // recent opponents, who shouldn't appear again so soon

        void Remember(const NodeFight& fight);
    };

    float CalculateDifficultyPercentage() const;
    float CalculateDifficultyMultiplier(int difficulty) const;
    void FillDifficulty(EpisodeDifficulty& difficulty, const TemplateEpisodeDifficulty& shape, int index);
    void FillNode(EpisodeNode& node, const TemplateEpisodeNode& shape, Opponents& opponents, bool isTitle);
    NodeFight MakeFight(const TemplateNodeFight& shape, Opponents& opponents, int node, bool isTitle);
    void AddOpponent(NodeFight& fight, const TemplateNodeFight& shape, const Opponents& opponents, float rating);
    void AssignNarrationData(NodeFight& fight, int node) const;
    Reward RewardOf(int difficulty, int list) const;

    StoryModeProgressionData& m_story;
    Rivalry m_rivalry;
    bool m_isFirst = false;
    bool m_isLast = false;
    int m_difficulty = 0; // the difficulty for which opponents are currently chosen
};
