// The leagues that the game knows, and the player's points in them. Without a server, leagues come from the calendar
// that ships with the game. A server adds the other players, and may run leagues of its own. The game sends the
// player's total points to the server until it confirms them. The game manager owns this.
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
    // Seconds after a league's end. `longestWait`: how long the game waits for a server that can't be reached. `kept`:
    // how long the server knows the standing of the player's alliance.
    static constexpr int64_t longestWait = int64_t{7} * 24 * 3600, kept = int64_t{30} * 24 * 3600;

    LeagueSource();

    /// Returns the game's leagues; before the game has started, an object without any leagues.
    static LeagueSource& Current();

    LeagueCalendar calendar;
    QV_Leagues leagues;

    /// Called regularly: starts and ends leagues by the clock, asks the server for new leagues, and removes old ones.
    void Update(int64_t now);
    /// Called when a screen lists leagues: asks the server for new ones, unless that was done shortly before.
    void CheckForNewLeagues();
    /// Adds a league that a server runs. Returns null if the league isn't meant for the player.
    QV_Leagues::League AddServedLeague(const VXLeague& league, int64_t now);
    /// Ends the server's leagues that aren't in the list of ids: the operator has cancelled them, and nobody gets
    /// prizes for them.
    void CancelMissingLeagues(const Json& valid, int64_t now);
    bool IsCancelled(const std::string& league) const { return m_cancelled.contains(league); }

    // --- The player in a league. Boards have the names from the calendar.

    /// Raised when the game has asked the server for a leaderboard: true if the server has answered, false if the last
    /// known scores stay.
    Event<const std::string& /* board */, bool> OnBoardEvent;

    /// Lets the player take part. Returns false if the league isn't running or isn't open to the player. The score is
    /// only sent once it has reached `least` points.
    bool Join(const std::string& league, double least = 0.0);
    bool IsLeaguePlayed(const std::string& league) const { return m_joined.contains(league); }
    /// Adds points and returns the player's total; absent if the player doesn't take part or the league is over.
    std::optional<double> AddScore(const std::string& league, const std::string& board, double points);
    /// Tells the other members' games to read the league's boards again, since the alliance's points have changed.
    void NotifyMembers(const std::string& league) const;
    /// Sets the player's group in a league, which the save contains. It counts until the server tells the group.
    void SetGroup(const std::string& league, const std::string& group) { m_groups[league] = group; }
    /// Whether the league's boards don't show the player yet, because the player has fewer points than were set in
    /// Join.
    bool IsBelowLeastScore(const std::string& league) const;
    /// Returns a board with the best players, those around this player, and the player's place; null if there is no
    /// such board. Asks the server for it again if the last answer is old.
    const QV_GameScores* FetchScores(const std::string& league, const std::string& board, int64_t now);
    /// Returns the board's made-up rivals with their points at this time, unsorted; none if a server runs the league.
    std::vector<QV_GameScore> RivalsOfBoard(const std::string& league, const std::string& board, int64_t now) const;
    /// Called when a screen shows the board; `best` is the number of leading players that the screen lists. Returns
    /// true if the server was asked for the board; OnBoardEvent tells when it has answered.
    bool RefreshStandings(const std::string& league, const std::string& board, int best = 0);
    /// Whether the player's final place is known: the server has the player's points, and has sent the boards after the
    /// league's end. If the server can't be reached for `longestWait`, the last known place on the board `ranked`
    /// counts. If the server has never told one, the game goes on waiting, unless the player had no server at all.
    bool IsFinal(const QV_League& league, const std::string& ranked, int64_t now);

    // --- Saves: the player's leagues and points

    Json Pack() const;
    bool Load(const Json& saved);
    /// Forgets the player's progress in a league for good, even if the clock goes back. A later league with the same id
    /// counts as another one.
    void Leave(const std::string& league);
    bool HasLeft(const std::string& league, int64_t begins = 0) const;
    /// Whether the league comes from a server, and not from the packaged calendar.
    bool IsServed(const std::string& league) const { return m_served.contains(league); }
    /// Forgets leagues that were over long before this time, except those in which the player's place is still awaited.
    void ForgetOldLeagues(int64_t before, const std::set<std::string>& awaited = {});

