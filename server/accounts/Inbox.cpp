// Messages for players' inboxes. Each is a file, which is read again whenever a game asks.
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "player/inbox/InboxMessage.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/data/WrittenFiles.h"
#include "services/utilities/CryptoUtil.h"

#include <algorithm>

namespace Servers {

// time in milliseconds for messages that never expire: the year 9999
static constexpr int64_t never = 253'370'764'800'000;

static std::string ProblemOfReceiver(Documents& documents, const std::string& receiver)
{
    std::vector<std::string> userNames;
    for (const std::string& id : Players::Called(documents, receiver))
        userNames.push_back((*Players::Read(documents, id))["attribs"]["username"].Text());
    if (userNames.size() == 1) return {};
    const std::string problem = "is for \"" + receiver + "\", ";
    return problem +
           (userNames.empty() ? "whom nobody knows" : "as several are called: " + Text::Join(userNames, ", "));
}

/// Returns what is wrong with a message; empty if it is valid. Its rewards are read as games read them, so that no
/// player gets an empty gift.
static std::string ProblemOf(Documents& documents, const Json& message)
{
    const std::string& receiver = message["for"].Text();
    if (const std::string problem = receiver.empty() ? "" : ProblemOfReceiver(documents, receiver); !problem.empty())
        return problem;
    if (message["rwd_name"].Text().empty()) return "has no \"rwd_name\"";
    for (const char* time : {"create_ts", "expire_ts"})
        if (const int64_t when = message[time].Int64(); when > 0 && !IsInMilliseconds(when))
            return Text::Format("has \"{0}\" in seconds, in place of milliseconds", time);
    const std::vector<std::string> fields = Text::Split(message["rwd_data"].Text(), ",");
    constexpr size_t goods = 4;
    if (fields.size() <= goods) return "has no \"rwd_data\" that games can read";
    for (const std::string& each : Text::SplitWithoutEmpty(fields[goods], "~"))
        if (fields[0] == "YES" && !each.starts_with("INBOX_PROGRESSION;") && !InboxMessage::ReadItem(each))
            return "gives what there isn't, \"" + each + "\"";
    return {};
}

static Json Messages(Documents& documents, const std::string& serversFolder)
{
    const std::string folder = serversFolder.empty() ? "" : serversFolder + "/inbox";
    Json messages = Json::List();
    for (WrittenFile& message : WrittenFilesIn(folder)) {
        if (const std::string problem = ProblemOf(documents, message.content); !problem.empty()) {
            TellAuthor(folder + "/" + message.name, problem + ", and reaches nobody");
            continue;
        }
        const std::pair<const char*, int64_t> usual[] = {
            {"rwd_id", message.Id(6)}, {"create_ts", std::min(message.time, Now() * 1000)}, {"expire_ts", never}};
        for (const auto& [key, value] : usual)
            if (!message.content.Has(key)) message.content.Set(key, value);
        const std::string picture = message.content["rwd_img_url"].Text();
        if (const std::string problem = ProblemOfPicture(serversFolder, picture); !problem.empty())
            TellAuthor(folder + "/" + message.name, problem);
        message.content.Set("rwd_img_url", AddressOfPicture(serversFolder, picture));
        messages.Add(std::move(message.content));
    }
    return messages;
}

// Each message to a single player is a document of its own ("letter"). Another document ("letters") lists the names of
// the player's messages, the newest first.
static constexpr const char *letter = "letter", *letters = "letters";

static std::string IdOfLetter(const std::string& player, const std::string& name) { return player + " " + name; }

void Players::PutInInbox(Documents& documents, const Json& player, const std::string& name, Json message)
{
    constexpr size_t most = 100;
    const std::string id = IdOfLetter(IdOf(player), name);
    message.Set("rwd_id", WrittenFile{.name = id}.Id(6));
    message.Set("create_ts", Now() * 1000);
    message.Set("expire_ts", never);
    documents.Make(letter, id) = std::move(message);
    Json& names = PartOf(documents, player, letters);
    if (std::ranges::count(names.AllItems(), Json(name)) > 0) return;
    if (names.Count() >= most) {
        documents.Remove(letter, IdOfLetter(IdOf(player), names.AllItems().back().Text()));
        // removes the document in which older servers stored all messages of a player
        documents.Remove("inbox", IdOf(player));
    }
    PutFirst(names, name, most);
}

void Players::TakeFromInbox(Documents& documents, const Json& player, const std::string& name)
{
    documents.Remove(letter, IdOfLetter(IdOf(player), name));
    Json::Items names = ReadPartOf(documents, player, letters).AllItems();
    if (std::erase(names, Json(name)) > 0) PartOf(documents, player, letters) = std::move(names);
}

Json Players::InboxOf(Documents& documents, const Json& player)
{
    Json::Items all;
    for (const Json& name : ReadPartOf(documents, player, letters).AllItems())
        if (const Json* message = documents.Find(letter, IdOfLetter(IdOf(player), name.Text())))
            all.push_back(*message);
    const Json::Items& before = ReadPartOf(documents, player, "inbox").AllItems();
    all.insert(all.end(), before.begin(), before.end());
    return all;
}

/// Returns the ids of the players who ask. Older games only tell the device, so all who play there are meant.
static std::vector<std::string> WhoAsks(const Call& call, const Json& asked)
{
    constexpr int64_t most = 10;
    if (asked.Has("player")) {
        const std::string id = asked["player"].Text();
        const Json* player = Players::Read(call.documents, id);
        return player && Players::IsTheirs(*player, call.device) ? std::vector{id} : std::vector<std::string>();
    }
    const std::string device = Text::ToLower(asked["unique_id"].Text());
    if (device.empty()) return {};
    return call.documents.IdsWhere("player", {{"device_id", "=", device}}, most);
}

static void AddOwn(Documents& documents, const Json& player, const std::string& language, Json& messages)
{
    const Json inbox = Players::InboxOf(documents, player);
    for (Json message : inbox.AllItems()) {
        const Json texts = message["texts"];
        const Json& words = texts.Has(language) ? texts[language] : texts["English"];
        if (message["expire_ts"].Int64() < Now() * 1000) continue;
        for (const auto& [name, text] : words.AllMembers()) message.Set(name, text);
        message.Remove("texts");
        messages.Add(std::move(message));
    }
}

void ServeInbox(Operations& on, const std::string& folder)
{
    on.On("POST /inbox", [folder](Call& call) {
        const Json asked = Json::Parse(call.request.body).ValueOr(Json());
        const std::vector<std::string> players = WhoAsks(call, asked);
        const Json all = Messages(call.documents, folder);
        Json messages = Json::List();
        for (Json message : all.AllItems()) {
            const std::string receiver = message["for"].Text();
            message.Remove("for");
            if (receiver.empty() || std::ranges::count(players, Players::Called(call.documents, receiver).front()) > 0)
                messages.Add(std::move(message));
        }
        for (const std::string& id : players)
            AddOwn(call.documents, *Players::Read(call.documents, id), asked["lan"].Text(), messages);
        Json reply = Json::Members{{"status", "ok"}, {"sortBy", "create_ts"}};
        reply.Set("rewardVersion", Encoding::ToHex(Digest::Sha1(messages.Write())));
        reply.Set("serverTime", DateTime::UtcNow().UnixMilliseconds());
        reply.Set("rewardResponseList", std::move(messages));
        return HttpReply{.body = CryptoUtil::EncryptData(reply.Write()).value_or("")};
    });
}

}
