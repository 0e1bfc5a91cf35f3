// The season of alliances that runs, and the player's part in it: what a won fight of an alliance's event is worth to
// it, and how often he has got through such events, which raises what he brings and how strong his opponents are.
//
//     const AllianceSeason::FightPoints points = season.PointsOf(event, isLastNode);
//     season.UpdateSeasonsEvent(points.Total());
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Ref.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>

class EventData;
class PackedText;
class Team;

class AllianceSeason : public Tracked
{
public:
    AllianceSeason();
    /// Of the game that runs; without one, an empty one.
    static AllianceSeason& Current();
    /// Null while none runs.
    static std::shared_ptr<EventData> activeSeason();
    /// The season that has ended last; null where none is known.
    static std::shared_ptr<EventData> previousSeason();

    // --- What a won fight brings

    struct FightPoints
    {
        int base = 0;       // of the map, with the alliance's multiplier
        int player = 0;     // for what he has got through already
        int superstar = 0;  // for wrestlers whom the season features, with the multiplier
        int manager = 0;    // and for whoever stands beside them
        int completion = 0; // once, for the whole map

        int Total() const { return base + player + superstar + manager + completion; }
    };
    /// On the map of the event where he is; with his team as it is.
    FightPoints PointsOf(const std::shared_ptr<EventData>& event, bool isMapDone) const;
    static int CalculateSuperstarBonus(const EventData& season);
    static int CalculateManagerBonus(const EventData& season, const Team& team);
    /// The player's points are told until the servers have them, in any case once.
    void UpdateSeasonsEvent(int totalPoints);
    /// Some of that season's are still to be told. They count after its end, too.
    bool HasUntold(const std::string& league) const;
    /// What he has brought to his alliance in this season.
    int64_t Score() const;

    // --- What he has got through

    /// A map of an event, by its difficulty.
    void IncreasePlayerBonus(int difficulty);
    void ResetCompletions() { m_completions = {}, m_PlayerCompletions = 0; }
    int PlayerCompletions() const { return m_PlayerCompletions; }
    int GetCompletions(int difficulty) const { return m_completions[SlotOf(difficulty)]; }
    int CalculatePlayerBonusPoints() const;
    /// By which his opponents there are stronger.
    float CalculateOpponentMultiplier(int difficulty) const;
    /// The same, as he reads it.
    float CalculateDifficultyDisplay(int difficulty) const;

    static constexpr const char* saveKey = "allianceSeason";
    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);

private:
    static constexpr size_t difficulties = 7; // from easy to undisputed

    static size_t SlotOf(int difficulty);
    void FollowSeason();
    void TellScore();

    std::string clanID, leagueID, leaderBoardID; // to which the score belongs
    int64_t m_score = 0;
    int64_t m_rank = 0;
    int64_t m_told = 0;                    // of the score, as the servers know it
    std::map<std::string, int64_t> m_left; // what he has brought elsewhere, by seasons that run and alliances
    bool m_isTelling = false;
    int m_PlayerCompletions = 0; // of all difficulties
    std::array<int, difficulties> m_completions{};
    Connections m_listening;
};
