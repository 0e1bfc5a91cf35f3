// What waits for players' inboxes: a file for each message, which the servers read anew whenever a game asks.
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "player/inbox/InboxMessage.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/data/WrittenFiles.h"
#include "services/utilities/CryptoUtil.h"

namespace Servers {

/// What is wrong with it; empty where it is sound. What it gives is read as games read it: nobody gets an empty
/// present.
static std::string ProblemOf(const Json& message)
{
    if (message["rwd_name"].Text().empty()) return "has no \"rwd_name\"";
    const std::vector<std::string> fields = Text::Split(message["rwd_data"].Text(), ",");
    constexpr size_t goods = 4;
    if (fields.size() <= goods) return "has no \"rwd_data\" that games can read";
    for (const std::string& each : Text::SplitWithoutEmpty(fields[goods], "~"))
        if (fields[0] == "YES" && !each.starts_with("INBOX_PROGRESSION;") && !InboxMessage::ReadItem(each))
            return "gives what there isn't, \"" + each + "\"";
    return {};
}

static Json Messages(const std::string& folder)
{
    constexpr int64_t never = 253'370'764'800'000; // the year 9999
    Json messages = Json::List();
    for (WrittenFile& message : WrittenFilesIn(folder)) {
        if (const std::string problem = ProblemOf(message.content); !problem.empty()) {
            TellWhoeverWrote(folder + "/" + message.name, problem + ", and reaches nobody");
            continue;
        }
        const std::pair<const char*, int64_t> usual[] = {
            {"rwd_id", message.Id(6)}, {"create_ts", 0}, {"expire_ts", never}};
        for (const auto& [key, value] : usual)
            if (!message.content.Has(key)) message.content.Set(key, value);
        messages.Add(std::move(message.content));
    }
    return messages;
}

void Players::PutInInbox(Documents& documents, const Json& player, Json message)
{
    constexpr size_t most = 100;
    constexpr int64_t kept = 30 * 86400;
    message.Set("rwd_id", WrittenFile{.name = NewId()}.Id(6));
    message.Set("create_ts", Now() * 1000);
    message.Set("expire_ts", (Now() + kept) * 1000);
    PutFirst(PartOf(documents, player, "inbox"), std::move(message), most);
}

/// Those for whoever plays on that device.
static void AddOwn(Documents& documents, const std::string& device, const std::string& language, Json& messages)
{
    constexpr int64_t most = 10;
    if (device.empty()) return;
    for (const std::string& id : documents.IdsWhere("player", {{"device_id", "=", Text::ToLower(device)}}, most))
        for (Json message : ReadPartOf(documents, *Players::Read(documents, id), "inbox").AllItems()) {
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
        const Json asked = Json::Parse(call.request.body).ValueOr(Json()), device = asked["unique_id"];
        const Json all = Messages(folder);
        Json messages = Json::List();
        for (Json message : all.AllItems()) {
            const std::string whom = message["for"].Text();
            message.Remove("for");
            // A game says here on which device it runs, but not who plays.
            const Json* player = whom.empty() ? nullptr : Players::Find(call.documents, "username", whom);
            if (whom.empty() || (player && !device.IsNull() && (*player)["attribs"]["device_id"] == device))
                messages.Add(std::move(message));
        }
        AddOwn(call.documents, device.Text(), asked["lan"].Text(), messages);
        Json reply = Json::Members{{"status", "ok"}, {"sortBy", "create_ts"}};
        reply.Set("rewardVersion", Encoding::ToHex(Digest::Sha1(messages.Write())));
        reply.Set("serverTime", DateTime::UtcNow().UnixMilliseconds());
        reply.Set("rewardResponseList", std::move(messages));
        return HttpReply{.body = CryptoUtil::EncryptData(reply.Write()).value_or("")};
    });
}

}
