/*
 * Builds records of finished matches from two sources: the pages of a user's history, which
 * FetchHistory() requests and Read() converts, and single messages, which ReadMessage() converts.
 * Both fill the same struct from the owner's point of view, so users of a record needn't know
 * where it came from.
 */
#include "backend/client/VXHistoryRecord.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"

// Gives 0 if there is no readable date, the same value that the record's time fields have by
// default.
static int64_t SecondsOf(const Json& date)
{
    const std::optional<DateTime> time = Reply::Date(date);
    return time ? time->UnixSeconds() : 0;
}

VXHistoryRecord VXHistoryRecord::Read(const Json& record, const std::shared_ptr<VXUser>& owner)
{
    // A missing score becomes -1, which keeps it apart from a real score of 0.
    VXHistoryRecord read{.owner = owner,
                         .oppn = VXUser::ReadFlat(Reply::Need(record, "oppn")),
                         .sess_id = Reply::Need(record, "sess_id").Text(),
                         .league_id = Reply::Text(record["league_id"]),
                         .result = record["result"].Text(),
                         .my_score = record["score"].Double(-1.0),
                         .oppn_score = record["oppn_score"].Double(-1.0),
                         .start_time_timestamp = SecondsOf(record["start_time"]),
                         .end_time_timestamp = SecondsOf(record["end_time"]),
                         .my_custom_data = record["extra"]["custom"],
                         .oppn_custom_data = record["oppn_extra"]["custom"]};
    // There are three cases: true means the owner, false the opponent, and anything but a boolean
    // leaves the creator null, thus unknown.
    if (record["creator"].IsBool()) read.creator = record["creator"].Bool() ? owner : read.oppn;
    return read;
}

VXHistoryRecord VXHistoryRecord::ReadMessage(const Json& custom, const std::shared_ptr<VXUser>& owner)
{
    const std::shared_ptr<VXUser> sender = VXUser::ReadFlat(Reply::Need(custom, "from"));
    const int64_t time = custom["timestamp"].Int64();
    // The sender counts as both opponent and creator. The message has a single time, used for
    // start and end, so the match seems to last 0 seconds. The whole message is kept as the
    // opponent's data.
    return {.owner = owner,
            .oppn = sender,
            .creator = sender,
            .sess_id = Reply::Need(custom, "sessid").Text(),
            .league_id = Reply::Text(custom["league_id"]),
            .result = custom["result"].Text(),
            .my_score = custom["score"]["you"].Double(-1.0),
            .oppn_score = custom["score"]["oppn"].Double(-1.0),
            .start_time_timestamp = time,
            .end_time_timestamp = time,
            .oppn_custom_data = custom};
}

void VXUser::FetchHistory(int64_t start, int64_t limit, SortOrder order, const ReplyTag& tag)
{
    Request request(Vantorix::Events::UserProfile::history, Path(), tag);
    request.Add("start", start).Add("limit", limit).Add("order", order == SortOrder::SORT_DESC ? "desc" : "asc");
    request.Execute([user = shared_from_this()](const Json& reply) {
        const Json& history = Reply::Need(reply, "history");
        std::vector<VXHistoryRecord> records;
        // "data" is needed only if the count is above 0, so an empty history may omit it.
        if (Reply::Need(history, "count").Int() > 0)
            records = Reply::ListOf(Reply::NeedList(history, "data"),
                                    [&](const Json& record) { return VXHistoryRecord::Read(record, user); });
        // The last value is where the next page starts, for use as `start` in another call.
        return std::tuple(user, std::move(records), reply["paging"]["next"]["start"].Int64());
    });
}
