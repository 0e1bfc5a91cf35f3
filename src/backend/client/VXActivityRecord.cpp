/*
 * Turns feed replies into records and sends new entries. The three fetches differ in operation and
 * path but share ReadFeed, which runs Read on the items of the reply's list; Execute then passes
 * the resulting vector to the operation's success event. Posting goes through FieldsOfEntry, which
 * only builds the form fields and sends nothing.
 */
#include "backend/client/VXActivityRecord.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

using Vantorix::Events::ActivityFeed;

VXActivityRecord VXActivityRecord::Read(const Json& json)
{
    const std::optional<DateTime> time = Reply::Date(json["creation_time"]);
    // Both time members are derived from this value, so an entry without it can't be filled. While
    // a reply is being handled, BaseRequest catches this exception type, and either asks once more
    // or reports a failure.
    if (!time) throw Reply::Unreadable("an activity of no known time");
    return {.id = Reply::Text(Reply::Need(json, "activity_id")),
            .activity_type = json["activity_type"].Text(),
            .source = json["source"].Text(),
            .creator = VXUser::Read(Reply::Need(json, "creator")),
            .extra_data = json["extra_data"],
            .creation_time = *time,
            .creation_ts = time->UnixSeconds()};
}

std::vector<VXActivityRecord> VXActivityRecord::ReadFeed(const Json& reply)
{
    return Reply::ListOf(Reply::NeedList(reply, "activities"), Read);
}

OrderedMap<std::string, std::string> VXActivityRecord::FieldsOfEntry(const std::string& activity_type,
                                                                     const Audience& scopes, const Json& extra_data)
{
    OrderedMap<std::string, std::string> fields = {{"type", Text::ToUpper(activity_type)}};
    if (!extra_data.IsNull()) fields["extra_data"] = Reply::InAscii(extra_data.Write());
    std::vector<std::string> names;
    // For example, APP and FRIENDS become "app,friends". With no scopes the field is left out
    // entirely.
    for (Scopes scope : scopes) names.push_back(Text::ToLower(EnumText(scope)));
    if (!names.empty()) fields["scopes"] = Text::Join(names, ",");
    return fields;
}

void VXActivityRecord::FetchAppActivityFeed(int start, int limit, const ReplyTag& tag)
{
    Request(ActivityFeed::app, {}, tag).Add("start", start).Add("limit", limit).Execute(ReadFeed);
}

void VXActivityRecord::FetchUserActivityInbox(const VXUser& user, int start, int limit, const ReplyTag& tag)
{
    Request(ActivityFeed::inbox, user.Path(), tag).Add("start", start).Add("limit", limit).Execute(ReadFeed);
}

void VXActivityRecord::FetchUserActivityOutbox(const VXUser& user, int start, int limit, const ReplyTag& tag)
{
    Request(ActivityFeed::outbox, user.Path(), tag).Add("start", start).Add("limit", limit).Execute(ReadFeed);
}

void VXActivityRecord::PostActivity(const VXUser& user, const std::string& activity_type, const Audience& scopes,
                                    const Json& extra_data, const ReplyTag& tag)
{
    // FieldsOfEntry would omit an empty audience and leave the choice to the backend; here it is
    // replaced, so a post names its scopes explicitly.
    const Audience everybody = {Scopes::ALL};
    Request(ActivityFeed::post, user.Path(), tag)
        .Add(FieldsOfEntry(activity_type, scopes.empty() ? everybody : scopes, extra_data))
        .Execute();
}
