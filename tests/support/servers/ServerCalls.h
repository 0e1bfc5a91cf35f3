// Asks the game's server as a device would, without the game's client.
//
//     Tell(server, "profile/username/Kim/new", {}, "Kim's phone");
#pragma once

#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/WebRequest.h"
#include "support/servers/BackendServer.h"

using Form = std::vector<WebField>;

/// The form in which a request sends texts to be saved.
inline Form SaveOf(const std::string& states)
{
    return {{"version", "latest"}, {"states", states}, {"checksum", Encoding::ToHex(Digest::Sha1(states))}};
}

inline Json Answer(WebRequest request, const std::string& device = {})
{
    if (!device.empty()) request.headers.Add("Device-Key", device);
    return Json::Parse(request.SendAndWait().body).ValueOr(Json());
}

/// The device key of the last request that had one, among those whose path contains `path`.
inline std::string LastDeviceAt(const BackendServer& server, const std::string& path = {})
{
    std::string device;
    for (const StandInRequest& request : server.Requests())
        if (const std::string key = request.headers.Get("Device-Key");
            !key.empty() && Text::Contains(request.path, path))
            device = key;
    return device;
}

/// The code for which a request was refused; empty if it succeeded.
inline std::string ErrorOf(const Json& reply)
{
    return reply.Has("status") ? reply["error"]["code_str"].Text() : "no answer";
}

/// The key of the device that asks if a test doesn't name one. Without a key, nobody can found an account.
inline constexpr const char* someDevice = "some device";

inline Json Ask(const BackendServer& server, const std::string& path, const std::string& device = someDevice)
{
    return Answer(WebRequest::Get(server.Url("/v1/app/kravix/" + path)), device);
}

inline Json Tell(const BackendServer& server, const std::string& path, const Form& fields = {},
                 const std::string& device = someDevice);

/// Signs in through the social network on that device, which may use the account's name from then on. Returns the
/// account's id.
inline std::string SignInAs(BackendServer& server, const std::string& name, const std::string& device)
{
    server.On("/back", StandInReply{});
    const std::string verifier = "what only this device knows", back = server.Url("/back");
    const std::string challenge = Encoding::ToUrlBase64(Digest::Sha256(verifier));
    (void)WebRequest::PostForm(
        server.Url("/social/authorize?response_type=code&client_id=kravix&state=a&code_challenge_method=S256&"
                   "code_challenge=" +
                   challenge + "&redirect_uri=" + Encoding::ToUrl(back)),
        {{"login", name}, {"password", "a long secret"}})
        .SendAndWait();
    const std::string answer = server.Requests("/back").back().query;
    const size_t begin = answer.find("code=") + 5;
    const Json token = Answer(WebRequest::PostForm(server.Url("/social/token"),
                                                   {{"code", answer.substr(begin, answer.find('&', begin) - begin)},
                                                    {"code_verifier", verifier},
                                                    {"redirect_uri", back},
                                                    {"client_id", "kravix"}}));
    WebRequest who = WebRequest::Get(server.Url("/social/me"));
    who.headers.Add("Authorization", "Bearer " + token["access_token"].Text());
    const std::string id = Answer(std::move(who))["id"].Text();
    Tell(server, "social/graph/fb/" + id + "/token", {{"token", token["access_token"].Text()}}, device);
    return id;
}

inline Json Tell(const BackendServer& server, const std::string& path, const Form& fields, const std::string& device)
{
    return Answer(WebRequest::PostForm(server.Url("/v1/app/kravix/" + path), fields), device);
}
