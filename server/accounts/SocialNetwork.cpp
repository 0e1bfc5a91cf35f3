// A simple social network beside the game's servers. Desktop games sign in through the browser, which returns with a
// code that only the game can exchange for a token.
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Owners.h"
#include "server/accounts/Passwords.h"

#include <memory>
#include <re2/re2.h>

namespace Servers {

/// Returns a text as a page shows it.
static std::string InPage(std::string text)
{
    for (const auto& [sign, written] :
         {std::pair("&", "&amp;"), {"<", "&lt;"}, {">", "&gt;"}, {"\"", "&quot;"}, {"'", "&#39;"}})
        text = Text::Replace(text, sign, written);
    return text;
}

static std::string PasswordField(const char* name, const char* label)
{
    return Text::Format(" <input name={0} type=password placeholder='{1}' required>", name, label);
}

/// Returns the fields in which players choose a password for the name that they have typed. If it has one already, they
/// type that, too.
static std::string FieldsToChoose(bool hasPassword)
{
    return (hasPassword ? PasswordField("password", "Password until now") : "") + PasswordField("new", "New password") +
           PasswordField("again", "The same again") +
           " <button>Sign in</button><p>A new password needs at least 8 characters. " +
           (hasPassword ? "All your devices have to sign in with it again." : "Use it on your other devices, too.");
}

/// Returns the page where players sign in, or choose a new password if the verdict says so. `name`: what they have
/// typed.
static HttpReply SignInPage(const Passwords::Verdict& verdict = {}, const std::string& name = {},
                            bool hasPassword = false)
{
    constexpr int minute = 60;
    std::string problem = InPage(verdict.problem);
    if (verdict.wait > 0)
        problem += verdict.wait > minute
                       ? Text::Format(" Try again in {0} minutes.", (verdict.wait + minute - 1) / minute)
                       : Text::Format(" Try again in {0} s.", verdict.wait);
    const std::string nameField =
        "<p><input name=login placeholder=Name autofocus required value=\"" + InPage(name) + "\">";
    const std::string form = verdict.mustChoose
                                 ? nameField + FieldsToChoose(hasPassword)
                                 : "<p>Choose a name and a password. Use the same ones on your other devices." +
                                       nameField + PasswordField("password", "Password") +
                                       " <input name=new type=hidden> <button>Sign in</button>"
                                       "<p><button name=choose value=yes formnovalidate>Choose a new password</button>";
    // Empties the form when the player leaves the page, since browsers would show the password again to the next person
    // who goes back to it. A page that answers a form also forgets that form, which browsers would otherwise send
    // again.
    static constexpr const char* script = "<script>history.replaceState(null, '', location.href);"
                                          "addEventListener('pagehide', () => document.querySelectorAll('input')"
                                          ".forEach(each => each.value = ''))</script>";
    HttpReply reply{.body = "<!DOCTYPE html><meta charset=utf-8><title>Sign in</title><form method=post>"
                            "<h1>Who are you?</h1><p>" +
                            problem + form + "</form>" + script,
                    .headers = {{"Content-Type", "text/html; charset=utf-8"},
                                {"Cache-Control", "no-store"},
                                {"Content-Security-Policy", "frame-ancestors 'none'"},
                                {"Referrer-Policy", "same-origin"}}};
    if (verdict.wait > 0) {
        reply.status = 429;
        reply.headers.Add("Retry-After", std::to_string(verdict.wait));
    }
    return reply;
}

/// Returns the account that has this token; null if none has it.
static const Json* AccountWith(Documents& documents, const std::string& token)
{
    const Json* found = documents.Find("token", Hidden(token));
    if (!found || (*found)["expires"].Int64() <= Now()) return nullptr;
    const Json& account = (*found)["account"];
    return Passwords::IsClosed(documents, account["id"].Text()) ? nullptr : &account;
}

/// Whether a game has opened the page, to which the player returns afterwards.
static bool IsForGame(const Call& call)
{
    static const RE2 onThisMachine("http://127\\.0\\.0\\.1:[0-9]+(/[A-Za-z0-9/_.-]*)?");
    return RE2::FullMatch(call["redirect_uri"], onThisMachine) && call["code_challenge_method"] == "S256" &&
           call["response_type"] == "code";
}
static HttpReply NoWay() { return {.status = 400, .body = "That is no way to sign in."}; }

static HttpReply Authorize(Call& call, Passwords& passwords)
{
    if (!IsForGame(call)) return NoWay();
    const std::string& name = call["login"];
    const bool isEmpty = Text::Trim(name).empty() || (call["password"].empty() && call["new"].empty());
    if (isEmpty && !call.Has("choose")) return SignInPage();
    constexpr int64_t waits = 600;
    if (Text::Length(name) > Limits::name) return SignInPage({.problem = "That name is too long."});
    const Json account = Passwords::AccountNamed(call.documents, name);
    const std::string& id = account["id"].Text();
    const bool hasPassword = Passwords::IsSet(call.documents, id);
    if (call.Has("choose")) return SignInPage({.mustChoose = true}, name, hasPassword);
    const Passwords::Verdict verdict = passwords.Check(call, id, account["name"].Text());
    if (verdict.isPutOff) return {.isPutOff = true};
    if (!verdict.isRight) return SignInPage(verdict, name, hasPassword);
    const std::string code = NewId();
    DropOver(call.documents, "sign-in");
    Json& signIn = call.documents.Make("sign-in", Hidden(code));
    signIn.Set("expires", Now() + waits);
    signIn.Set("account", account);
    for (const char* field : {"redirect_uri", "client_id", "code_challenge"}) signIn.Set(field, call[field]);
    return HttpReply::Redirect(call["redirect_uri"] + "?code=" + code + "&state=" + Encoding::ToUrl(call["state"]));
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
        Json::Members{{"account", signIn["account"]}, {"expires", Now() + lasts}};
    return HttpReply::Json(Reply({{"access_token", token}, {"expires_in", lasts}}).Write());
}

void ServeSocialNetwork(Operations& on)
{
    // After this request, the owner of a network's account can for an hour link it to a player on this device. If the
    // account is linked to a player already, the device may use that player.
    on.For({"POST social/graph/*/*/token", Line("token"), Line("expires")}, Who::IsChecked, [](Call& call) {
        constexpr int64_t lasts = 3600;
        const Json* account = AccountWith(call.documents, call["token"]);
        const std::string& id = call.parts[1];
        if (!account || (*account)["id"].Text() != id || call.device.empty())
            return Refuse(-10003, "E_INVALID_TOKEN", "The social network doesn't know that token.");
        DropOver(call.documents, "proof");
        call.documents.Make("proof", call.device) =
            Json::Members{{"fbid", id}, {"FB_ID", id}, {"email", (*account)["email"]}, {"expires", Now() + lasts}};
        Owners::LetIn(call.documents, id, call.device);
        return Json::Object();
    });
    const auto authorize = [passwords = std::make_shared<Passwords>()](Call& call) {
        return Authorize(call, *passwords);
    };
    constexpr size_t typed = 1000; // bytes that people may type into a field of the page
    const std::vector<Field> game = {Line("client_id"), Line("redirect_uri")};
    const std::vector<Field> wish = {Line("response_type"), Line("code_challenge"), Line("code_challenge_method"),
                                     Line("state"), Line("scope")};
    const std::vector<Field> page = {Line("login", typed), Line("password", typed), Line("new", typed),
                                     Line("again", typed), Line("choose")};
    on.On({"GET /social/authorize", game, wish}, [](Call& call) { return IsForGame(call) ? SignInPage() : NoWay(); });
    on.On({"POST /social/authorize", game, wish, page}, Who::IsChecked, authorize);
    on.On({"POST /social/token", game, Line("grant_type"), Line("code"), Line("code_verifier")}, Who::IsChecked,
          GiveToken);
    on.On({"GET /social/me", Line("fields")}, [](Call& call) {
        const std::string who = call.request.headers.Get("Authorization");
        const Json* account = AccountWith(call.documents, who.starts_with("Bearer ") ? who.substr(7) : "");
        if (!account) return HttpReply{.status = 401, .body = R"({"error":"invalid_token"})"};
        return HttpReply::Json(account->Write());
    });
}

}
