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
    std::string segment_id; // 32 hexadecimal digits
    std::string event_id;   // id of the league
    std::string segment_hint;
    std::string created_at; // in the backend's form of dates
    bool is_full = false;
    std::vector<std::shared_ptr<VXUser>> members;
    std::vector<std::shared_ptr<VXClan>> clans; // the members, if clans compete

    static VXLeagueSegmentInfo Read(const Json& json);
};

struct VXLeague
{
    static constexpr double notBegun = -2.0, over = -1.0; // values of `remaining` with a special meaning

    std::string id, name, description;
    int64_t startTimeStamp = 0, endTimeStamp = 0; // in seconds since 1970
    double remaining = over;             // seconds until the league ends; `over` also if the backend doesn't tell them
    Json configs;                        // lists of objects, by topic
    std::string type_id, leagueHashCode; // set by the league service only
    bool isEndless = false;

    /// Absent if the JSON doesn't describe a league.
    static std::optional<VXLeague> Read(const Json& json);
    /// Reads all leagues of a reply.
    static std::vector<VXLeague> ReadAll(const Json& reply);

    static void FetchRunningLeagues(const VXUser& user, const ReplyTag& tag);
    static void FetchFutureLeagues(const VXUser& user, int start, int limit, const ReplyTag& tag);
    static void FetchLeagueDetails(const std::string& league_id, const ReplyTag& tag);
    void JoinLeague(const VXUser& user, const ReplyTag& tag) const;
    void JoinLeague(const VXUserGroup& group, const VXUser& caller, const ReplyTag& tag) const;
};
