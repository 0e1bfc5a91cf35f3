// Accounts, their public attributes, and searching for players.
#include "backend/UserNames.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Owners.h"
#include "server/accounts/Public.h"
#include "server/clans/Groups.h"
#include "services/platform/ServerKeys.h"

#include <algorithm>

namespace Servers {

void ServeTime(Operations& on)
{
    on.On("/date.txt", [](Call&) {
        const std::string now = DateTime::UtcNow().ToText("ddd, dd MMM yyyy HH:mm:ss") + " GMT";
        return HttpReply{.body = now, .headers = {{"Date", now}}};
    });
    on.For("GET timer/current_time", [](Call&) { return Reply({{"timestamp", Now()}, {"time_str", TimeText()}}); });
}

/// Whether the name is reserved for made-up players, wrestlers in cage tournaments, or further connections to the chat,
/// or looks like a player's id. Earlier versions allowed some of these: a player who has one keeps it.
static bool IsReserved(const Json& attributes, const Json& player = Call::nobody)
{
    const std::string& name = attributes["username"].Text();
    if (name == player["attribs"]["username"].Text()) return false;
    return UserNames::IsBotUserName(name) || Players::IsSuperstar(name) || Players::HasId(name) ||
           Text::Contains(Text::ToLower(name), "_alias_");
}

/// Checks the user name, which is used in chat lines and addresses. It can't be removed, since others need it to report
/// or mute the player.
static bool IsNameSound(const Json& attributes)
{
    const std::string& name = attributes["username"].Text();
    return UserNames::Filter(name) == name && Text::Length(name) <= Limits::name && !UserNames::MixesAlphabets(name) &&
           (!name.empty() || !attributes.Has("username"));
}

static Json Unproven() { return Refuse(-10003, "E_INVALID_TOKEN", "Nobody has signed in there with that account."); }
static Json TooLong() { return Refuse(-10004, "E_PROFILE_TOO_LONG", "The profile is too long."); }
static Json Unsound() { return Refuse(-10005, "E_PROFILE_NAME", "Names are letters, digits and underscores."); }
static Json Taken() { return Refuse(-10002, "E_PROFILE_EXISTS", "That name is taken."); }

/// Whether the public attributes are too long, which are sent to everybody who sees the player.
static bool IsTooLong(const Json& player)
{
    const Json& attributes = player["attribs"];
    return attributes.Write().size() > Limits::attributes ||
           Text::Length(attributes["name"].Text()) > Limits::nameShown;
}

static Json Profile(Call& call)
{
    const bool isOwn = Players::IsTheirs(call.player, call.device);
    Json profile = isOwn ? Pick(call.player, {"attribs", "profile_scores"}) : Players::Shown(call.player);
    for (const char* name : {"vantorix_id", "joined"}) profile.Set(name, call.player[name]);
    profile.Set("login_status", "online");
    profile.Set("active_sessions", Json::List());
    Json& groups = profile.Set("groups", Json::Object());
    if (const Json* clan = Groups::Of(call.documents, call.player)) {
        Json& told = groups.Set("clan", Groups::Told(call.documents, *clan, isOwn ? &call.player : nullptr));
        told.Set("role", Groups::RoleNamed(Groups::RoleIn(*clan, call.player)));
    }
    if (isOwn) profile.Set("wallet", Pick(call.player, {"currencies"}));
    return profile;
}

/// Searches players by what everybody may know of them. Other attributes, such as the device's id or an account in the
/// social network, only find players whom the asking device may use.
static Json Search(Call& call)
{
    std::vector<Documents::Condition> conditions;
    bool isForOwn = false;
    for (const auto& [field, text] : call.fields) {
        if (field != "query") continue;
        // too many conditions: refused before anybody is searched for
        if (conditions.size() == Documents::mostConditions) return Reply({{"count", 0}});
        Query query = Query::Of(text);
        const bool isOpen = Public::IsFound(Public::Of::Players, query);
        if (!isOpen && query.sign != "=") return Reply({{"count", 0}});
        isForOwn = isForOwn || !isOpen;
        const bool isWhole = query.name == "username" && query.sign == "=";
        if (const Json* known = isWhole ? Players::Find(call.documents, query.name, query.value) : nullptr)
            query.value = (*known)["attribs"]["username"].Text(); // replaces a former name by the player's current one
        conditions.push_back(query.AsCondition());
    }
    constexpr int64_t most = 20;
    const int64_t limit = std::clamp<int64_t>(call.Number("limit", most), 0, most);
    Json profiles = Json::List();
    for (const std::string& id : call.documents.IdsWhere("player", conditions, limit, call.Number("start"))) {
        const Json& player = *call.documents.Look("player", id);
        const bool isOwn = Players::IsTheirs(player, call.device);
        if (isForOwn && !isOwn) continue;
        profiles.Add(isOwn ? Pick(player, {"attribs", "profile_scores"}) : Players::Shown(player));
    }
    return Reply({{"count", profiles.Count()}, {"profiles", std::move(profiles)}});
}

/// Returns proofs that this server knows the keys of the player's devices. By these, a game finds out which of its keys
/// the server knows. Each proof is only valid at the address that the game has used, so that no other server can pass
/// it on as its own.
static Json ProofsFor(const Call& call)
{
    const std::string address = call.request.headers.Get("Host");
    Json proofs = Json::List();
    for (const Json& device : call.player["devices"].AllItems())
        proofs.Add(ServerKeys::Proof(device.Text(), address, call.device));
    return proofs;
}

/// Logs the player in. If the game has used an earlier key until now, it also sends its new key for this server, which
/// replaces the earlier one.
static Json Login(Call& call)
{
    Json& player = ToChange(call.documents, call.player);
    Owners::DropGone(player);
    const std::string next = call.request.headers.Get("Next-Device-Key");
    const std::string device = next.empty() ? call.device : Hidden(next);
    // if the answer to an earlier login was lost, the new key is known already
    const bool isKnown = Players::IsTheirs(call.player, device);
    if (!isKnown && !Players::IsTheirs(call.player, call.device))
        return Players::RefuseStranger(call, Reply({{"known", ProofsFor(call)}}));
    Owners::TrustInPlaceOf(player, device, call.device);
    Players::NoteVisit(player);
    Players::NoteHome(player, call.request.from);
    Players::ChooseShownName(call.documents, player);
    if (!next.empty() && call.device != device && Players::IsTheirs(player, call.device))
        Owners::LetGo(player, call.device);
    return next.empty() ? Reply({{"known", ProofsFor(call)}}) : Reply({{"knows_next_key", true}});
}

void ServeProfiles(Operations& on)
{
    const Field attributes = Line("attrib:*", Limits::attributes).Times(100);
    on.For({"POST profile/*/*/new", attributes}, Who::IsChecked, [](Call& call) {
        // An account without a device would be everybody's: a game would take it for its own player's, and whoever had
        // founded it would get all that is saved there.
        if (call.device.empty()) return Players::RefuseStranger(call);
        Json attributes = call.Named("attrib:");
        attributes.Set(Players::IdAttribute(call.parts[0]), call.parts[1]);
        if (!IsNameSound(attributes)) return Unsound();
        if (!Players::HasProven(call, attributes)) return Unproven();
        if (IsReserved(attributes) || !Players::AreFree(call.documents, attributes)) return Taken();
        Json& player = Players::Make(call.documents, attributes);
        ++call.accounts;
        Owners::Trust(player, call.device);
        Players::NoteHome(player, call.request.from);
        Players::ChooseShownName(call.documents, player);
        return IsTooLong(player) ? TooLong() : Json::Object();
    });
    on.AboutPlayer("POST profile/*/*/login", Who::IsChecked, Login);
    on.AboutPlayer("GET profile/*/*", Profile);
    on.ForPlayer({"POST profile/*/*", attributes}, [](Call& call) {
        const Json attributes = call.Named("attrib:");
        if (!IsNameSound(attributes)) return Unsound();
        if (!Players::HasProven(call, attributes)) return Unproven();
        if (IsReserved(attributes, call.player) || !Players::AreFree(call.documents, attributes, &call.player))
            return Taken();
        Json& player = ToChange(call.documents, call.player);
        Players::SetAttributes(player, attributes, call.device);
        const auto isNew = [&](const char* name) { return attributes.Has(name); };
        if (std::ranges::any_of(std::array{"username", "name", "first_name"}, isNew))
            Players::ChooseShownName(call.documents, player);
        return IsTooLong(call.player) ? TooLong() : Json::Object();
    });
    on.For({"POST profile/search", Line("query", 1000).Times(Documents::mostConditions), Pages(),
            Line("extra_fields", 1000)},
           Search);
    on.ForPlayer("GET profile/*/*/logout", [](Call& call) {
        Json& player = ToChange(call.documents, call.player);
        Players::SetAttributes(player, Json::Members{{"device_id", ""}});
        Owners::SignOutGuest(player, call.device);
        return Json::Object();
    });
    if (!on.IsForDevelopment()) return;
    // At rest: a game that no longer needs some of the attributes.
    on.ForPlayer({"POST profile/*/*/attribs/delete", Line("attrib").Times(100)}, [](Call& call) {
        // By the accounts of the social network, a new password finds the player whose other devices it ends. So a
        // thief who plays as somebody can't delete them.
        static constexpr std::array<std::string_view, 3> kept{"username", "fbid", "former_fbid"};
        Json& attributes = Member(ToChange(call.documents, call.player), "attribs");
        for (const auto& [name, value] : call.fields)
            if (name == "attrib" && std::ranges::count(kept, value) == 0) attributes.Remove(value);
        return Json::Object();
    });
}

}
