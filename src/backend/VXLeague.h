// A league as the backend describes it, before the game makes a QV_League from it.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/data/Json.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXClan;
class VXUser;
class VXUserGroup;

/// A player's group in a league that has several.
struct VXLeagueSegmentInfo
{
    std::string segment_id;   // the group's id: 32 hexadecimal digits
    std::string event_id;     // id of the league
    std::string segment_hint; // At rest: code that reads it
    std::string created_at;   // when the group was created, in the backend's format for dates
    bool is_full = false;
    std::vector<std::shared_ptr<VXUser>> members;
    std::vector<std::shared_ptr<VXClan>> clans; // the clans in the group, if clans compete in the league

    static VXLeagueSegmentInfo Read(const Json& json);
};

struct VXLeague
{
    // values of `remaining` with a special meaning: the league hasn't begun, or is over
    static constexpr double notBegun = -2.0, over = -1.0;

    std::string id, name, description;
    int64_t startTimeStamp = 0, endTimeStamp = 0; // the league's start and end, in seconds since 1970
    // seconds until the league ends; `notBegun` before its start, `over` if it has ended or the backend doesn't tell
    // the time
    double remaining = over;
    Json configs;                        // the league's settings: a list for each kind of settings
    std::string type_id, leagueHashCode; // type and hash; only the league service sends them
    bool isEndless = false;

    /// Reads a league; absent if the JSON doesn't describe one.
    static std::optional<VXLeague> Read(const Json& json);
    /// Reads all leagues in the backend's reply.
    static std::vector<VXLeague> ReadAll(const Json& reply);

    static void FetchRunningLeagues(const VXUser& user, const ReplyTag& tag);
    static void FetchFutureLeagues(const VXUser& user, int start, int limit, const ReplyTag& tag);
    static void FetchLeagueDetails(const std::string& league_id, const ReplyTag& tag);
    void JoinLeague(const VXUser& user, const ReplyTag& tag) const;
    void JoinLeague(const VXUserGroup& group, const VXUser& caller, const ReplyTag& tag) const;
};
