/*
 * Turns the backend's JSON about friends and friend requests into VXFriend and VXFriendRequest,
 * and sends a user's requests about them. Each request goes out under the user's own Path(), and
 * the functions given to Execute() read the reply later. Where such a function needs the user, it
 * holds it through shared_from_this(), so the user must be owned by a shared_ptr.
 */
#include "backend/client/VXFriend.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

#include <algorithm>

using Vantorix::Events::Social;

VXFriend VXFriend::Read(const Json& entry, const VXUser& of)
{
    // The mode of the user whose friends these are is the default for entries that name none.
    VXFriend read{.mode = entry["mode"].Text(of.mode), .id = Reply::Text(entry["id"])};
    // Only these six spellings in "src" override the mode: "google" replaces a mode of "fb", while
    // "email" would leave it as it is. Either way "src" also lands in attrs below.
    for (const char* service : {"fb", "facebook", "google", "g+", "tw", "twitter"})
        if (entry["src"].Text() == service) read.mode = service;
    const bool isRegistered = !Text::EqualsIgnoringCase(Reply::Need(entry, "status").Text(), "unregistered");
    read.status = isRegistered ? VXFriendStatus::REGISTERED : VXFriendStatus::UNREGISTERED;
    // Nested objects are left out, as are the three members that have fields of their own.
    for (const auto& [name, value] : entry.AllMembers())
        if (!value.IsObject() && name != "id" && name != "mode" && name != "status")
            read.attrs[name] = Reply::Text(value);
    // Set after the loop, so that it replaces a plain "picture_url" which the loop may have
    // copied.
    read.attrs["picture_url"] = entry["picture"]["data"]["url"].Text();
    // Without an object in "attribs", user stays null and any scores in the entry are ignored.
    if (!entry["attribs"].IsObject()) return read;
    read.user = VXUser::Make(read.mode, read.id);
    read.user->update_attribs(entry);
    if (entry["profile_scores"].IsObject()) read.user->update_scores(entry);
    return read;
}

std::vector<VXFriend> VXFriend::ReadList(const Json::Items& entries, const VXUser& of)
{
    return Reply::ListOf(entries, [&](const Json& entry) { return Read(entry, of); });
}

VXFriendRequest VXFriendRequest::Read(const Json& id, const Json& attributes, const Json& expiry)
{
    VXFriendRequest read{.req_id = Reply::Text(id), .sender = VXUser::Make(), .expiry = Reply::Date(expiry)};
    VXUser& sender = *read.sender;
    // update_attribs() expects the attributes under "attribs", as in a friend's entry, hence the
    // wrapping object.
    sender.update_attribs(Json::Members{{"attribs", attributes}});
    const std::vector<std::string>& names = VXUser::ID_ATTRS();
    // The order of ID_ATTRS() decides: the first attribute that isn't empty supplies both mode and
    // id, so the two always match.
    const auto known = std::ranges::find_if(names, [&](const auto& name) { return !sender.Attribute(name).empty(); });
    if (known == names.end()) throw Reply::Unreadable("nobody has sent it");
    sender.mode = VXUser::getServiceForMode(*known);
    sender.id = sender.Attribute(*known);
    return read;
}

void VXUser::FetchFriends(SocialFilterMode filter, int start, int count, const ReplyTag& tag)
{
    Request(Social::listFriends, Path(), tag)
        .Add("show", Text::ToLower(EnumText(filter)))
        .Add("start", start)
        .Add("limit", count)
        .Execute([user = shared_from_this()](const Json& reply) {
            return VXFriend::ReadList(Reply::NeedList(reply, "friends"), *user);
        });
}

void VXUser::SendFriendRequests(const Users& friends, const ReplyTag& tag)
{
    Request(Social::requestFriends, Path(), tag).Add("friends", PathsOf(friends)).Once().Execute([](const Json& reply) {
        return Reply::Need(reply, "found").Int64();
    });
}

void VXUser::ListFriendRequests(const ReplyTag& tag)
{
    Request(Social::listFriendRequests, Path(), tag).Execute([](const Json& reply) {
        // With a count below 1 the list isn't looked for, so such a reply may lack "requests".
        if (Reply::Need(reply, "count").Int() < 1) return std::vector<VXFriendRequest>();
        return Reply::ListOf(Reply::NeedList(reply, "requests"), [](const Json& one) {
            return VXFriendRequest::Read(one["id"], one["sender"]["attribs"], one["expiry"]);
        });
    });
}

void VXUser::FriendRequestReply(const VXFriendRequest& request, bool accept, const ReplyTag& tag)
{
    // The sender is dereferenced here, so a request that is to be answered must have one.
    Request(Social::replyToFriend, Path(), tag)
        .Add("req_id", request.req_id)
        .Add(*request.sender, "friend:")
        .Add("reply", accept ? "accept" : "deny")
        .Once()
        .Execute();
}

void VXUser::Unfriend(const std::shared_ptr<VXUser>& other, bool confirm, const ReplyTag& tag)
{
    Request(Social::unfriend, Path(), tag)
        .Add("confirm", confirm)
        .Add(*other, "friend:")
        .Execute([user = shared_from_this(), other](const Json&) { return std::tuple(user, other); });
}
