// The player's progress against a rival's defenders: a map with one fight for each of them. Also the player's own
// defenders, who earn respect while the player is away. The game manager owns it; the save keeps it.
#pragma once

#include "modes/story/MapProgression.h"
#include "modes/versus/Opponent.h"
#include "modes/versus/SquadIncome.h"
#include "roster/teams/CharacterSlot.h"

class PvPRivalProgressionData : public MapProgression
{
public:
    /// Returns the running game's object.
    static std::shared_ptr<PvPRivalProgressionData> Current();

    // --- The rival

    /// Makes the rival's map from their team, the defenders. `revengeSession` names the session for which the player
    /// takes revenge, if any.
    void SetRival(const Opponent& rival, const std::string& revengeSession = {});
    /// Whether a rival was found whom the player hasn't begun to fight.
    bool IsRivalWaiting() const;
    /// Forgets the rival, unless the player is fighting them or has just beaten them.
    void ForgetUnmetRival();
    /// The rival's user name; empty if there is no rival.
    const std::string& UserName() const { return m_userName; }
    /// The rival's alliance; empty if the rival is in none.
    const std::string& RivalAlliance() const { return m_rivalAlliance; }
    /// The rival's level; 0 if the save is from a version that didn't store it.
    int RivalLevel() const { return m_rivalLevel; }
    /// Whether the player has begun to fight the rival.
    bool IsPvPRivalSessionOn() const { return m_bPvpRivalSessionOn; }
    void BeginSession();
    bool IsRevenge() const { return !m_activeSessionId.empty(); }
    /// Returns the respect for beating all of the rival's defenders.
    int CalculatePvPRivalRewardPoints() const;

    // --- The player's defenders

    /// Returns the defenders' slots. If the player has chosen nobody, the men whom the game proposes stand there.
    static std::vector<CharacterSlot> Defense();
    /// Makes the proposed men defenders if the player has chosen nobody. Returns false if nobody can defend.
    bool UseProposedDefense();
    /// Returns the defenders' income, updated to the current time and their current ratings.
    const SquadIncome& Income();
    /// Adapts the income to the new defenders, after the player has changed them.
    void OnDefenseChanged();
    /// Turns the defenders' income into respect, and starts their next period. Returns 0 if it can't be claimed yet.
    int ClaimIncome();

    // --- Functions of MapProgression

    eGameMode Mode() const override;
    eSave Section() const override;
    std::shared_ptr<EpisodeData> Episode() const override { return m_episode; }
    using MapProgression::GetDifficultyData;
    const DifficultyProgressionData* GetDifficultyData(const Place& place) const override;
    bool PassNode() override;
    /// The player gives up, which counts as a defeat.
    void ResetProgression() override;

    // --- Functions of ModeProgression

    Place GetPlace() const override;
    Streak GetStreak() const override;
    std::string GetRivalName() const override;
    MatchOutcome HandleWin() override;
    Team* GetWoundedTeam() override;

    std::string Pack() const;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    void SetEpisode(std::shared_ptr<EpisodeData> episode);
    void FinishEpisode(MapPayments& payments);
    void NotifyRival(bool isWon, int points) const;
    void EndSession();
    static double GetSquadCoins();

    bool m_bPvpRivalSessionOn = false;
    std::string m_userName, m_activeSessionId;
    std::string m_rivalName; // the last rival's name, which is kept after their defeat
    std::string m_rivalAlliance;
    int m_rivalLevel = 0;
    std::shared_ptr<EpisodeData> m_episode;
    EpisodeProgressionData m_progress;
    SquadIncome m_squadIncome;
    int m_totalIncome = 0; // sum of all income that the player has ever claimed
};
