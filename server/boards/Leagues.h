// The leagues of the servers, and the groups in which some of them are played.
#pragma once

#include "backend/LeagueCalendar.h"
#include "server/Call.h"
#include "server/GameLine.h"

#include <atomic>

namespace Servers::Leagues {

// --- Times

/// Returns the league; null if there is none, or if it is too far in the future to be announced.
Json Find(Documents& documents, const std::string& id);
/// Returns the leagues since a certain time. A league that recurs is listed several times: its last occurrence before
/// `since`, all later ones, and the next few that are yet to begin.
std::vector<Json> All(Documents& documents, int64_t since = Now());
/// Returns the leagues of a mode that were running at this time.
std::vector<Json> OfMode(Documents& documents, const std::string& mode, int64_t time);
bool Runs(const Json& league, int64_t time = Now());
int64_t EndOf(const Json& league);
/// Seconds after a league's end in which games may still ask for the league, and for what players have won in it.
inline constexpr int64_t askedFor = 30 * 86400;
/// Returns when a league runs; also knows leagues of the games' own calendar. Absent for unknown leagues.
std::optional<LeagueCalendar::Period> When(Documents& documents, const std::string& id);

/// Whether the operator has cancelled the league.
bool IsCancelled(Documents& documents, const std::string& id);
/// Returns the settings of the game's mode in which a league is played: the mode's name, and more. Also knows leagues
/// of the games' own calendar. Null if the league isn't known.
Json SettingsOf(Documents& documents, const std::string& id);

/// Sets the calendar of leagues that games use; empty: the packaged one.
void SetCalendar(Documents& documents, const std::string& text);

/// Replaces the table of leagues. Running leagues are finished with their old settings, unless an entry with their name
/// is "cancelled".
void Replace(Documents& documents, const Json& written);
/// Tells those who keep something made from the table whether it was replaced since.
inline std::atomic<int> timesReplaced = 0;

// --- Settling

/// Seconds after the end of a league in which results that were won in time may still arrive.
inline constexpr int64_t onItsWay = 15;
/// Returns when all games have reported what they knew at `moment`: at once, or some seconds after they can reach the
/// servers again.
int64_t ToldBy(Documents& documents, int64_t moment);
/// Whether the servers were stopped when games couldn't reach them last. Then they may have been restored from a copy,
/// and have forgotten what had happened since.
bool MayHaveForgotten(Documents& documents);
/// Returns when a league with this end is settled: all points have arrived, and places don't change any more. Games
/// count points for half a minute after the end.
int64_t SettledFrom(Documents& documents, int64_t end);
/// Whether the places on the league's boards are final, see SettledFrom. False if the league's end isn't known. Some
/// scores are final earlier: those for the rounds of a cage tournament.
bool IsSettled(Documents& documents, const std::string& league, const std::string& score = {});
/// Whether places would be final by now if games had reached the servers at the end.
bool IsDelayed(Documents& documents, const std::string& league, const std::string& score);
/// Notes how games could reach the servers since the last call; absent if none has tried. Returns when this must be
/// called again.
int64_t NoteReach(Documents& documents, std::optional<Reach> reach);

// --- Participants and boards

/// Returns the league's description of its boards; null if there is none.
const Json& BoardsOf(Documents& documents, const std::string& league);
/// Returns the description of a board, whose name begins with the league's; null if there is none.
Json BoardOf(Documents& documents, const std::string& name);
/// Returns the name of the score by which a board is ranked. Several boards may show the same score in different ways.
std::string ScoreOf(Documents& documents, const std::string& board);

/// Returns the name under which players' scores in the league are stored. Newer games report scores in leagues that the
/// servers don't know. These are stored apart: since the servers can't tell when such a league begins, they would be
/// far ahead in a league that gets the same id later.
std::string StoredAs(Documents& documents, const std::string& league);
/// Whether scores that are stored so are of a league that the servers don't know.
inline bool IsUnknown(const std::string& stored) { return stored.starts_with('?'); }

/// Returns the scores of a player or a clan in the league. If the player or clan has scores in too many leagues, those
/// of leagues that ended long ago are removed.
Json& ScoresIn(Documents& documents, Json& who, const std::string& league);

/// Keys by which a group of players or clans is found: while it has free places, and when no game asks for it any more.
Documents::Keys KeysOfGroup(const Json& group);

}
