// Which leagues there are, and the groups in which some of them are played.
#pragma once

#include "server/Call.h"

namespace Servers::Leagues {

/// Null where there is none, or it lies further ahead than games are told.
Json Find(Documents& documents, const std::string& id);
/// What a league says of one of its boards, whose name begins with the league's; null where it says nothing.
Json BoardOf(Documents& documents, const std::string& name);
/// By which a board is ranked: several may show the same score, in ways of their own.
std::string ScoreOf(Documents& documents, const std::string& board);

/// Of each league that returns: the last one before that time, those since, the one that runs, and the next ones.
std::vector<Json> All(Documents& documents, int64_t since = Now());
/// The leagues of a mode that ran at that time.
std::vector<Json> OfMode(Documents& documents, const std::string& mode, int64_t time);
bool Runs(const Json& league, int64_t time = Now());
int64_t EndOf(const Json& league);
/// What was won in time may reach the servers so many seconds after the end.
inline constexpr int64_t onItsWay = 15;
/// From then on all of it is there: games count what is won in a league for half a minute after its end.
int64_t SettledFrom(const Json& league);

/// What a player or a clan has earned there. Of those that are over, the last hundred are kept.
Json& ScoresIn(Documents& documents, Json& who, const std::string& league);

/// A group of players, or of clans, who play a league against each other.
Documents::Keys KeysOfGroup(const Json& group);

}
