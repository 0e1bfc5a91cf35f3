// Leaderboards, as the backend ranks users by a score.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;

NAMED_ENUM(ClearLBAction, CLEAR, RESET_SCORES)

struct LBEntry
{
    std::shared_ptr<VXUser> user;
    int64_t rank = 0, rank_friends = 0; // At rest: rank_friends, for boards among friends
    double score = 0.0;
    // how many places the user has won or lost; absent if the user didn't take part before
    std::optional<int64_t> pos_delta;
    std::string clan; // id of the clan that holds the place, even if the clan no longer exists
    // whether the points came when all places were final: then it is the place that they would have had in time
    bool is_late = false;
};

struct VXLeaderboard
{
    std::string lb_id;
    std::string field; // name of the score
    std::vector<LBEntry> entries;
    int64_t total_entries = -1;
    double total_score = -1.0;
    bool is_final = true; // false while places may still change; older servers don't tell
    /// The field by which a game tells the servers that it reads `is_final`. Older games take all places after the end
    /// of a league for final ones, and any refusal for "there is no such board".
    static constexpr const char* readsFinal = "~reads_final";

    using Texts = OrderedMap<std::string, std::string>;
    static void FetchGlobalLeaderboards(int64_t start, int64_t limit, const std::string& lb_id,
                                        const Texts& extra_params, const ReplyTag& tag);
    /// Sets all scores of a board to a number; without one, deletes them. `lb_params` may limit this to certain
    /// entries.
    static void ClearLeaderboards(const std::string& lb_id, std::optional<double> reset_score, const Texts& lb_params,
                                  const ReplyTag& tag);
};
