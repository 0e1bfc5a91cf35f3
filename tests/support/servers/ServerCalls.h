// Asks the game's server as a device would, without the game's client.
//
//     Tell(server, "profile/username/Kim/new", {}, "Kim's phone");
#pragma once

#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/WebRequest.h"
#include "support/servers/BackendServer.h"

using Form = std::vector<WebField>;

/// Saved texts, as they travel.
inline Form SaveOf(const std::string& states)
{
    return {{"version", "latest"}, {"states", states}, {"checksum", Encoding::ToHex(Digest::Sha1(states))}};
}

inline Json Answer(WebRequest request, const std::string& device = {})
{
    if (!device.empty()) request.headers.Add("Device-Key", device);
    return Json::Parse(request.SendAndWait().body).ValueOr(Json());
}

/// Why it was refused; empty where it was done.
inline std::string ErrorOf(const Json& reply)
{
    return reply.Has("status") ? reply["error"]["code_str"].Text() : "no answer";
}

inline Json Ask(const BackendServer& server, const std::string& path, const std::string& device = {})
{
    return Answer(WebRequest::Get(server.Url("/v1/app/kravix/" + path)), device);
}

inline Json Tell(const BackendServer& server, const std::string& path, const Form& fields = {},
                 const std::string& device = {})
{
    return Answer(WebRequest::PostForm(server.Url("/v1/app/kravix/" + path), fields), device);
}
