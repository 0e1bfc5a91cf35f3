#include "server/accounts/Saves.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "player/save/ServerSave.h"
#include "server/Limits.h"
#include "server/Rooms.h"

#include <algorithm>
#include <map>
#include <set>

namespace Servers {

std::vector<Field> Saves::Texts()
{
    const Field key = Line("key", Limits::saveKey + 1); // with the minus that deletes it
    return {List("states", Limits::saveKeys, {key, Lines("value", Limits::save)}).Distinct(), Line("version"),
            Line("checksum_method"), Line("checksum")};
}

Field Saves::Keys() { return List("keys", Limits::saveKeys, {Line("", Limits::saveKey)}); }

/// Whether a game asks for the entry with this key. It may also ask for all entries of a league at once: "Warx17"
/// includes "Warx17:_WarMap".
static bool IsAsked(std::string_view key, const std::set<std::string_view>& asked)
{
    if (asked.contains(key)) return true;
    for (size_t colon = key.find(':'); colon != std::string_view::npos; colon = key.find(':', colon + 1))
        if (colon > 0 && asked.contains(key.substr(0, colon))) return true;
    return false;
}

/// Returns the entries as lists, each with the time when it was written.
static Json EntriesOf(const Call& call, const Json& states)
{
    const Json keys = call.Parsed("keys");
    std::set<std::string_view> asked;
    for (const Json& key : keys.AllItems()) asked.insert(key.Text());
    Json entries = Json::List();
    for (const auto& [key, state] : states.AllMembers())
        if (keys.IsNull() || IsAsked(key, asked))
            entries.Add(Json::Members{{"key", key}, {"value", state["value"]}, {"last_modified", state["time"]}});
    return entries;
}

/// Returns only the summary, which other players need for matches.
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
    return Json::Members{{"version", version}, {"states", EntriesOf(call, states)}};
}

std::string Saves::TakenOut(const Json& entry)
{
    const std::string& key = entry["key"].Text();
    return key.starts_with('-') && entry["value"].Text().empty() ? key.substr(1) : "";
}

/// Whether another device has changed the save since this device has last read it. A repeated request with the same
/// content doesn't count as a change.
static bool HasChangedSince(const Call& call)
{
    const std::string& key = call["seen_key"];
    const Json& state = ReadPartOf(call.documents, call.player, "states")[call.parts[2]][key];
    const Json sent = call.Parsed("states");
    const auto isSentAgain = [&](const Json& entry) {
        return entry["key"].Text() == key && entry["value"].Text() == state["value"].Text();
    };
    return !call["seen"].empty() && state["time"].Text() + state["value"].Text() != call["seen"] &&
           std::ranges::none_of(sent.AllItems(), isSentAgain);
}

Json Saves::Take(const Call& call, const Json& owner, const std::string& version, const Believed& believed)
{
    // Refuses a save that is too large before it is read, since all other requests have to wait while the server reads.
    const auto full = [] { return Refuse(-130004, "E_STORAGE_FULL", "It keeps too much already."); };
    if (call["states"].size() > Limits::save) return full();
    const Json sent = call.Parsed("states");
    call.documents.CheckWork();
    if (!sent.IsList() || Encoding::ToHex(Digest::Sha1(call["states"])) != call["checksum"])
        return Refuse(-130002, "E_STORAGE_CHECKSUM", "What came isn't what was sent.");
    Json& kept = PartOf(call.documents, owner, "states");
    Json::Members states = kept[version].AllMembers();
    std::map<std::string, size_t> places;
    for (size_t i = 0; i < states.size(); ++i) places[states[i].first] = i;
    Json updated = Json::List(), deleted = Json::List();
    const std::string now = TimeText();
    for (const Json& entry : sent.AllItems()) {
        const std::string out = TakenOut(entry), &key = out.empty() ? entry["key"].Text() : out;
        if (key.size() > Limits::saveKey) return Refuse(-130005, "E_STORAGE_KEY", "That is too long for a key.");
        const auto [place, isNew] = places.try_emplace(key, states.size());
        if (isNew) states.emplace_back(key, Json());
        Json& state = states[place->second].second;
        const auto known = believed.find(key);
        const Json value = known == believed.end() ? entry["value"] : Json(known->second);
        if (known == believed.end() ? out.empty() : !known->second.empty()) {
            // who writes a text again as it is doesn't become its writer, who alone may delete it
            const bool isSame = state.Has("by") && state["value"] == value;
            const Json by = isSame ? state["by"] : Json(IdOf(call.player));
            state = Json::Members{{"value", value}, {"time", now}, {"by", by}};
            updated.Add(Json::Members{{"key", key}, {"value", value}, {"last_modified", now}});
        } else {
            state = Json();
            deleted.Add(key);
        }
    }
    std::erase_if(states, [](const Json::Member& state) { return state.second.IsNull(); });
    const bool isTooMuch = states.size() > Limits::saveKeys;
    call.documents.CheckWork();
    kept.Set(version, std::move(states));
    if (isTooMuch || kept.Count() > Limits::saveVersions || kept.Write().size() > Limits::save) return full();
    return Json::Members{{"version", version}, {"updated_states", std::move(updated)}, {"deleted_keys", deleted}};
}

