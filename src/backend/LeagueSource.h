// Where leagues come from, and where the player's points in them are kept. Without a server that is the calendar that
// ships with the game. A server adds the other players, and tells them of this one; it may run leagues of its own. It
// is told the player's totals until it has them. The game manager owns it.
//
//     LeagueSource::Current().Join(league->id);
//     LeagueSource::Current().AddScore(league->id, "points", 120);
#pragma once

#include "backend/LeagueCalendar.h"
#include "backend/QV_Leagues.h"
#include "engine/base/Connections.h"

#include <map>
#include <set>

class LeagueSource : public Tracked
{
public:
    // After a league's end, in seconds: how long a server that is away is waited for, and until when it knows how his
    // alliance stood.
    static constexpr int64_t longestWait = int64_t{7} * 24 * 3600, kept = int64_t{30} * 24 * 3600;

    LeagueSource();

    /// Of the game that runs; without a game around, one that knows no leagues.
    static LeagueSource& Current();

    LeagueCalendar calendar;
    QV_Leagues leagues;

    /// Begins and ends leagues: those that run, those that come next, and those in which the player took part.
    void Update(int64_t now);
    /// Somebody looks at what there is: the server is asked anew, unless that was shortly before.
    void CheckForNewLeagues();
    /// Takes a league that a server runs. Null where it isn't for the player.
    QV_Leagues::League Take(const VXLeague& league, int64_t now);

    // --- The player in a league. Boards go by the names that the calendar gives them.

    /// What the server knows of a board has come; false: it won't, and others stand there as they were known last.
    Event<const std::string& /* board */, bool> OnBoardEvent;

    /// False where none runs that is open for him. His points stay here until he has that many.
    bool Join(const std::string& league, double least = 0.0);
    bool IsLeaguePlayed(const std::string& league) const { return m_joined.contains(league); }
    /// Returns the player's points there by now. Absent where he doesn't take part, or the league is over.
    std::optional<double> AddScore(const std::string& league, const std::string& board, double points);
    /// Their games look anew at the boards of a league in which his alliance has moved.
    void TellMembers(const std::string& league) const;
    /// Among whom he has played there, until the server tells it again.
    void KnowGroup(const std::string& league, const std::string& group) { m_groups[league] = group; }
    /// The player has too few points for the league's boards.
    bool IsHeldBack(const std::string& league) const;
    /// Null without such a board: its best, those around him, and his own place among all. It also becomes the league's
    /// own. Others stand there as the server has told; where that is old, it is asked anew.
    const QV_GameScores* FetchScores(const std::string& league, const std::string& board, int64_t now);
    /// Its made-up rivals with their points by then, in no order. None where a server runs it.
    std::vector<QV_GameScore> RivalsOn(const std::string& league, const std::string& board, int64_t now) const;
    /// Somebody looks at it now, and wants so many of the best where that is more than usual. True while the server is
    /// asked: OnBoardEvent tells when it has answered.
    bool Refresh(const std::string& league, const std::string& board, int best = 0);
    /// How he stood at its end can be told: the server had his totals, and has told its boards since. Where it can't be
    /// reached for the longest wait, as far as it is known.
    bool IsFinal(const QV_League& league, int64_t now);

    // --- Saves: in which leagues he takes part, and his points

    Json Pack() const;
    bool Load(const Json& saved);
    /// What he did there is known no more: it never comes back for him, even if his clock does. Another one that has
    /// got its number begins after its end.
    void Leave(const std::string& league);
    bool HasLeft(const std::string& league, int64_t begins = 0) const;
    /// The server runs it.
    bool IsServed(const std::string& league) const { return m_served.contains(league); }
    /// Of leagues that were over long before then, nothing is kept, but for those in which his place is awaited.
    void Forget(int64_t before, const std::set<std::string>& awaited = {});

private:
    using Period = LeagueCalendar::Period;
    using Scores = std::map<std::string, double>; // by board

    /// A board as the server has told it last.
    struct Board
    {
        QV_GameScores told;
        int best = 0; // that are wanted at least
        int64_t askedAt = 0;
        int64_t toldAt = 0; // the time for which that holds, his own total included
        bool isAwaited = false, holdsTotals = false;
    };
    /// The player's totals in a league, on their way to the server.
    struct Telling
    {
        Scores sent, confirmed;
        std::string account;  // whose they are there
        double sentAt = -1e9; // in seconds since the start
        bool isAwaited = false;
    };

    /// The player's in a league.
    struct Part
    {
        Scores scores;
        double least = 0.0; // that its boards take
        Period period;      // as it was when he joined, whatever the calendar says now; older saves have none
        Telling telling;
        // Until the server is asked for his group, in seconds since the start. Some are refused for good: each time it
        // takes longer until the next try.
        double nextAsking = 0.0, pause = 5.0;

        bool IsHeldBack() const;
        bool IsTold() const;
        Json Pack() const;
        static Part From(const Json& boards);
    };

    /// Asks for the leagues that the server runs, and for those of its that have ended while the player was away.
    void AskForLeagues(int64_t now);
    void TurnBack(int64_t now);
    /// Leagues begin and end for all players in the same second: each game waits for so many seconds of its own, by its
    /// player's name.
    static double Later();
    /// Once, however many leagues have begun and ended together.
    void AskForNews();
    /// Where it is played in groups and the server hasn't said in which he is.
    void AskForGroup(const std::string& league, Part& part);
    bool IsTold(const std::string& league) const;
    void TellScores(const std::string& league);
    void EndTelling(const std::string& league, bool isConfirmed);
    /// The group of those who stand on a board with him; empty: everybody. Absent while it isn't known.
    std::optional<std::string> GroupOn(const QV_LeaderboardConfig& board, const QV_League& league) const;
    /// Unless it was asked for so many seconds ago.
    Board& Ask(const std::string& league, const std::string& board, int64_t fresh);
    void EndAsking(const std::string& league, const std::string& board, const QV_GameScores* told);
    /// Servers that go on from an earlier copy lack points that they have confirmed: they are told again.
    void Compare(const std::string& league, const std::string& board, const QV_GameScores& told);
    void Add(const LeagueCalendar::Round& round, int64_t now);
    void DropEnded(int64_t now);

    std::map<std::string, Part> m_joined;  // by league
    std::map<std::string, int64_t> m_left; // with their ends; 0: older saves don't know them
    std::map<std::string, std::string> m_groups;
    std::set<std::string> m_served;
    int64_t m_askedAt = 0;                 // for them
    std::optional<double> m_asksForNewsAt; // in seconds since the start
    int64_t m_awakeSince = 0, m_updatedAt = 0;
    std::map<std::string, Board> m_boards; // by their names
    Connections m_listening;
};
