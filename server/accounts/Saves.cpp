#include "server/accounts/Saves.h"

#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "player/save/ServerSave.h"
#include "server/Rooms.h"

#include <algorithm>

namespace Servers {

/// As lists of their entries, each with when it was written.
static Json EntriesOf(const Json& states, const Json& keys)
{
    Json entries = Json::List();
    for (const auto& [key, state] : states.AllMembers())
        if (keys.IsNull() || std::ranges::count(keys.AllItems(), Json(key)) > 0)
            entries.Add(Json::Members{{"key", key}, {"value", state["value"]}, {"last_modified", state["time"]}});
    return entries;
}

/// Others read there whom they meet, and no more.
static Json ForOthers(const Json& states)
{
    Json open = Json::Object();
    for (const char* key : ServerSave::summaryKeys)
        if (const Json* state = states.Find(key)) open.Set(key, *state);
    return open;
}

Json Saves::Reply(const Call& call, const Json& states, const std::string& version)
{
    if (states.Count() == 0) return Refuse(-130001, "E_STORAGE_NO_STATE", "Nothing is kept there.");
    return Json::Members{{"version", version}, {"states", EntriesOf(states, call.Parsed("keys"))}};
}

Json Saves::Take(const Call& call, const Json& owner, const std::string& version)
{
    const Result<Json> sent = Json::Parse(call["states"]);
    if (!sent || Encoding::ToHex(Digest::Sha1(call["states"])) != call["checksum"])
        return Refuse(-130002, "E_STORAGE_CHECKSUM", "What came isn't what was sent.");
    Json& states = Member(PartOf(call.documents, owner, "states"), version);
    Json keys = Json::List(), deleted = Json::List();
    for (const Json& entry : sent->AllItems()) {
        const std::string& key = entry["key"].Text();
        if (key.starts_with('-') && entry["value"].Text().empty()) {
            states.Remove(key.substr(1));
            deleted.Add(key.substr(1));
        } else {
            states.Set(key, Json::Members{{"value", entry["value"]}, {"time", TimeText()}});
            keys.Add(key);
        }
    }
    return Json::Members{{"version", version}, {"updated_states", EntriesOf(states, keys)}, {"deleted_keys", deleted}};
}

void ServeSaves(Operations& on)
{
    on.AboutPlayer("GET storage/*/*/*", [](Call& call) {
        const Json& all = ReadPartOf(call.documents, call.player, "states")[call.parts[2]];
        const bool isHis = Players::IsTheirs(call.player, call.device);
        return Saves::Reply(call, isHis ? all : ForOthers(all), call.parts[2]);
    });
    on.ForPlayer("GET storage/*/*/*/keys", [](Call& call) {
        const Json& all = ReadPartOf(call.documents, call.player, "states")[call.parts[2]];
        return Reply({{"version", call.parts[2]}, {"keys", KeysOf(all)}});
    });
    on.ForPlayer("POST storage/*/*/*", [](Call& call) { return Saves::Take(call, call.player, call.parts[2]); });
}

}
