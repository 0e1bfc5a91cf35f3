#include "online/FacebookController.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/base/program/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/input/Browser.h"
#include "engine/input/Clipboard.h"
#include "engine/net/WebRequest.h"
#include "online/AsyncGameManager.h"
#include "services/utilities/ServiceSettings.h"

bool FacebookController::IsOffered() { return !ServiceSettings::Get().socialSignInUrl.empty(); }

void FacebookController::Describe(Fields& f)
{
    SKIPPED(f, FB_ID, m_FirstName, m_LastName, m_Email, m_ProfilePictureURL, m_AccessToken, m_AccessTokenExpiry);
    SKIPPED(f, m_listener, m_signIn);
}

static std::string NewSecret() { return Encoding::ToUrlBase64(Random::Secret(32)); }

void FacebookController::Login(Done callback)
{
    m_signIn.Stop();
    m_listener.Close();
    Logout();
    if (!IsOffered() || !m_listener.Open({"127.0.0.1", 0})) return callback(false);
    m_signIn = StartRoutine(SignIn(std::move(callback)));
}

void FacebookController::Logout()
{
    for (std::string* one : {&FB_ID, &m_FirstName, &m_LastName, &m_Email, &m_ProfilePictureURL, &m_AccessToken})
        one->clear();
}

std::optional<std::string> FacebookController::CodeOf(const std::string& request, const std::string& state)
{
    const size_t begin = request.find('?'), end = request.find(' ', begin);
    if (!request.starts_with("GET /?") || end == std::string::npos) return std::nullopt;
    std::string code;
    bool isOurs = false;
    for (const std::string& pair : Text::Split(request.substr(begin + 1, end - begin - 1), "&")) {
        if (pair.starts_with("code=")) code = Encoding::FromUrl(pair.substr(5));
        isOurs |= pair == "state=" + state;
    }
    return isOurs ? std::optional(code) : std::nullopt;
}

static void Tell(TcpConnection& browser, const std::string& text)
{
    const std::string page = "<!doctype html><meta charset=utf-8><title>Kravix</title><p>" + text + "</p>";
    (void)browser.Send(Text::Format("HTTP/1.1 200 OK\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: {0}"
                                    "\r\nConnection: close\r\n\r\n{1}",
                                    page.size(), page));
}

namespace {

struct Visit
{
    std::shared_ptr<TcpConnection> browser;
    std::string request;

    /// Returns whether the browser's request is complete, or longer than a real one could be.
    bool HasEnded()
    {
        constexpr size_t most = 1 << 16;
        const bool isClosed = browser->IsClosed();
        request += browser->Receive();
        return isClosed || Text::Contains(request, "\r\n\r\n") || request.size() > most;
    }
};

}

Routine FacebookController::SignIn(Done callback)
{
    const ServiceSettings& settings = ServiceSettings::Get();
    const std::string verifier = NewSecret(), state = NewSecret();
    const std::string here = Text::Format("http://127.0.0.1:{0}/", m_listener.Port());
    const std::string address =
        Text::Format("{0}?response_type=code&client_id={1}&redirect_uri={2}&state={3}&code_challenge={4}"
                     "&code_challenge_method=S256&scope=public_profile%20email",
                     settings.socialSignInUrl, Encoding::ToUrl(settings.socialClientId), Encoding::ToUrl(here), state,
                     Encoding::ToUrlBase64(Digest::Sha256(verifier)));
    if (!Browser::Open(address)) {
        Clipboard::SetText(address);
        AsyncGameManager::OnLoginMessage(Texts::Get("k_POP_LOGIN_NO_BROWSER"));
    }

    std::optional<std::string> code;
    // connections from the player's browser; there may be several, since it also connects ahead of time, and asks for a
    // picture of the page
    std::vector<Visit> visits;
    co_await Until([&] {
        while (auto browser = m_listener.Accept()) visits.push_back({std::move(browser), {}});
        std::erase_if(visits, [&](Visit& visit) {
            if (code || !visit.HasEnded()) return false;
            code = CodeOf(visit.request, state);
            if (code) Tell(*visit.browser, Texts::Get(code->empty() ? "k_POP_LOGIN_FB_F" : "k_SIGNED_IN_GO_BACK"));
            return true;
        });
        return code.has_value();
    });
    visits.clear();
    m_listener.Close();
    if (code->empty()) {
        callback(false);
        co_return;
    }

    WebRequest exchange = WebRequest::PostForm(settings.socialTokenUrl, {{"grant_type", "authorization_code"},
                                                                         {"code", *code},
                                                                         {"redirect_uri", here},
                                                                         {"client_id", settings.socialClientId},
                                                                         {"code_verifier", verifier}});
    exchange.followsRedirects = false;
    auto token = exchange.Send();
    co_await token->Finished();
    const Json granted = Json::Parse(token->Response().body).ValueOr({});
    WebRequest question =
        WebRequest::Get(settings.socialProfileUrl + "?fields=id,name,picture,email,first_name,last_name");
    question.headers.Add("Authorization", "Bearer " + granted["access_token"].Text());
    question.followsRedirects = false;
    auto answer = question.Send();
    co_await answer->Finished();
    const Json profile = Json::Parse(answer->Response().body).ValueOr({});
    FB_ID = profile["id"].Text();
    if (FB_ID.empty()) {
        Log::Warning("Signing in failed: " + answer->Response().message);
        callback(false);
        co_return;
    }
    m_AccessToken = granted["access_token"].Text();
    m_AccessTokenExpiry = DateTime::UtcNow() + TimeSpan::FromSeconds(granted["expires_in"].Double());
    m_FirstName = profile["first_name"].Text();
    m_LastName = profile["last_name"].Text();
    m_Email = profile["email"].Text();
    m_ProfilePictureURL = profile["picture"]["data"]["url"].Text();
    callback(true);
}