private:
    using Period = LeagueCalendar::Period;
    using Scores = std::map<std::string, double>; // the player's points on each board, by the board's id
    /// What the server has last told about a board; the save contains it.
    struct Place
    {
        int64_t rank = 0, entries = 0; // rank 0: the player wasn't on the board
        double score = 0.0;
    };

    /// The server's last answer about a board.
    struct Board
    {
        QV_GameScores told;
        int best = 0; // how many leading players the screen lists that shows the board
        int64_t askedAt = 0;
        // when the game asked for the server's last answer; 0 if places may still change, or if that answer lacks
        // points that the player has won
        int64_t toldAt = 0;
        bool isAwaited = false, holdsTotals = false;
    };
    /// What the server knows of the player's points in a league, and the points that are being sent.
    struct Telling
    {
        Scores sent, confirmed;
        std::string account;  // the account to which the confirmed scores belong
        double sentAt = -1e9; // when the scores were sent, in seconds since the start
        bool isAwaited = false;
    };

    /// The player's part in a league.
    struct Part
    {
        Scores scores;
        std::map<std::string, Place> places; // by the board's id
        double least = 0.0;                  // points below which the player's scores aren't sent
        // the league's period when the player joined, which the calendar may have changed since; older saves have none
        Period period;
        Telling telling;
        // When the game may next ask the server for the player's group, in seconds since the start, and the seconds
        // that it waits after that. The wait grows with each attempt, since a server that refuses may refuse for ever.
        double nextAsking = 0.0, pause = 5.0;

        bool IsBelowLeastScore() const;
        bool IsReported() const;
        Json Pack() const;
        static Part From(const Json& boards);
    };

    /// Asks for the leagues that the server runs, including those that have ended while the player was away.
    void AskForLeagues(int64_t now);
    void ReopenLeagues(int64_t now);
    /// Returns how many seconds this game waits before it asks the servers for news. The time depends on the player's
    /// name; otherwise, all games would ask at once when a league begins or ends.
    static double DelayOfThisPlayer();
    /// Sends a single request for news, even if several leagues have begun or ended.
    void AskForNews();
    /// Asks for the player's group, if the league has groups and the server hasn't told it yet.
    void AskForGroup(const std::string& league, Part& part);
    /// Returns the player's part in the league; an empty one if the player doesn't take part.
    const Part& ParticipationIn(const std::string& league) const;
    void ReportScores(const std::string& league);
    void OnScoresReported(const std::string& league, bool isConfirmed);
    /// Returns the id of the group in which the player competes on this board. Empty if all players compete; absent if
    /// the group isn't known yet.
    std::optional<std::string> GroupOfBoard(const QV_LeaderboardConfig& board, const QV_League& league) const;
    /// Asks the server for a board, unless that was done within the last `fresh` seconds.
    Board& RequestStandings(const std::string& league, const std::string& board, int64_t fresh);
    void ReceiveStandings(const std::string& league, const std::string& board, const QV_GameScores* told);
    /// Whether the league may be closed with what the game knows, see IsFinal.
    bool MayCloseWithoutServer(const std::string& league, const std::string& ranked) const;
    bool IsKnown(const std::string& board) const;
    /// Compares the player's points with those in the server's answer. If the server has lost points because it was
    /// restored from a backup, they are sent again.
    void ResendLostScores(const std::string& league, const std::string& board, const QV_GameScores& told);
    void Add(const LeagueCalendar::Round& round, int64_t now);
    void DropEnded(int64_t now);

    std::map<std::string, Part> m_joined; // the player's part in each league, by the league's id
    // when each league ends that the player has left, by the league's id; 0 if that isn't known
    std::map<std::string, int64_t> m_left;
    std::map<std::string, std::string> m_groups;
    std::set<std::string> m_served, m_cancelled;
    int64_t m_askedAt = 0;                 // when the server was last asked for leagues
    std::optional<double> m_asksForNewsAt; // when the game asks for news, in seconds since the start
    int64_t m_awakeSince = 0, m_updatedAt = 0;
    std::map<std::string, Board> m_boards; // the server's last answer about each board, by the board's id
    Connections m_listening;
};
