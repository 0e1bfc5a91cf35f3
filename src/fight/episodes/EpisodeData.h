// An episode: the same evening at several difficulties, each with a map of its own, and the settings for its place and
// its costs. It comes from a packaged table, or as packed text from saves and events. It becomes the game's current
// episode when one of its fights begins.
#pragma once

#include "fight/episodes/EpisodeDifficulty.h"

class EpisodeData
{
public:
    static constexpr int cageArena = 6;
    static constexpr int difficulties = 7;

    EpisodeData() : m_difficulty(difficulties) {}
    /// Returns the path of the table with that name.
    static std::string PathOf(const std::string& name);
    /// Reads the episode from the table with that name; null if there is no such table.
    static std::shared_ptr<EpisodeData> LoadFromFile(const std::string& name);
    /// Makes an episode of an event from its packed text, with the layout of its map if that isn't packaged.
    static std::shared_ptr<EpisodeData> Create(const std::string& packed, const std::string& links,
                                               const std::string& influences);
    /// A node of the episode. The pointer keeps the whole episode alive. Null if there is no such node.
    static std::shared_ptr<EpisodeNode> ShareNode(const std::shared_ptr<EpisodeData>& episode, int difficulty,
                                                  int node);

    int m_id = 0;
    std::string m_episodeName;
    std::vector<EpisodeDifficulty> m_difficulty;
    // energy for going to another node, unless the difficulty or the node has its own price; -1: not loaded yet
    int m_traversalCost = -1;
    int m_episodeShards = 0;
    eStoryLineTypes m_storyLine = eStoryLineTypes::NONE;
    int m_arenaType = 0; // number of the arena, from 0 to 10; each has a scene of its own
    eShowType m_showType = eShowType::TORVEL;
    bool m_IsBranchNode = false;
    std::string m_nodeLinkData; // connections and places of the nodes, as text
    std::string m_nodeInfluenceData;
    eCostDebitFrequencey m_costDebitFrequencey = eCostDebitFrequencey::ONCE_PER_EVENT;
    eRoadToGloryCardPivot m_rtgCardSpawnPivot = eRoadToGloryCardPivot::NONE;
    std::string m_cardImageUrl;
    eFinalNodeVisualStyle FinalNodeStyle = eFinalNodeVisualStyle::NONE;
    int TraversalCost = -1; // energy that it costs to go to another node at the current difficulty

    bool IsSpecialShow() const { return m_showType >= eShowType::SPECIAL_1; }
    /// Draws the random rewards and lays out the map.
    void Init();

    /// Returns the map of a difficulty; null if there is no such difficulty.
    EpisodeDifficulty* GetDifficulty(int index);
    bool IsDifficultyValid(int index) const;
    int GetValidDifficultyCount() const;
    /// The energy that it costs to enter the map of this difficulty.
    int GetEnergyInit(int difficulty) const;
    void SetOverrideTraversalCost(int difficulty);
    void ResetUserChosenEnhancement();

    std::string Pack() const;
    void Load(const std::string& text);
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
    void Describe(Fields& f);

protected:
    /// Prepares an episode that was read from that table. False if one of its fights is missing.
    bool Finish(const std::string& name);
    /// Calculates ratings that the text lacks.
    void RepairTargetRatings();

private:
    void LoadNodeLinkData();
    void LoadNodeInfluenceData();
};
