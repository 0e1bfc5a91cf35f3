// Messages in players' inboxes: those that the operator has written, and those of the servers.
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Rooms.h"
#include "server/accounts/Presents.h"
#include "services/utilities/CryptoUtil.h"

#include <algorithm>
#include <limits>

namespace Servers {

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
    message.Set("expire_ts", Presents::never);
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

/// Returns the ids of the players who ask. Older games only tell the device's id, which every server that it has ever
/// used knows. So all whom the device's key belongs to are meant.
static std::vector<std::string> WhoAsks(const Call& call)
{
    constexpr int64_t most = 10;
    if (!call.Has("player")) return call.documents.IdsWhere("player", {{"device", "=", call.device}}, most);
    const std::string& id = call["player"];
    const Json* player = Players::Read(call.documents, id);
    return player && Players::IsTheirs(*player, call.device) ? std::vector{id} : std::vector<std::string>();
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
    const auto presents = std::make_shared<Presents>(folder);
    on.OnTime([presents](Documents& documents) {
        presents->ReadAll(documents);
        return std::numeric_limits<int64_t>::max();
    });
    const std::vector<Field> game = {Line("game_id"), Line("version"), Line("rewardVersion")};
    on.On({"POST /inbox", game, Line("player"), Line("unique_id"), Line("lan")}, [presents](Call& call) {
        const std::vector<std::string> players = WhoAsks(call);
        Json messages = presents->For(call.documents, players);
        for (const std::string& id : players)
            AddOwn(call.documents, *Players::Read(call.documents, id), call["lan"], messages);
        Json reply = Json::Members{{"status", "ok"}, {"sortBy", "create_ts"}};
        reply.Set("rewardVersion", Encoding::ToHex(Digest::Sha1(messages.Write())));
        reply.Set("serverTime", DateTime::UtcNow().UnixMilliseconds());
        reply.Set("rewardResponseList", std::move(messages));
        return HttpReply{.body = CryptoUtil::EncryptData(reply.Write()).value_or("")};
    });
}

}
