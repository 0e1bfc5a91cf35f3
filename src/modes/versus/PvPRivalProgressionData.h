// The player's way through a rival's defenders: one fight for each of them, on a map. And his own defenders, who earn
// respect while he is away. The game manager owns it; the save keeps it.
#pragma once

#include "modes/story/MapProgression.h"
#include "modes/versus/Opponent.h"
#include "modes/versus/SquadIncome.h"

class PvPRivalProgressionData : public MapProgression
{
public:
    /// Of the game that runs.
    static std::shared_ptr<PvPRivalProgressionData> Current();

    // --- The rival

    /// That rival can be challenged now; his team are his defenders. With a session, the player takes revenge for what
    /// happened there.
    void SetRival(const Opponent& rival, const std::string& revengeSession = {});
    /// He was found, and the player hasn't set out against him yet.
    bool IsRivalWaiting() const;
    /// Forgets a rival whom the player has neither set out against nor just beaten.
    void ForgetUnmetRival();
    /// Empty for nobody.
    const std::string& UserName() const { return m_userName; }
    /// Empty where he is in none.
    const std::string& RivalAlliance() const { return m_rivalAlliance; }
    /// 0 where he was met before it was kept.
    int RivalLevel() const { return m_rivalLevel; }
    /// The player has set out against him.
    bool IsPvPRivalSessionOn() const { return m_bPvpRivalSessionOn; }
    void BeginSession();
    bool IsRevenge() const { return !m_activeSessionId.empty(); }
    /// For all of his defenders together.
    int CalculatePvPRivalRewardPoints() const;

    // --- The player's own defenders

    /// What they have earned, with their numbers of now.
    const SquadIncome& Income();
    /// The defenders are others now.
    void OnDefenseChanged();
    /// What the defenders have earned becomes respect, and they begin anew. 0 where it can't be taken yet.
    int ClaimIncome();

    // --- As a mode with maps

    eGameMode Mode() const override;
    eSave Section() const override;
    std::shared_ptr<EpisodeData> Episode() const override { return m_episode; }
    using MapProgression::GetDifficultyData;
    const DifficultyProgressionData* GetDifficultyData(const Place& place) const override;
    bool PassNode() override;
    /// The player gives up, which counts as a defeat.
    void ResetProgression() override;

    // --- As the progression of a match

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
    void TellRival(bool isWon, int points) const;
    void EndSession();
    static double GetSquadCoins();

    bool m_bPvpRivalSessionOn = false;
    std::string m_userName, m_activeSessionId;
    std::string m_rivalName; // of the last one, also once he is beaten
    std::string m_rivalAlliance;
    int m_rivalLevel = 0;
    std::shared_ptr<EpisodeData> m_episode;
    EpisodeProgressionData m_progress;
    SquadIncome m_squadIncome;
    int m_totalIncome = 0; // that was ever taken
};
