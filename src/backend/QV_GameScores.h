// A leaderboard at the time when it was fetched: the leading players, those near the player, and the player.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct QV_User;

struct QV_GameScore
{
    std::string id; // id of the leaderboard
    std::string userName, name;
    std::string country;    // country code; empty if it isn't known
    std::string clanId;     // id of the alliance, if the entry stands for an alliance instead of a player
    std::string customData; // the alliance's crest, as text
    // the server's record of the player on this place; null for made-up players and for this device's player
    std::shared_ptr<const QV_User> user;
    double score = 0.0;
    int64_t rank = 0;
    // how many places the player has won or lost since the last period; absent for a player who didn't take part then
    std::optional<int64_t> delta;
    int64_t totalEntries = -1; // number of entries on the whole board, not only those listed here
    double totalScore = -1.0;
    int64_t timestamp = 0; // when the server sent this entry, in seconds since 1970
    // whether the points reached the server after all places were final: then it is the place that they would have had
    bool isLate = false;

    bool DidPlayed() const { return delta.has_value(); }
    bool IsClanBased() const { return !clanId.empty(); }
};

struct QV_GameScores
{
    std::string id;
    std::optional<QV_GameScore> you;
    std::vector<QV_GameScore> global, friends, nearBy;
    int64_t totalEntries = -1;
    double totalScore = -1.0;
    int64_t timestamp = 0;
    bool isFinal = true; // false while places may still change; older servers don't tell
};
