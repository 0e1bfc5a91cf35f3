// A leaderboard as it was when it was fetched: whoever leads it, whoever stands near the player, and he himself.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct QV_User;

struct QV_GameScore
{
    std::string id; // of the leaderboard
    std::string userName, name;
    std::string country;                 // its code; empty where it isn't known
    std::string clanId;                  // of an entry that stands for a whole alliance
    std::string customData;              // its crest, as it tells everybody
    std::shared_ptr<const QV_User> user; // as the server knows him; null for who is made up, and for the player
    double score = 0.0;
    int64_t rank = 0;
    std::optional<int64_t> delta; // places won or lost since the last period; absent for who hasn't taken part
    int64_t totalEntries = -1;    // of the whole board, as is the next
    double totalScore = -1.0;
    int64_t timestamp = 0; // in seconds since 1970, of this answer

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
};
