// A simple social network beside the game's servers. Desktop games sign in through the browser, which returns with a
// code that only the game can exchange for a token.
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"

#include <re2/re2.h>

namespace Servers {

static HttpReply SignInPage(const std::string& problem = {})
{
    const std::string page = "<!DOCTYPE html><meta charset=utf-8><title>Sign in</title><form method=post>"
                             "<h1>Who are you?</h1><p>" +
                             problem +
                             "<p>Choose a name and a password. Use the same ones on your other devices."
                             "<p><input name=login placeholder=Name autofocus required>"
                             " <input name=password type=password placeholder=Password required>"
                             " <button>Sign in</button></form>";
    return {.body = page, .headers = {{"Content-Type", "text/html; charset=utf-8"}}};
}

/// Returns the account for a name; upper and lower case are equal, and so are names with more spaces than needed.
static Json AccountOf(const std::string& typed)
{
    const std::vector<std::string> names = Text::SplitWithoutEmpty(typed, " ");
    const std::string name = Text::Join(names, " ");
    std::string id;
    for (const char byte : Digest::Sha256(Text::ToLower(name)).substr(0, 5))
        id += Text::Format("{0:D3}", static_cast<int>(static_cast<unsigned char>(byte)));
    const std::string first = names.empty() ? "" : names.front(), last = names.size() > 1 ? names.back() : "";
    Json account = Json::Members{{"id", id}, {"name", name}, {"first_name", first}, {"last_name", last}};
    account.Set("email", Text::ToLower(Text::Replace(name, " ", ".")) + "@people.example");
    account.Set("picture", Json::Members{{"data", Json::Members{{"url", ""}}}});
    return account;
}

/// Returns the account that has this token; null if none has it.
static const Json* AccountWith(Documents& documents, const std::string& token)
{
    const Json* found = documents.Find("token", Hidden(token));
    return found && (*found)["expires"].Int64() > Now() ? &(*found)["account"] : nullptr;
}

/// Whether it is the account's password. The first one that is used for an account becomes its password.
static bool IsPassword(Documents& documents, const std::string& account, const std::string& password)
{
    const auto hash = [&](const std::string& salt) { return Encoding::ToHex(Digest::OfPassword(password, salt)); };
    if (const Json* known = documents.Find("password", account))
        return (*known)["hash"].Text() == hash((*known)["salt"].Text());
    const std::string salt = NewId();
    documents.Make("password", account) = Json::Members{{"salt", salt}, {"hash", hash(salt)}};
    return true;
}

static HttpReply Authorize(Call& call)
{
    const std::string& back = call["redirect_uri"];
    static const RE2 onThisMachine("http://127\\.0\\.0\\.1:[0-9]+(/[A-Za-z0-9/_.-]*)?");
    const bool isSound = RE2::FullMatch(back, onThisMachine) && call["code_challenge_method"] == "S256" &&
                         call["response_type"] == "code";
    if (!isSound) return {.status = 400, .body = "That is no way to sign in."};
    const std::string name = Text::Trim(call["login"]), &password = call["password"];
    if (call.request.method != "POST" || name.empty() || password.empty()) return SignInPage();
    constexpr int64_t waits = 600;
    if (Text::Length(name) > Limits::name) return SignInPage("That name is too long.");
    if (!IsPassword(call.documents, AccountOf(name)["id"].Text(), password))
        return SignInPage("This name has another password. If it isn't yours, choose another name.");
    const std::string code = NewId();
    DropOver(call.documents, "sign-in");
    Json& signIn = call.documents.Make("sign-in", Hidden(code));
    signIn.Set("expires", Now() + waits);
    signIn.Set("login", name);
    for (const char* field : {"redirect_uri", "client_id", "code_challenge"}) signIn.Set(field, call[field]);
    return HttpReply::Redirect(back + "?code=" + code + "&state=" + Encoding::ToUrl(call["state"]));
}

static HttpReply GiveToken(Call& call)
{
    constexpr int64_t lasts = 60 * 86400;
    const Json* found = call.documents.Find("sign-in", Hidden(call["code"]));
    const Json signIn = found ? *found : Json();
    call.documents.Remove("sign-in", Hidden(call["code"])); // a code works only once, even if the attempt fails
    const bool isTheirs =
        signIn["expires"].Int64() > Now() && signIn["redirect_uri"].Text() == call["redirect_uri"] &&
        signIn["client_id"].Text() == call["client_id"] &&
        signIn["code_challenge"].Text() == Encoding::ToUrlBase64(Digest::Sha256(call["code_verifier"]));
    if (!isTheirs) return {.status = 400, .body = R"({"error":"invalid_grant"})"};
    const std::string token = NewId();
    DropOver(call.documents, "token");
    call.documents.Make("token", Hidden(token)) =
        Json::Members{{"account", AccountOf(signIn["login"].Text())}, {"expires", Now() + lasts}};
    return HttpReply::Json(Reply({{"access_token", token}, {"expires_in", lasts}}).Write());
}

void ServeSocialNetwork(Operations& on)
{
    // After this request, the owner of a network's account can for an hour link it to a player on this device. If the
    // account is linked to a player already, the device may use that player.
    on.For("POST social/graph/*/*/token", Who::IsChecked, [](Call& call) {
        constexpr int64_t lasts = 3600;
        const Json* account = AccountWith(call.documents, call["token"]);
        const std::string& id = call.parts[1];
        if (!account || (*account)["id"].Text() != id || call.device.empty())
            return Refuse(-10003, "E_INVALID_TOKEN", "The social network doesn't know that token.");
        DropOver(call.documents, "proof");
        call.documents.Make("proof", call.device) =
            Json::Members{{"fbid", id}, {"FB_ID", id}, {"email", (*account)["email"]}, {"expires", Now() + lasts}};
        // looks for several players, since more than one may have signed out of the account
        for (const char* attribute : {"fbid", "former_fbid"}) {
            const std::vector<std::string> players = call.documents.IdsWhere("player", {{attribute, "=", id}}, 20);
            for (const std::string& player : players)
                Players::Trust(*call.documents.Change("player", player), call.device);
            if (!players.empty()) break;
        }
        return Json::Object();
    });
    on.On("GET /social/authorize", Authorize);
    on.On("POST /social/authorize", Who::IsChecked, Authorize);
    on.On("POST /social/token", Who::IsChecked, GiveToken);
    on.On("GET /social/me", [](Call& call) {
        const std::string who = call.request.headers.Get("Authorization");
        const Json* account = AccountWith(call.documents, who.starts_with("Bearer ") ? who.substr(7) : "");
        if (!account) return HttpReply{.status = 401, .body = R"({"error":"invalid_token"})"};
        return HttpReply::Json(account->Write());
    });
}

}
