// News of what players have won. Each game posts its own player's, and fetches those of others. Nobody can post under
// another name.
#include "engine/data/OneLine.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "services/utilities/Util.h"

#include <algorithm>
#include <ranges>

namespace Servers {

/// Reads an object whose members are texts or numbers; null unless it has exactly these members.
static Json ReadExactly(const std::vector<Field>& fields, const std::string& text)
{
    const Result<Sent> sent = Read({.method = "POST", .body = text}, fields);
    if (!sent || sent->texts.size() != fields.size()) return {};
    Json object = Json::Object();
    for (const auto& [name, value] : sent->texts) object.Set(name, value);
    return object;
}

/// Reads a message for the ticker; null if it is invalid. `names` are the players on the device that has sent it: the
/// message gets one of these names.
static Json MessageOf(const Json& sent, const std::vector<std::string>& names)
{
    constexpr size_t longest = 60, all = 1000;
    static const std::vector<Field> message = {Number("timeStamp", 0, Call::mostNumber), Lines("data", all)};
    static const std::vector<Field> news = {Line("PlayerName"), Line("GachaType", longest),
                                            Line("eCharacterNames", longest), Line("eRarity", longest)};
    Json told = ReadExactly(message, sent.Text()), words = ReadExactly(news, told["data"].Text());
    if (words.IsNull()) return {};
    const std::string& name = words["PlayerName"].Text();
    words.Set("PlayerName", OneLine(std::ranges::count(names, name) > 0 ? name : names.front(), longest));
    told.Set("data", words.Write());
    return told;
}

static Json Take(Call& call)
{
    constexpr size_t mostKept = 50, mostAtOnce = 10, largest = 1 << 16;
    const std::string text = Util::DecompressToString(call.request.body, largest).value_or("");
    const Json form = Json::Parse(text).ValueOr(Json());
    const std::string device = form["deviceId"].Text();
    std::vector<std::string> names;
    for (const Json* player : Players::On(call.documents, device))
        names.push_back(Players::NameOf(*player)["name"].Text());
    const Json::Items& sent = form["data"].AllItems();
    if (names.empty()) return Json::Members{{"status", "error"}};
    const std::string player = call.documents.IdBy("player", "device_id", Text::ToLower(device));
    Json& messages = call.documents.Make("ticker", "messages");
    for (const Json& each : std::views::take(sent, mostAtOnce)) {
        const std::string message = MessageOf(each, names).Write();
        const std::string id = Encoding::ToHex(Digest::Md5(device + message));
        const bool isKnown =
            std::ranges::any_of(messages.AllItems(), [&](const Json& it) { return it["md5"].Text() == id; });
        if (message == "null" || isKnown) continue;
        PutFirst(messages,
                 Json::Members{{"md5", id},
                               {"data", message},
                               {"timestamp", std::to_string(Now())},
                               {"from", Hidden(device)},
                               {"by", player}},
                 mostKept, [&](const Json& it) { return Players::ShareOf(call.documents, it["by"].Text()); });
    }
    return Json::Members{{"status", "ok"}};
}

/// Returns the newest messages of other players.
static Json Latest(Call& call)
{
    const std::string device = Hidden(call["deviceId"]);
    const auto most = static_cast<size_t>(std::clamp<int64_t>(call.Number("latest", 20), 0, 50));
    Json latest = Json::List();
    const Json* messages = call.documents.Find("ticker", "messages");
    for (const Json& each : messages ? messages->AllItems() : Json::Items())
        if (latest.Count() < most && each["from"].Text() != device)
            latest.Add(Pick(each, {"md5", "data", "timestamp"}));
    return latest;
}

void ServeTicker(Operations& on)
{
    const auto answer = [&](const Route& route, Who who, Json (*what)(Call&)) {
        on.On(route, who, [what](Call& call) {
            return HttpReply{.body = Util::CompressToString(what(call).Write()).value_or("")};
        });
    };
    answer({"GET /ticker/getMsg", Line("gameId"), Line("deviceId"), Number("latest", 0, 1000)}, Who::Asks, Latest);
    answer({"POST /ticker/sendMsg", Body(Limits::usualBody)}, Who::IsChecked, Take);
}

}
