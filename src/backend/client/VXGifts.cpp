/*
 * Converts gift items and gift requests between JSON and their structs, and sends the requests
 * that create, answer, list and send them. Items go out through Dictionaries() and come in through
 * ReadItems(). The functions that read replies hold copies of what they need, since the reply
 * arrives after the calling method has returned.
 */
#include "backend/client/VXGifts.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

#include <algorithm>

using Vantorix::Events::Gifts;

// The two flags become fields and every other member goes to attribs. For example, {"kind": "gem",
// "processed": true} gives processed = true, auto_process = false and attribs {"kind": "gem"}.
VXGiftItem VXGiftItem::Read(const Json& data)
{
    VXGiftItem item{.auto_process = data["auto_process"].Bool(), .processed = data["processed"].Bool()};
    for (const auto& [name, value] : data.AllMembers())
        if (name != "auto_process" && name != "processed") item.attribs.Set(name, value);
    return item;
}

// The attributes are nested under "item" here, whereas Read() takes them from the same level as
// the flags. The two shapes are not interchangeable.
Json VXGiftItem::ToDictionary() const
{
    return Json::Members{{"processed", processed}, {"auto_process", auto_process}, {"item", attribs}};
}

static Json Dictionaries(const VXGiftRequest::Items& items)
{
    Json list = Json::List();
    for (const VXGiftItem& item : items) list.Add(item.ToDictionary());
    return list;
}

static VXGiftRequest::Items ReadItems(const Json& list) { return Reply::ListOf(list.AllItems(), VXGiftItem::Read); }

VXGiftRequest VXGiftRequest::ReadMessage(const Json& told, VXGiftRequestDirection dir)
{
    const Json& from = ::Reply::Need(told, "from");
    // The id is called "req_id" in a notification, "request_id" in the reply to Create() and "id"
    // in the list that ListGiftRequests() reads.
    VXGiftRequest request{.request_id = ::Reply::Need(told, "req_id").Text(),
                          .sender = VXUser::Make(from["mode"].Text(), from["id"].Text()),
                          .expiry_timestamp = told["expiry_time"]["timestamp"].Int64(),
                          .dir = dir,
                          .items = ReadItems(told["extra"])};
    request.sender->update_attribs(from);
    // A reply to a request gets -1 in place of whatever time the message contained, so code that
    // compares expiry times must treat -1 separately.
    if (dir == VXGiftRequestDirection::GIFT_REPLY) request.expiry_timestamp = -1;
    return request;
}

void VXGiftRequest::Create(const std::shared_ptr<VXUser>& sender, VXGiftRequestTarget from,
                           const std::vector<OrderedMap<std::string, std::string>>& specific_users, const Items& items,
                           int64_t expiry, const ReplyTag& tag)
{
    Request request(Gifts::request, sender->Path(), tag);
    request.Add("expiry", expiry);
    if (!items.empty()) request.Add("items", Dictionaries(items));
    request.Add("request_from", Text::ToLower(EnumText(from)));
    // Certain users can be named only among friends or all users. For FACTION, CLAN and TEAM,
    // specific_users is ignored without an error.
    const bool canName = from == VXGiftRequestTarget::FRIENDS || from == VXGiftRequestTarget::USERS;
    if (canName && !specific_users.empty()) request.Add("users", ToJson(specific_users));
    request.Execute([sender, items](const Json& reply) {
        VXGiftRequest made{.request_id = ::Reply::Need(reply, "request_id").Text(), .sender = sender};
        const Json& told = reply["request"];
        // A reply without "request" yields just the id and the sender: the expiry stays 0 and the
        // items stay empty.
        if (!told.IsNull()) {
            made.expiry_timestamp = told["expiry_time"]["timestamp"].Int64();
            // If the server doesn't repeat the items, those that were asked for stand in for them.
            made.items = told["extra"].IsNull() ? items : ReadItems(told["extra"]);
        }
        return std::tuple(std::move(made), reply["extra_info"]);
    });
}

bool VXGiftRequest::Reply(const VXUser& respondent, const Items& sent, bool accept, const ReplyTag& tag) const
{
    if (request_id.empty()) return false;
    Request request(Gifts::reply, respondent.Path(), tag);
    request.Add("request_id", request_id).Add("resp", accept ? "accept" : "deny");
    if (!sent.empty()) request.Add("items", Dictionaries(sent));
    // Copies the whole request, because this object may be gone by the time the reply comes.
    request.Execute([answered = *this, accept, sent](const Json& reply) {
        return std::tuple(answered, accept, sent, reply["extra_info"]);
    });
    return true;
}

void VXUser::ListGiftRequests(int start, int limit, SortOrder ordering, const ReplyTag& tag)
{
    Request(Gifts::list, Path(), tag)
        .Add("start", start)
        .Add("limit", limit)
        .Add("sort", ordering == SortOrder::SORT_DESC ? "desc" : "asc")
        .Execute([](const Json& reply) {
            return Reply::ListOf(Reply::NeedList(reply, "requests"), [](const Json& one) {
                // dir isn't set, so all requests in this list count as GIFT_REQUEST.
                VXGiftRequest request{.request_id = Reply::Need(one, "id").Text(), .sender = VXUser::Make()};
                request.sender->update_attribs(Json::Members{{"attribs", Reply::Need(one, "user")}});
                request.expiry_timestamp = one["expiry_time"]["timestamp"].Int64();
                request.items = ReadItems(one["extra"]);
                return request;
            });
        });
}

void VXUser::SendGifts(const std::vector<VXGiftItem>& items, const Users& users, const ReplyTag& tag)
{
    Request(Gifts::send, Path(), tag)
        .Add("items", Dictionaries(items))
        .Add("to", PathsOf(users))
        .Execute([user = shared_from_this()](const Json& reply) {
            Json sent = Json::List();
            // Renames the server's fields for the receiver of the result: "id" becomes "txn_id"
            // and "extra" becomes "item".
            for (const Json& gift : Reply::NeedList(reply, "gifts"))
                sent.Add(
                    Json::Members{{"txn_id", gift["id"]}, {"item", gift["extra"]}, {"receiver", gift["receiver"]}});
            return std::tuple(user, std::move(sent), reply["extra_info"]);
        });
}
