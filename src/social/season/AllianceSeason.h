// The running season of alliances and the player's part in it: how many points a won fight of an alliance's event
// brings, and how often the player has finished such events, which raises both the points and the strength of
// opponents.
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
    /// Returns the running game's object; without a game, an empty one.
    static AllianceSeason& Current();
    /// Returns the running season; null if there is none.
    static std::shared_ptr<EventData> activeSeason();
    /// Returns the season that has ended last; null if none is known.
    static std::shared_ptr<EventData> previousSeason();

    // --- Points for a won fight

    struct FightPoints
    {
        int base = 0;       // points that each won fight on this map brings, including the alliance's multiplier
        int player = 0;     // bonus points for alliance events that the player has finished before
        int superstar = 0;  // bonus for featured wrestlers, including the alliance's multiplier
        int manager = 0;    // bonus for a featured team manager
        int completion = 0; // bonus for completing the map, which is paid once

        int Total() const { return base + player + superstar + manager + completion; }
    };
    /// Returns the points for a won fight at the player's current place on the event's map, with the current team.
    FightPoints PointsOf(const std::shared_ptr<EventData>& event, bool isMapDone) const;
    static int CalculateSuperstarBonus(const EventData& season);
    static int CalculateManagerBonus(const EventData& season, const Team& team);
    /// Adds points, and sends the total until the servers have confirmed it. Repeated requests don't count twice.
    void UpdateSeasonsEvent(int totalPoints);
    /// Whether some points of the season haven't reached the servers yet. They count even after its end.
    bool HasUnsentPoints(const std::string& league) const;
    /// Returns the player's points for the alliance in this season.
    int64_t Score() const;

    // --- Finished difficulties

    /// Called when the player has finished a map of this difficulty: raises the bonus and the opponents' strength.
    void IncreasePlayerBonus(int difficulty);
    void ResetCompletions() { m_completions = {}, m_PlayerCompletions = 0; }
    int PlayerCompletions() const { return m_PlayerCompletions; }
    int GetCompletions(int difficulty) const { return m_completions[SlotOf(difficulty)]; }
    int CalculatePlayerBonusPoints() const;
    /// Returns the factor by which the player's opponents are stronger.
    float CalculateOpponentMultiplier(int difficulty) const;
    /// Returns the number that screens show for the opponents' strength. Unlike the real factor, it doesn't depend on
    /// the difficulty itself, but only on how many events the player has finished at it.
    float CalculateDifficultyDisplay(int difficulty) const;

    static constexpr const char* saveKey = "allianceSeason";
    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);

private:
    // number of difficulties that are counted separately, from EASY to UNDISPUTED
    static constexpr size_t difficulties = 7;

    static size_t SlotOf(int difficulty);
    void UpdateSeason();
    void SendScore();

    // the alliance, the league and the leaderboard to which m_score belongs
    std::string clanID, leagueID, leaderBoardID;
    int64_t m_score = 0;
    int64_t m_rank = 0;
    int64_t m_told = 0; // the part of the score that the servers have confirmed
    // the player's points in other running seasons, and for alliances that the player has left; the key consists of the
    // season's league and the alliance's id
    std::map<std::string, int64_t> m_left;
    bool m_isTelling = false;
    int m_PlayerCompletions = 0; // how many events the player has finished, in all difficulties together
    std::array<int, difficulties> m_completions{};
    Connections m_listening;
};
