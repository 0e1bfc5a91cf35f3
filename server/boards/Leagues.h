// Which leagues there are, and the groups in which some of them are played.
#pragma once

#include "backend/LeagueCalendar.h"
#include "server/Call.h"

namespace Servers::Leagues {

// --- When they come

/// Null where there is none, or it lies further ahead than games are told.
Json Find(Documents& documents, const std::string& id);
/// Of each league that returns: the last one before that time, those since, the one that runs, and the next ones.
std::vector<Json> All(Documents& documents, int64_t since = Now());
/// The leagues of a mode that ran at that time.
std::vector<Json> OfMode(Documents& documents, const std::string& mode, int64_t time);
bool Runs(const Json& league, int64_t time = Now());
int64_t EndOf(const Json& league);
/// Also of leagues that only games run, by their calendar. Absent for a league that nobody here knows.
std::optional<LeagueCalendar::Period> When(Documents& documents, const std::string& id);

/// Games read another calendar by now; empty: the packaged one.
void SetCalendar(Documents& documents, const std::string& text);

/// Another table of leagues. What runs is played to its end as it began, whatever the table says of it now, unless an
/// entry of that name is "cancelled".
void Replace(Documents& documents, const Json& written);

// --- When they are settled

/// What was won in time may reach the servers so many seconds after the end.
inline constexpr int64_t onItsWay = 15;
/// By then games have told what they knew at that moment, which has to be some seconds ago: later where the servers
/// were away.
int64_t ToldBy(Documents& documents, int64_t moment);
/// From then on all that was won is there, and places stay: games count what is won in a league for half a minute after
/// its end.
int64_t SettledFrom(Documents& documents, int64_t end);
/// False for a league of which nobody here knows when it ends.
bool IsSettled(Documents& documents, const std::string& league);
/// Now and then while somebody asks, so that a start tells how long the servers were away. Returns the next time.
int64_t NoteTime(Documents& documents, bool hasJustBegun);

// --- Who takes part

/// What a league says of its boards; null where it says nothing.
const Json& BoardsOf(Documents& documents, const std::string& league);
/// What a league says of one of its boards, whose name begins with the league's; null where it says nothing.
Json BoardOf(Documents& documents, const std::string& name);
/// By which a board is ranked: several may show the same score, in ways of their own.
std::string ScoreOf(Documents& documents, const std::string& board);

/// What a player or a clan has earned there. Of those that are over, some are kept: a hundred with those that run.
Json& ScoresIn(Documents& documents, Json& who, const std::string& league);

/// A group of players, or of clans, who play a league against each other.
Documents::Keys KeysOfGroup(const Json& group);

}