// the beginning of the keys under which others leave chat lines for a player who is away
static constexpr std::string_view beginOfLine = "#OLH#|";

std::string Saves::SenderOfLine(const std::string& key)
{
    const std::vector<std::string> parts = Text::Split(key, "|");
    return key.starts_with(beginOfLine) && parts.size() > 4 ? parts[3] : "";
}

static bool IsChatLine(const Json::Member& entry) { return entry.first.starts_with(beginOfLine); }

/// Whether the player may add to the chat lines that others have left. Players at one address, who may be one person,
/// leave half of the room to others.
static bool HasRoomForLine(Documents& documents, const Json::Members& kept, const Json& player)
{
    constexpr ptrdiff_t half = Limits::linesOfAll / 2;
    const auto isFromHome = [&](const Json::Member& entry) {
        const Json* sender =
            IsChatLine(entry) ? Players::Find(documents, "username", Saves::SenderOfLine(entry.first)) : nullptr;
        return sender && Players::HomeOf(*sender) == Players::HomeOf(player);
    };
    return std::ranges::count_if(kept, IsChatLine) < half || std::ranges::count_if(kept, isFromHome) < half;
}

/// Whether the request leaves a chat line for a player who is away. Others may leave a few short lines there, under
/// their own names.
static bool IsLineForPlayer(const Call& call)
{
    constexpr std::string_view version = "latest"; // under which the player's game looks for these lines
    const Json sent = call.Parsed("states");
    const Json& kept = ReadPartOf(call.documents, call.player, "states")[version];
    const auto lines = static_cast<size_t>(std::ranges::count_if(kept.AllMembers(), IsChatLine));
    // Limits the chat lines that all senders together may store in this player's save, since the player's own data need
    // the room.
    if (call.parts[2] != version || lines + sent.Count() > Limits::linesOfAll) return false;
    for (const std::string& id : call.documents.IdsWhere("player", {{"device", "=", call.device}}, 10)) {
        const Json& sender = *Players::Read(call.documents, id);
        const std::string& name = sender["attribs"]["username"].Text();
        const auto fits = [&](const Json& entry) {
            return !name.empty() && Saves::SenderOfLine(entry["key"].Text()) == name && entry["value"].IsText() &&
                   entry["value"].Text().size() <= Limits::line;
        };
        // whether the line was sent before: then the answer to the first request was lost
        const auto isSentAgain = [&](const std::string& key) {
            return std::ranges::any_of(sent.AllItems(), [&](const Json& entry) { return entry["key"].Text() == key; });
        };
        const auto before = std::ranges::count_if(kept.AllMembers(), [&](const Json::Member& entry) {
            return Saves::SenderOfLine(entry.first) == name && !isSentAgain(entry.first);
        });
        if (sent.Count() > 0 && static_cast<size_t>(before) + sent.Count() <= Limits::linesOfOne &&
            std::ranges::all_of(sent.AllItems(), fits) && HasRoomForLine(call.documents, kept.AllMembers(), sender))
            return true;
    }
    return false;
}

void ServeSaves(Operations& on)
{
    on.AboutPlayer({"GET storage/*/*/*", Saves::Keys()}, [](Call& call) {
        const Json& all = ReadPartOf(call.documents, call.player, "states")[call.parts[2]];
        const bool isOwn = Players::IsTheirs(call.player, call.device);
        return Saves::Reply(call, isOwn ? all : ForOthers(all), call.parts[2]);
    });
    on.ForPlayer("GET storage/*/*/*/keys", [](Call& call) {
        const Json& all = ReadPartOf(call.documents, call.player, "states")[call.parts[2]];
        return Reply({{"version", call.parts[2]}, {"keys", KeysOf(all)}});
    });
    const std::vector<Field> seen = {Line("seen_key"), Lines("seen", Limits::usualBody)};
    on.AboutPlayer({"POST storage/*/*/*", Saves::Texts(), seen}, Who::IsChecked, [](Call& call) {
        if (!Players::IsTheirs(call.player, call.device) && !IsLineForPlayer(call))
            return Players::RefuseStranger(call);
        if (HasChangedSince(call)) return Refuse(-130006, "E_STORAGE_CHANGED", "Somebody else has written there.");
        return Saves::Take(call, call.player, call.parts[2]);
    });
}

}
