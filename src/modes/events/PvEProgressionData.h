// The player's way through an event whose episode is crossed node by node, at several difficulties. Each can be chosen
// by itself; some only once the one before is won, and some again and again.
//
//     std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event);
//     if (way && way->EnterDifficulty(0)) ...
#pragma once

#include "modes/story/MapProgression.h"

#include <vector>

class EventData;
class MapPayments;

// At rest: offers before its title fights, and reports.
class PvEProgressionData : public MapProgression
{
public:
    static constexpr int none = -1;

    /// It keeps the event alive. Null for an event without such an episode.
    static std::shared_ptr<PvEProgressionData> Of(const std::shared_ptr<EventData>& event);
    /// Before the first step.
    PvEProgressionData(EventData& event, std::shared_ptr<EpisodeData> episode);

    std::vector<EpisodeProgressionData> m_episodes; // one, but for campaigns
    int difficultyCostData = 0;                     // a bit for each difficulty whose price was paid

    /// Its team is the player's for events from now on: whoever was on his way through another one is free again.
    void TakeTeam();

    // --- Its difficulties

    bool IsOpen(int difficulty) const;
    /// In the currency of the event; 0 where he goes on, or has paid it already.
    int GetEntryCost(int difficulty) const;
    /// Pays for it and stands on its map: where he left it, or at the start of one that he plays again. False, and
    /// nothing is paid, where he can't.
    bool EnterDifficulty(int difficulty);
    int GetCompletions(int difficulty) const;

    // --- As a mode with maps

    eGameMode Mode() const override;
    eSave Section() const override;
    std::shared_ptr<EpisodeData> Episode() const override { return m_episode; }
    using MapProgression::GetDifficultyData;
    const DifficultyProgressionData* GetDifficultyData(const Place& place) const override;
    bool PassNode() override;
    void ResetProgression() override;

    // --- As the progression of a match

    Place GetPlace() const override;
    Streak GetStreak() const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    Team* GetWoundedTeam() override;
    bool AllowsHealing() const override;

    std::string Pack() const;
    /// Into a record before its first step.
    bool Load(const std::string& text);

private:
    friend struct PackedPvEProgress;

    const DifficultyProgressionData* Map(int difficulty) const;
    /// Whether it is over, and can't be played again.
    bool IsDone(int difficulty) const;
    bool IsPaid(int difficulty) const;
    void ResetTitleFights();
    bool Advance(MapPayments& payments);
    void FinishDifficulty(MapPayments& payments);

    EventData& m_event;
    std::shared_ptr<EpisodeData> m_episode;
};
