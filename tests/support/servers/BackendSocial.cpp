// The social network beside the game's servers: a desktop signs in there through its browser, which brings the answer
// back to the game in exchange for a code that nobody else can use.
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "support/servers/BackendServer.h"

#include <algorithm>

static std::string InPage(std::string text)
{
    const std::pair<const char*, const char*> marks[] = {
        {"&", "&amp;"}, {"<", "&lt;"}, {">", "&gt;"}, {"\"", "&quot;"}};
    for (const auto& [mark, written] : marks) text = Text::Replace(text, mark, written);
    return text;
}

/// Asks who somebody is, and comes back with all that was asked.
static StandInReply SignInPage(const std::vector<std::pair<std::string, std::string>>& fields)
{
    std::string page = "<!DOCTYPE html><meta charset=utf-8><title>Sign in</title><form><h1>Who are you?</h1>";
    for (const auto& [name, value] : fields)
        page += "<input type=hidden name=\"" + InPage(name) + "\" value=\"" + InPage(value) + "\">";
    page += "<input name=login autofocus required> <button>Sign in</button></form>";
    return {.body = page, .headers = {{"Content-Type", "text/html; charset=utf-8"}}};
}

/// The same account for the same name, however it is written.
static Json AccountOf(const std::string& name)
{
    std::string id;
    for (const char byte : Digest::Sha256(Text::ToLower(name)).substr(0, 5))
        id += Text::Format("{0:D3}", static_cast<int>(static_cast<unsigned char>(byte)));
    const std::vector<std::string> names = Text::SplitWithoutEmpty(name, " ");
    const std::string first = names.empty() ? "" : names.front(), last = names.size() > 1 ? names.back() : "";
    Json account = Json::Members{{"id", id}, {"name", name}, {"first_name", first}, {"last_name", last}};
    account.Set("email", Text::ToLower(Text::Replace(name, " ", ".")) + "@people.example");
    account.Set("picture", Json::Members{{"data", Json::Members{{"url", ""}}}});
    return account;
}

void BackendServer::ServeSocialNetwork()
{
    // Whoever the network knows as the account's owner may use it on this device, too.
    AboutPlayer("POST social/graph/*/*/token", [this](Call& call) {
        const auto found = m_tokens.find(call["token"]);
        if (found == m_tokens.end() || AccountOf(found->second)["id"] != call.player["attribs"]["fbid"])
            return Refuse(-10003, "E_INVALID_TOKEN", "The social network doesn't know that token.");
        Trust(call.player, call.device);
        Keep(call.player);
        return Json::Object();
    });
    On("GET /social/authorize", [this](const StandInRequest& request) {
        const Call call{request.Fields()};
        const std::string& back = call["redirect_uri"];
        const bool isSound = back.starts_with("http://127.0.0.1:") && call["code_challenge_method"] == "S256" &&
                             call["response_type"] == "code";
        if (!isSound) return StandInReply{.status = 400, .body = "That is no way to sign in."};
        if (call["login"].empty()) return SignInPage(call.fields);
        const std::string code = NewId();
        std::lock_guard guard(m_lock);
        m_signIns[code] = {back, call["client_id"], call["code_challenge"], call["login"]};
        return StandInReply::Redirect(back + "?code=" + code + "&state=" + Encoding::ToUrl(call["state"]));
    });
    On("POST /social/token", [this](const StandInRequest& request) {
        const Call call{request.Fields()};
        std::lock_guard guard(m_lock);
        const auto found = m_signIns.find(call["code"]);
        const SignIn signIn = found == m_signIns.end() ? SignIn() : found->second;
        m_signIns.erase(call["code"]); // whoever tries it, it is good for once
        const bool isTheirs = !signIn.login.empty() && signIn.redirect == call["redirect_uri"] &&
                              signIn.client == call["client_id"] &&
                              signIn.challenge == Encoding::ToUrlBase64(Digest::Sha256(call["code_verifier"]));
        if (!isTheirs) return StandInReply{.status = 400, .body = R"({"error":"invalid_grant"})"};
        const std::string token = NewId();
        m_tokens[token] = signIn.login;
        return StandInReply::Json(Reply({{"access_token", token}, {"expires_in", 60 * 86400}}).Write());
    });
    On("GET /social/me", [this](const StandInRequest& request) {
        const std::string who = request.headers.Get("Authorization");
        std::lock_guard guard(m_lock);
        const auto found = m_tokens.find(who.starts_with("Bearer ") ? who.substr(7) : "");
        if (found == m_tokens.end()) return StandInReply{.status = 401, .body = R"({"error":"invalid_token"})"};
        return StandInReply::Json(AccountOf(found->second).Write());
    });
}
