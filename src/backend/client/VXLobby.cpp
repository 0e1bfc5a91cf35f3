#include "backend/client/VXLobby.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXFriend.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

using Vantorix::Events::Lobby;

std::shared_ptr<VXUser> VXUser::ReadFlat(const Json& entry)
{
    std::shared_ptr<VXUser> user = Make(entry["mode"].Text(), entry["id"].Text());
    user->update_flags(entry);
    if (entry["profile_scores"].IsObject()) user->update_scores(entry);
    Json attributes = Json::Object();
    for (const auto& [name, value] : entry.AllMembers())
        if (name != "mode" && name != "id" && name != "profile_scores") attributes.Set(name, value);
    user->update_attribs(Json::Members{{"attribs", std::move(attributes)}});
    return user;
}

static VXUser::Users ReadOpponents(const Json& list)
{
    return Reply::ListOf(Reply::NeedList(list, "data"), VXUser::ReadFlat);
}

void VXUser::FindOpponents(LobbyFilter filter, float delta, int start, int limit, const ReplyTag& tag)
{
    Request(Lobby::search, Path(), tag)
        .Add("compare", Text::ToLower(EnumText(filter)))
        .Add("delta", delta)
        .Add("start", start)
        .Add("limit", limit)
        .Execute([user = shared_from_this()](const Json& reply) {
            return std::tuple(ReadOpponents(Reply::Need(reply, "all")),
                              VXFriend::ReadList(Reply::NeedList(Reply::Need(reply, "friends"), "data"), *user));
        });
}

void VXUser::FindRandomOpponents(LobbyFilter filter, float delta, float epsilon, int limit, bool exclude_friends,
                                 bool online_only, const Attributes& custom_queries, const ReplyTag& tag)
{
    Request request(Lobby::searchRandom, Path(), tag);
    request.retry_count = 1;
    request.connect_timeout = 60; // more seconds than usual, since the server takes long to compare many users
    request.Add("compare", Text::ToLower(EnumText(filter))).Add("delta", delta).Add("epsilon", epsilon);
    request.Add("limit", limit).Add("exclude_friends", exclude_friends).AddIfSet("online_only", online_only);
    request.Add(custom_queries);
    request.Execute([](const Json& reply) { return ReadOpponents(Reply::Need(reply, "random")); });
}
