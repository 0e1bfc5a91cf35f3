/*
 * Reads leagues and a player's group in them from the backend's JSON, and sends the requests that
 * fetch or join leagues. Each request gets a reader that turns the reply into these types, and the
 * caller's tag goes along with it. Read gives back nothing for JSON that is no league, while
 * ReadOne, which the fetching requests use, throws instead.
 */
#include "backend/VXLeague.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/Text.h"

using Vantorix::Events::Leagues;

std::optional<VXLeague> VXLeague::Read(const Json& json)
{
    VXLeague league{.id = Reply::Text(json["league_id"]),
                    .name = json["name"].Text(),
                    .description = json["description"].Text(),
                    .startTimeStamp = json["start_time_timestamp"].Int64(),
                    .endTimeStamp = json["end_time_timestamp"].Int64(),
                    .remaining = json["time_remaining"]["total_seconds"].Double(over),
                    .configs = Json::Object(),
                    .type_id = Reply::Text(json["type_id"]),
                    .leagueHashCode = json["leagueHashCode"].Text(),
                    .isEndless = json["isEndless"].Bool()};
    // Files each block's data under its type; a block without a type has no key to be found by and
    // is left out.
    for (const Json& block : json["config"].AllItems())
        if (!block["config_type"].Text().empty()) league.configs.Set(block["config_type"].Text(), block["config_data"]);
    // The id is needed to join the league later, and a start of 0 or less is no valid time.
    const bool isLeague = !league.id.empty() && league.startTimeStamp > 0;
    return isLeague ? std::optional(std::move(league)) : std::nullopt;
}

VXLeagueSegmentInfo VXLeagueSegmentInfo::Read(const Json& json)
{
    VXLeagueSegmentInfo segment{.segment_id = Reply::Need(json, "segment_id").Text(),
                                .event_id = Reply::Text(json["evt_id"]),
                                .segment_hint = json["segment_hint"].Text(),
                                .created_at = json["created_at"].Text(),
                                .is_full = json["is_full"].Bool()};
    // The type of the members decides which list is filled; with another type both stay empty.
    if (json["member_type"].Text() == "user")
        segment.members = Reply::ListOf(json["members"].AllItems(), VXUser::ReadFlat);
    else if (json["member_type"].Text() == "groups:clan")
        segment.clans = Reply::ListOf(json["members"].AllItems(), VXClan::Read);
    return segment;
}

static VXLeague ReadOne(const Json& json)
{
    std::optional<VXLeague> league = VXLeague::Read(json);
    if (!league) throw Reply::Unreadable("it is no league");
    return std::move(*league);
}

std::vector<VXLeague> VXLeague::ReadAll(const Json& reply)
{
    // Checked first, so that a reply that counts no leagues needn't contain a list of them.
    if (Reply::Need(reply, "count").Int() < 1) return {};
    return Reply::ListOf(Reply::NeedList(reply, "leagues"), ReadOne);
}

void VXLeague::FetchRunningLeagues(const VXUser& user, const ReplyTag& tag)
{
    Request(Leagues::running, user.Path(), tag).Execute(ReadAll);
}

void VXLeague::FetchFutureLeagues(const VXUser& user, int start, int limit, const ReplyTag& tag)
{
    Request(Leagues::future, user.Path(), tag).Add("start", start).Add("limit", limit).Execute(ReadAll);
}

void VXLeague::FetchLeagueDetails(const std::string& league_id, const ReplyTag& tag)
{
    Request(Leagues::details, {league_id}, tag).Execute([](const Json& reply) {
        return ReadOne(Reply::Need(reply, "league"));
    });
}

static auto JoinReader(const VXLeague& league)
{
    // The reader owns copies, because the reply comes after JoinLeague has returned. The pointer
    // to the segment leads into the reader itself, so it is valid only as long as the reader
    // exists. It is null if the reply names no segment.
    return [league, segment = VXLeagueSegmentInfo()](const Json& reply) mutable {
        const bool isGrouped = !reply["segment"].IsNull();
        if (isGrouped) segment = VXLeagueSegmentInfo::Read(reply["segment"]);
        return std::tuple(league, isGrouped ? &segment : nullptr);
    };
}

void VXLeague::JoinLeague(const VXUser& user, const ReplyTag& tag) const
{
    Request(Leagues::join, {id}, tag).Add(user).Execute(JoinReader(*this));
}

void VXLeague::JoinLeague(const VXUserGroup& group, const VXUser& caller, const ReplyTag& tag) const
{
    // The group is what joins, so it fills "mode" and "id"; the user who asks for it is sent
    // separately as the caller.
    Request(Leagues::join, {id}, tag)
        .Add("mode", std::string("groups:") + group.Kind())
        .Add("id", group.id)
        .Add("caller", Json::Members{{"mode", caller.mode}, {"id", caller.id}})
        .Execute(JoinReader(*this));
}
