// Where leagues come from, and where the player's points in them are kept. Without a server that is the packaged
// calendar: its leagues return after fixed periods, counted from a fixed day, so that each start finds the same ones.
// Made-up rivals gather points in them while time goes by. A server adds the other players, and tells them of this one;
// it may run leagues of its own.
// The game manager owns it.
//
//     LeagueSource::Current().Join(league->id);
//     LeagueSource::Current().AddScore(league->id, "points", 120);
#pragma once

#include "backend/QV_Leagues.h"
#include "backend/VXLeague.h"

#include <map>
#include <set>

class LeagueSource
{
public:
    static constexpr int rivals = 20;

    LeagueSource();

    /// Of the game that runs; without a game around, one that knows no leagues.
    static LeagueSource& Current();

    QV_Leagues leagues;

    /// From the remote file, or the packaged one.
    void LoadCalendar();
    /// What makes no sense in it is left out.
    void SetCalendar(const Json& calendar);
    /// Those that run, those that come next, and those in which the player took part. Leagues begin and end.
    void Update(int64_t now);
    /// One that a server runs. Null where it isn't for the player.
    QV_Leagues::League Take(const VXLeague& league, int64_t now);

    // --- The player in a league. Boards go by the names that the calendar gives them.

    /// False where none runs that is open for him.
    bool Join(const std::string& league);
    bool IsLeaguePlayed(const std::string& league) const { return m_joined.contains(league); }
    /// His points there by now. Absent where he doesn't take part, or it is over.
    std::optional<double> AddScore(const std::string& league, const std::string& board, double points);
    /// Null without such a board. It also becomes the league's own. Others' scores are those that the server has told;
    /// where they are old, it is asked anew.
    const QV_GameScores* FetchScores(const std::string& league, const std::string& board, int64_t now);
    /// The server has told others' scores since then, or there is none that would.
    bool HasScoresSince(const std::string& board, int64_t time, int64_t now);

    // --- Saves: in which leagues he takes part, and his points

    Json Pack() const;
    bool Load(const Json& saved);
    /// What he did there is known no more: it never comes back for him, even if his clock does.
    void Leave(const std::string& league);
    bool HasLeft(const std::string& league) const { return m_left.contains(league); }
    /// Those that were over long before then.
    void Forget(int64_t before);

private:
    struct Entry
    {
        std::string id;
        int64_t first = 0, every = 0, lasts = 0; // in seconds
        double rivalScore = 0.0;                 // of the best rival, at the end
        Json league;

        VXLeague Make(int64_t number, int64_t now) const;
        int64_t NumberAt(int64_t now) const;
    };
    using Scores = std::map<std::string, double>; // by board

    /// Of a board, as far as the server has told.
    struct Others
    {
        std::vector<QV_GameScore> scores;
        int64_t askedAt = 0, toldAt = 0;
    };

    static std::optional<Entry> ReadEntry(const Json& json);
    /// Those that the server runs, and those of its that have ended while the player was away.
    void AskForLeagues(int64_t now);
    void TellAllScores();
    static void TellScores(const std::string& league, const Scores& scores);
    const Others& AskForOthers(const std::string& board, int64_t now);
    /// Which league it is, and its number there. Null for none of the calendar's.
    const Entry* Find(const std::string& league, int64_t& number) const;
    void Add(const Entry& entry, int64_t number, int64_t now);

    std::vector<Entry> m_calendar;
    std::map<std::string, Scores> m_joined; // by league
    std::set<std::string> m_left;
    std::set<std::string> m_served;
    int64_t m_askedAt = 0;                  // for them
    std::string m_toldAs;                   // whose scores the server has been told
    std::map<std::string, Others> m_others; // by board
    Connection m_scores, m_failures;
};
