#include "server/Operations.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/accounts/Players.h"
#include "server/clans/Groups.h"

#include <algorithm>

namespace Servers {

HttpReply Operations::Answer(const HttpRequest& request)
{
    auto page = m_pages.Find(request.method, request.path);
    if (!page) return {.status = 404, .body = "nothing here"};
    Call call{m_documents, request, request.Fields(), std::move(page->parts)};
    if (const std::string key = request.headers.Get("Device-Key"); !key.empty())
        call.device = Encoding::ToHex(Digest::Sha256(key));
    std::lock_guard guard(m_lock);
    HttpReply reply = page->handler(call);
    if (reply.isRefused) return m_documents.Forget(), reply;
    return m_documents.Keep() ? reply : HttpReply{.status = 500, .body = "nothing was kept"};
}

/// Where an answer was lost, the same question comes again, with the key in its field "once": it gets that answer, and
/// nothing is done twice. Another question with that key, whoever has guessed it, is another matter.
static Json DoOnce(Call& call, const Operations::Operation& operation)
{
    constexpr int64_t lasts = 90 * 86400;
    constexpr size_t longest = 100;
    if (call["once"].empty()) return operation(call);
    if (call["once"].size() > longest) return Refuse(-430, "E_KEY", "That is no key.");
    const std::string key = Hidden(call.request.path + " " + call["once"]);
    if (const Json* done = call.documents.Find("done", key)) return (*done)["answer"];
    for (const std::string& old : call.documents.IdsWhere("done", {{"time", "<", double(Now() - lasts)}}, 2))
        call.documents.Remove("done", old);
    std::erase_if(call.fields, [](const HttpRequest::Field& field) { return field.first == "once"; });
    Documents& documents = call.documents;
    Json answer = operation(call);
    documents.Make("done", key) = Json::Members{{"answer", answer}, {"time", Now()}};
    return answer;
}

void Operations::For(const std::string& route, Operation operation)
{
    constexpr size_t usual = 256 * 1024; // others may have to hear it; only saves are long
    const size_t path = route.find(' ') + 1, longest = route.starts_with("POST storage/") ? std::string::npos : usual;
    On(route.substr(0, path) + "/v1/app/*/" + route.substr(path), [=, operation = std::move(operation)](Call& call) {
        call.app = std::move(call.parts.front());
        call.parts.erase(call.parts.begin());
        Json answer = call.request.body.size() > longest ? Refuse(-431, "E_TOO_LONG", "That is too long.")
                                                         : DoOnce(call, operation);
        if (!answer.Has("status")) answer.Set("status", "ok");
        HttpReply reply = HttpReply::Json(answer.Write());
        reply.isRefused = IsRefused(answer);
        return reply;
    });
}

void Operations::ForDevelopers(const std::string& route, Operation operation)
{
    if (!m_isForDevelopment)
        operation = [](Call&) { return Refuse(-420, "E_NOT_ALLOWED", "Only a development server does that."); };
    For(route, std::move(operation));
}

void Operations::AboutPlayer(const std::string& route, Operation operation)
{
    For(route, [operation = std::move(operation)](Call& call) {
        Json* player = Players::Find(call.documents, call.parts[0], call.parts[1]);
        if (!player) return Refuse(-10001, "E_NO_PROFILE", "There is no such profile.");
        Call about = std::move(call).About(*player, call.group);
        return operation(about);
    });
}

void Operations::ForPlayer(const std::string& route, Operation operation)
{
    AboutPlayer(route, [operation = std::move(operation)](Call& call) {
        if (!Players::IsTheirs(call.player, call.device))
            return Refuse(-420, "E_ILLEGAL_LOGIN", "Sign in through the social network to play as him on this device.");
        return operation(call);
    });
}

static Json* WhoActs(const Call& call, const Json& group)
{
    if (call.parts.size() > 2) return Players::Find(call.documents, call.parts[1], call.parts[2]);
    for (const char* prefix : {"", "sender:"})
        if (!call[prefix + std::string("id")].empty()) return Players::Named(call, prefix);
    return Groups::MemberWith(call.documents, call.device, group);
}

void Operations::AboutGroup(const std::string& route, Operation operation)
{
    const bool isOver = route.ends_with("/leave") || route.ends_with("/*/delete"); // asked again, its answer being lost
    For(route, [=, operation = std::move(operation)](Call& call) {
        Json* group = Groups::Find(call.documents, call.parts[0]);
        if (!group && isOver) return Json::Object();
        if (!group) return Refuse(-150001, "E_GROUP_NOT_FOUND", "There is no such clan.");
        Json* player = WhoActs(call, *group);
        Call about = std::move(call).About(player ? *player : Call::nobody, *group);
        return operation(about);
    });
}

void Operations::ForActor(const std::string& route, Operation operation)
{
    AboutGroup(route, [operation = std::move(operation)](Call& call) {
        if (!Players::IsTheirs(call.player, call.device)) return Groups::Denied("That is somebody else.");
        return operation(call);
    });
}

void Operations::ForMember(const std::string& route, const char* right, Operation operation)
{
    ForActor(route, [=, operation = std::move(operation)](Call& call) {
        if (!Groups::IsIn(call.group, call.player) || (*right && !Groups::May(call.group, call.player, right)))
            return Groups::Denied("He has no right to that.");
        return operation(call);
    });
}

}
