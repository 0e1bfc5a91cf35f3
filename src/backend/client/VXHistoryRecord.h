// A finished match, seen from one of its two players.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <memory>
#include <string>

class VXUser;

NAMED_ENUM(SortOrder, SORT_ASC, SORT_DESC)

struct VXHistoryRecord
{
    std::shared_ptr<VXUser> owner, oppn;
    std::shared_ptr<VXUser> creator; // the player who has started the match; null if that isn't known
    std::string sess_id, league_id;
    std::string result; // the match's result for the player whose record this is: "win", "loss" or "tie"
    double my_score = -1.0, oppn_score = -1.0;
    int64_t start_time_timestamp = 0, end_time_timestamp = 0; // the match's start and end, in seconds since 1970
    Json my_custom_data, oppn_custom_data;

    static VXHistoryRecord Read(const Json& record, const std::shared_ptr<VXUser>& owner);
    /// Reads a message that somebody has fought against the team of `owner`.
    static VXHistoryRecord ReadMessage(const Json& custom, const std::shared_ptr<VXUser>& owner);
};
