/*
 * Posts a player's contact details or score for a league to the games server as JSON. Both public
 * functions begin with the fields from About, add their own and pass the result to Send. Send
 * checks the address before anything leaves the device and reduces the reply to a yes or no.
 */
#include "online/LeaguePromo.h"

#include "backend/QV_League.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebAddress.h"
#include "engine/net/WebRequest.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/ServerKeys.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/ServiceSettings.h"

static Json About(const QV_League& league)
{
    return Json::Members{{"gameId", ProjectManager::GetInstance().GameId()},
                         {"vxLeagueId", league.id},
                         {"vxUserName", QV_AsyncMultiplayer::userName}};
}

/// Returns the address to which details of the player may be sent; empty if the connection wouldn't be encrypted, or if
/// there is no server.
static std::string SafeAddress(const std::string& path)
{
    const std::string address = ServiceSettings::Get().gamesApiUrl + path;
    return WebAddress::KeepsSecrets(address) ? address : "";
}

/// Sends personal details. Bypasses the usual requests, since those are logged.
static void Send(const std::string& path, const Json& told, float seconds, std::function<void(bool)> answer)
{
    const std::string address = SafeAddress(path);
    // Posted instead of called directly, so that the caller doesn't get its answer while it is
    // still inside this call.
    if (address.empty()) return MainThread::Post([answer = std::move(answer)] { answer(false); });
    WebRequest request = WebRequest::Post(address, told.Write(), "application/json");
    ServerKeys::AddTo(request.headers);
    request.timeoutSeconds = seconds;
    // A redirect could carry the details on to an address that SafeAddress hasn't checked.
    request.followsRedirects = false;
    request.Send({}, [answer = std::move(answer)](const WebResponse& response) {
        // A successful HTTP status isn't enough: the body must also have "ok" as its "status". A
        // body that can't be parsed counts as a failure.
        answer(response.IsSuccess() && Json::Parse(response.body).ValueOr(Json())["status"].Text() == "ok");
    });
}

void LeaguePromo::SendContactDetails(const QV_League& league, const Details& details,
                                     std::function<void(bool isTaken)> answer)
{
    constexpr float longest = 20.0f;
    const std::string device = DeviceInfoManager::GetDeviceUniqueIdentifier();
    Json told = About(league);
    told.Set("email", details.email);
    told.Set("mob", details.phone);
    told.Set("name", details.name);
    // The field is sent even if the device has no identifier, with "NA" in its place.
    told.Set("deviceId", device.empty() ? "NA" : device);
    Send("leaguePromo", told, longest, std::move(answer));
}

// Sends the numbers as texts, with the fight time to two decimals: 92.5 seconds become "92.50".
// Only the league's first leaderboard is named, or "NA" if it has none.
void LeaguePromo::SendScore(const QV_League& league, const Result& result)
{
    constexpr float longest = 25.0f;
    Json told = About(league);
    told.Set("score", Text::Format("{0}", result.score));
    told.Set("fightWinCount", std::to_string(result.wins));
    told.Set("lbId", league.leaderboardConfigs.empty() ? "NA" : league.leaderboardConfigs.front().id);
    told.Set("totalFightTime", Text::Format("{0:0.00}", result.fightSeconds));
    Send("setLeaguePromoScore", told, longest, [](bool) {});
}
