// What games report of their players, with their consent, and what may be offered to newcomers.
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/reports/LogFiles.h"

#include <algorithm>
#include <mutex>
#include <set>

namespace Servers {

namespace {

/// Notes an event, and returns false if it was known: games send events again if they got no answer. The ids come from
/// games and may have any length.
bool Note(const std::string& id)
{
    constexpr size_t most = 100'000;
    static std::mutex lock;
    static std::set<std::string> known;
    std::lock_guard guard(lock);
    if (known.size() >= most) known.clear();
    return known.insert(Digest::Sha1(id)).second;
}

/// Returns the names of the players on the device, for the log: "Ann/Ben" if there are two. In each name, "-" takes the
/// place of spaces and "/", so that no name looks like two, or like another player's user name, which has no "-".
std::string NamesFor(Documents& documents, const std::string& device)
{
    std::vector<std::string> names;
    for (const Json* player : Players::On(documents, device))
        names.push_back(LogFiles::Written(Players::NameForOperator(*player)));
    return Text::Join(names, "/");
}

/// Passes on each event with its device and the players there. Either all events are accepted, or none.
HttpReply Take(const Call& call, const ReportListener& hears)
{
    constexpr int deepest = 10, mostValues = 100'000;
    const Json logs = call.Parsed("__logs__");
    const Result<Json> data = Json::Parse(logs[0]["qva"].Text(), {.depth = deepest, .values = mostValues});
    if (!data || !data->IsObject()) return {.status = 400, .body = "no batch of events"};
    const std::string name = NamesFor(call.documents, (*data)["DeviceID"].Text());
    size_t count = 0;
    for (const Json& session : (*data)["Sessions"].AllItems()) count += session["Events"].Count();
    if (count > Limits::reports) return {.status = 413, .body = "too many events at once"};
    const double size = static_cast<double>(count) * (static_cast<double>(name.size()) + Limits::reportLine);
    if (!call.mayLeave(size + static_cast<double>(call.request.body.size()))) return {.isRefused = true};
    for (const Json& session : (*data)["Sessions"].AllItems())
        for (Json event : session["Events"].AllItems()) {
            // ends the request if it takes too long; when the game repeats it, events that were passed on already are
            // skipped
            call.documents.CheckWork();
            if (!Note(event["EventID"].Text())) continue;
            event.Set("DeviceID", (*data)["DeviceID"]);
            event.Set("Player", name);
            hears(event);
        }
    return HttpReply::Json(R"({"status":"ok"})");
}

/// Estimates how likely a player is to buy a pack, from their activity in the first half hour.
double ScoreOf(const Call& player)
{
    const double busy = player.Amount("match_wins") / 20.0 + player.Amount("loot_distinct_types") / 10.0 +
                        player.Amount("vpay_count") / 100.0;
    return std::min(busy / 3.0, 1.0);
}

HttpReply Score(const Call& call)
{
    constexpr double top1 = 0.8, top5 = 0.5, top10 = 0.3;
    if (call["device_id"].empty())
        return {.status = 422, .body = R"({"success":false,"error":{"code":"VALIDATION_ERROR"}})"};
    const double score = ScoreOf(call);
    const char* bucket = score >= top1    ? "top_1pct"
                         : score >= top5  ? "top_5pct"
                         : score >= top10 ? "top_10pct"
                                          : "rest";
    const Json offer =
        Json::Members{{"offer", score >= top1 ? "starter_999" : "starter_499"}, {"price_usd", 0.0}, {"policy", "gold"}};
    const Json data =
        Json::Members{{"device_id", call["device_id"]},
                      {"score", score},
                      {"bucket", bucket},
                      {"starter_offer", offer},
                      {"model_version", "1"},
                      {"thresholds_used", Json::Members{{"top_1pct", top1}, {"top_5pct", top5}, {"top_10pct", top10}}},
                      {"scored_at", TimeText()}};
    return HttpReply::Json(Json(Json::Members{{"success", true}, {"data", data}}).Write());
}

}

void ServeReports(Operations& on, bool wantsAny, const ReportListener& hears)
{
    on.On(
        {"POST /analytics/config", Line("gameId"), Line("gameVersion"), Line("eventFilterVersion")}, [wantsAny](Call&) {
            return HttpReply::Json(Json(Json::Members{{"status", "ok"}, {"enabled", wantsAny ? "yes" : "no"}}).Write());
        });
    // whether anybody uses the events; if not, they are confirmed and dropped, so that games don't repeat them
    const bool areHeard = wantsAny && hears;
    const Field logs = List("__logs__", 1, {Lines("qva", Limits::usualBody)});
    on.On({"POST /analytics/events", Line("__topic__"), Line("__source__"), logs}, [areHeard, hears](Call& call) {
        return areHeard ? Take(call, hears) : HttpReply::Json(R"({"status":"ok"})");
    });
    std::vector<Field> busy;
    for (const char* number : {"loot_distinct_types", "sess_duration_total", "match_avg_fight_time", "match_wins",
                               "install_hour", "vpay_count"})
        busy.push_back(Amount(number, -Call::mostNumber, Call::mostNumber));
    for (const char* window : {"30m", "12h"})
        on.On({std::string("POST /api/v1/scoring/first-user-conversion/") + window, Line("device_id"), busy},
              [](Call& call) { return Score(call); });
}

}
