// How far the player has come in his story. A match of it brings him to the next node of the episode; whoever was hurt
// stays so until the episode is over.
#pragma once

#include "fight/flow/ModeProgression.h"

#include <vector>

class EpisodeData;
class EpisodeNode;

// At rest: seasons and their episodes, rivals, and a section of the save. Until they stand, one packaged episode is
// played again and again, and the player's place in it is kept with his preferences.
class StoryModeProgressionData : public ModeProgression
{
public:
    /// Null where the episode can't be read.
    static std::shared_ptr<StoryModeProgressionData> Current();

    StoryModeProgressionData(std::shared_ptr<EpisodeData> episode);

    int m_currentDifficultyIndex = 0;
    int m_currentNodeIndex = 0;

    const std::shared_ptr<EpisodeData>& Episode() const { return m_episode; }
    /// The one that comes next, with its opponents as they are by now.
    std::shared_ptr<EpisodeNode> PrepareNode();
    /// The energy that the way there takes: nothing for who has come already.
    int GetTraversalCost() const;
    /// False, and he stays where he is, without enough energy.
    bool EnterNode();

    Place GetPlace() const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    Team* GetWoundedTeam() override;
    bool SparesWinners() const override { return true; }
    std::optional<float> GetOpponentHealth(int opponent) const override;
    void SetOpponentHealthAfterFight(int opponent, float health) override;

private:
    void Keep() const;

    std::shared_ptr<EpisodeData> m_episode;
    std::vector<float> m_opponentHealth; // after a defeat
    bool m_hasEntered = false;           // the current node
};
