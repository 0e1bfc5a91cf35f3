#include "server/accounts/Players.h"

#include "backend/UserNames.h"
#include "backend/client/VXUser.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/accounts/Owners.h"
#include "server/accounts/Public.h"

#include <algorithm>
#include <array>
#include <limits>
#include <re2/re2.h>

namespace Servers {

Json& PartOf(Documents& documents, const Json& owner, const char* part) { return documents.Make(part, IdOf(owner)); }

const Json& ReadPartOf(Documents& documents, const Json& owner, const char* part)
{
    const Json* found = documents.Find(part, IdOf(owner));
    return found ? *found : Call::nobody;
}

std::string Players::IdAttribute(const std::string& mode) { return VXUser::getModeForService(mode); }

/// Attributes by which a player can be found. No two players share a value.
static constexpr const char* names[] = {"username", "fbid", "googleid", "twitterid", "deviceid"};

static constexpr const char* shownName = "shownName";

/// Returns the name that the player wants others to see.
static const Json& WantedName(const Json& player)
{
    const Json& attributes = player["attribs"];
    return attributes[attributes.Has("name") ? "name" : "first_name"];
}

/// Returns the name by which others see the player. Games expect it as "first_name", too, where a player's own game has
/// a part of the name with which the player signs in.
static const Json& DisplayedName(const Json& player)
{
    return player.Has(shownName) ? player[shownName] : WantedName(player);
}

static constexpr const char* formerName = "former name";

/// Whether a deleted player had this user name, which nobody else can have for a year.
static bool IsKeptFree(Documents& documents, const std::string& name)
{
    const Json* gone = documents.Find(formerName, Text::ToLower(name));
    return gone && (*gone)["expires"].Int64() > Now();
}

void Players::ChooseShownName(Documents& documents, Json& player)
{
    constexpr int64_t two = 2;
    constexpr size_t digits = 4; // last digits of a number, which tell a player without an own user name from others
    const std::string &wanted = WantedName(player).Text(), &userName = player["attribs"]["username"].Text();
    const auto others = [&] {
        std::vector<std::string> ids =
            documents.IdsWhere("player", {{"look", "=", UserNames::WithoutLookalikes(wanted)}}, two);
        std::erase(ids, IdOf(player));
        return ids;
    };
    const auto wasAnothers = [&] {
        const Json* known = Find(documents, "username", wanted);
        return (known && IdOf(*known) != IdOf(player)) || IsKeptFree(documents, wanted);
    };
    const bool isOwn = wanted.empty() || wanted == userName;
    if (isOwn || (!UserNames::MixesAlphabets(wanted) && !HasId(wanted) && others().empty() && !wasAnothers()))
        return (void)player.Remove(shownName);
    const bool isNumber =
        userName.size() > digits && std::ranges::all_of(userName, [](unsigned char c) { return std::isdigit(c); });
    player.Set(shownName, wanted + " (" + (isNumber ? userName.substr(userName.size() - digits) : userName) + ")");
}

Documents::Keys Players::KeysOf(const Json& player)
{
    Documents::Keys keys;
    // adds a key by which the player is found as an opponent
    if (!IsSuperstar(player["attribs"]["username"].Text())) keys.push_back({"anybody", HomeOf(player)});
    const Json& attributes = player["attribs"];
    const auto add = [&](const char* name, const std::string& text) {
        if (!text.empty()) keys.push_back({name, Text::ToLower(text)});
    };
    for (const char* name : {"fbid", "googleid", "twitterid", "deviceid", "device_id"})
        add(name, attributes[name].Text());
    add("vxid", IdOf(player));
    for (const std::string& account : Owners::FormerAccountsOf(player)) add(Owners::formerAccounts, account);
    const std::pair<const char*, const Json&> known[] = {
        {"username", attributes["username"]}, {"name", DisplayedName(player)}, {"first_name", DisplayedName(player)}};
    for (const auto& [name, text] : known) {
        if (name != std::string_view("first_name")) add("look", UserNames::WithoutLookalikes(text.Text()));
        add(name, text.Text());
        if (!text.Text().empty()) keys.push_back(Documents::Beginning(name, Text::ToLower(text.Text())));
    }
    for (const auto& [name, score] : player["profile_scores"].AllMembers())
        if (Public::IsScore(name) && !Public::IsOfLeague(name)) keys.push_back({name, score.Double()});
    for (const auto& [league, scores] : player["league_scores"].AllMembers())
        for (const auto& [name, score] : scores.AllMembers()) keys.push_back({league + ":" + name, score.Double()});
    for (const Json& former : player["formerNames"].AllItems())
        keys.push_back({"former", Text::ToLower(former.Text())});
    for (const Json& device : player["devices"].AllItems()) keys.push_back({"device", device.Text()});
    for (const auto& [request, asked] : player["asked"].AllMembers()) keys.push_back({"asked", request});
    return keys;
}

/// Returns the player with this value of the attribute; null if there is none. A user name may also be a former one,
/// which other players' data may still have.
static const Json* FindBy(Documents& documents, const std::string& attribute, const std::string& value)
{
    if (value.empty()) return nullptr;
    std::string id = documents.IdBy("player", attribute, Text::ToLower(value));
    if (id.empty() && attribute == "username") id = documents.IdBy("player", "former", Text::ToLower(value));
    return id.empty() ? nullptr : documents.Find("player", id);
}

const Json* Players::Find(Documents& documents, const std::string& mode, const std::string& id)
{
    const std::string attribute = IdAttribute(mode);
    return Public::IsFound(Public::Of::Players, attribute) ? FindBy(documents, attribute, id) : nullptr;
}

const Json* Players::Find(const Call& call, const std::string& mode, const std::string& id)
{
    if (const Json* player = Find(call.documents, mode, id)) return player;
    const std::string attribute = IdAttribute(mode);
    const Json* own = FindBy(call.documents, attribute, id);
    if (!own && attribute == "fbid") own = FindBy(call.documents, Owners::formerAccounts, id);
    return own && IsTheirs(*own, call.device) ? own : nullptr;
}

bool Players::HasId(const std::string& name)
{
    static const RE2 id("(?i)[0-9a-f]{32}"); // see NewId
    return RE2::PartialMatch(name, id);
}

Result<std::string> Players::Called(Documents& documents, const std::string& name)
{
    constexpr int64_t most = 10;
    constexpr std::string_view byId = "id:";
    if (name.starts_with(byId) && Read(documents, name.substr(byId.size()))) return name.substr(byId.size());
    std::vector<std::string> ids = documents.IdsWhere("player", {{"name", "=", Text::ToLower(name)}}, most);
    if (const Json* player = Find(documents, "username", name); player && !Contains(ids, IdOf(*player)))
        ids.push_back(IdOf(*player));
    if (ids.size() == 1) return ids.front();
    if (ids.empty()) return Failure{"nobody is called \"" + name + "\""};
    std::vector<std::string> each;
    for (const std::string& id : ids)
        each.push_back(std::string(byId) + id + " (user name " + (*Read(documents, id))["attribs"]["username"].Text() +
                       ")");
    return Failure{"several players are called \"" + name +
                   "\". Write one of these ids in place of the name: " + Text::Join(each, ", ")};
}

std::vector<const Json*> Players::On(Documents& documents, const std::string& deviceId)
{
    constexpr int64_t most = 10;
    std::vector<const Json*> players;
    if (deviceId.empty()) return players;
    for (const std::string& id : documents.IdsWhere("player", {{"device_id", "=", Text::ToLower(deviceId)}}, most))
        players.push_back(Read(documents, id));
    return players;
}

std::string Players::NameForOperator(const Json& player)
{
    const std::string &userName = player["attribs"]["username"].Text(), &wanted = WantedName(player).Text();
    return wanted.empty() || wanted == userName ? userName : wanted + "(" + userName + ")";
}

std::vector<std::string> Players::UserNamesOf(const Json& player)
{
    std::vector<std::string> names{player["attribs"]["username"].Text()};
    for (const Json& former : player["formerNames"].AllItems()) names.push_back(former.Text());
    return names;
}

const Json* Players::Named(const Call& call, const std::string& prefix)
{
    return Find(call, call[prefix + "mode"], call[prefix + "id"]);
}

const Json* Players::Named(Documents& documents, const Json& user)
{
    return Find(documents, user["mode"].Text(), user["id"].Text());
}

std::vector<const Json*> Players::AllNamed(Documents& documents, const Json& users)
{
    std::vector<const Json*> found;
    for (const Json& user : users.AllItems())
        if (const Json* player = Named(documents, user)) found.push_back(player);
    return found;
}

const Json* Players::Read(Documents& documents, const std::string& id) { return documents.Find("player", id); }

bool Players::HasProven(const Call& call, const Json& attributes)
{
    const Json* proof = call.documents.Find("proof", call.device);
    static constexpr std::array ids{"fbid", "FB_ID", Owners::formerAccounts, "googleid", "twitterid"};
    return std::ranges::all_of(ids, [&](const char* name) {
        const std::string& id = attributes[name].Text();
        const bool isNew = !id.empty() && id != call.player["attribs"][name].Text();
        return !isNew || (proof && (*proof)[name].Text() == id && (*proof)["expires"].Int64() > Now());
    });
}

void Players::KeepNamesFree(Documents& documents, const Json& player)
{
    constexpr int64_t lasts = 365 * 86400;
    DropOver(documents, formerName);
    for (const std::string& name : UserNamesOf(player))
        documents.Make(formerName, Text::ToLower(name)).Set("expires", Now() + lasts);
}

bool Players::AreFree(Documents& documents, const Json& attributes, const Json* player)
{
    if (IsKeptFree(documents, attributes["username"].Text())) return false;
    // no user name looks like another player's name
    if (const std::string& name = attributes["username"].Text();
        !name.empty() && !(player && (*player)["attribs"]["username"] == name))
        for (const std::string& other :
             documents.IdsWhere("player", {{"look", "=", UserNames::WithoutLookalikes(name)}}, 2))
            if (!player || other != IdOf(*player)) return false;
    return std::ranges::none_of(names, [&](const char* name) {
        const Json* other = FindBy(documents, name, attributes[name].Text());
        return other && other != player;
    });
}

Json& Players::Make(Documents& documents, const Json& attributes)
{
    const std::string id = NewId();
    Json& player = documents.Make("player", id);
    player = Json::Members{{"vantorix_id", id}, {"joined", TimeText()}, {"namedSince", Now()}};
    for (const char* part : {"attribs", "profile_scores", "currencies"}) Member(player, part);
    SetAttributes(player, attributes);
    return player;
}

/// Keeps the former user name reserved for the player, so that nobody else gets what is sent to that name. If there are
/// too many, drops the one that the player had for the shortest time: others hardly know it. Games read former names
/// among the attributes.
static void KeepFormerName(Json& player)
{
    constexpr size_t most = 20;
    constexpr const char *since = "namedSince", *had = "hadNames"; // in seconds; earlier versions haven't noted them
    const Json name = player["attribs"]["username"];
    Json::Items names = player["formerNames"].AllItems();
    std::erase(names, name);
    names.push_back(name);
    Json& times = Member(player, had);
    times.Set(name.Text(), times[name.Text()].Int64() + Now() - player[since].Int64());
    player.Set(since, Now());
    if (names.size() > most) {
        const auto timeOf = [&](const Json& each) {
            return times.Has(each.Text()) ? times[each.Text()].Int64() : std::numeric_limits<int64_t>::max();
        };
        const auto gone = std::ranges::min_element(names.rbegin(), names.rend(), {}, timeOf);
        times.Remove(gone->Text());
        names.erase(std::next(gone).base());
    }
    player.Set("formerNames", std::move(names));
}

void Players::SetAttributes(Json& player, const Json& attributes, const std::string& device)
{
    if (attributes.Has("fbid")) Owners::NoteLink(player, attributes["fbid"].Text(), device);
    const Json &before = player["attribs"]["username"], &name = attributes["username"];
    if (!before.IsNull() && !name.IsNull() && before != name) KeepFormerName(player);
    for (const auto& [name, value] : attributes.AllMembers())
        // only Owners sets that one, so that nobody can hide whose account it was
        if (name != Owners::formerAccounts) Member(player, "attribs").Set(name, value);
    if (attributes.Has("fbid") && attributes["fbid"].Text().empty())
        for (const char* ofAccount : {"FB_Email", "FB_PicUrl"}) Member(player, "attribs").Remove(ofAccount);
    // games find their own player by the id, so nobody can set another one's
    if (attributes.Has("vxid")) Member(player, "attribs").Set("vxid", IdOf(player));
    std::string names;
    for (const Json& former : player["formerNames"].AllItems()) names += (names.empty() ? "" : ",") + former.Text();
    names.empty() ? (void)Member(player, "attribs").Remove("former_names")
                  : (void)Member(player, "attribs").Set("former_names", names);
}

bool Players::IsTheirs(const Json& player, const std::string& device)
{
    if (player.IsNull() || IsMadeUp(player)) return false;
    const Json& devices = player["devices"];
    return !devices.IsList() || Contains(devices.AllItems(), Json(device));
}

Json Players::RefuseStranger(const Call& call, Json extra)
{
    if (Owners::IsSignedOut(call.player, call.device)) extra.Set("has_new_password", true);
    return Refuse(-420, "E_ILLEGAL_LOGIN", "Sign in through the social network to play with this account here.",
                  std::move(extra));
}

static constexpr const char* visited = "visited";

std::optional<int64_t> Players::LastStart(const Json& player)
{
    return player.Has(visited) ? std::optional(player[visited].Int64()) : std::nullopt;
}

std::optional<int64_t> Players::LastVisit(Documents& documents, const Json& player)
{
    if (const std::optional<int64_t> start = LastStart(player)) return start;
    const Json& save = ReadPartOf(documents, player, "states")["latest"]["summary"];
    const std::optional<DateTime> saved = DateTime::Parse(save["time"].Text());
    return saved ? std::optional(saved->UnixSeconds()) : std::nullopt;
}
void Players::NoteVisit(Json& player) { player.Set(visited, Now()); }

/// Turns an address into one of a million numbers. Thousands of addresses have the same one, but hardly ever two whose
/// players meet.
double Players::HomeAt(const std::string& address)
{
    constexpr size_t digits = 5;
    constexpr int hexadecimal = 16;
    return static_cast<double>(std::stoul(Hidden(address).substr(0, digits), nullptr, hexadecimal));
}

static constexpr const char* home = "home";

void Players::NoteHome(Json& player, const std::string& address)
{
    if (!address.empty()) player.Set(home, HomeAt(address));
}

double Players::HomeOf(const Json& player) { return player.Has(home) ? player[home].Double() : HomeAt(IdOf(player)); }

Share Players::ShareOf(Documents& documents, const std::string& sender, size_t size)
{
    const Json* player = Read(documents, sender);
    return {sender, size, player ? HomeOf(*player) : HomeAt(sender)};
}

bool Players::MakeRoomIn(Documents& documents, Json& waiting, size_t most)
{
    if (waiting.Count() < most) return false;
    std::vector<Share> shares;
    for (const auto& [name, request] : waiting.AllMembers())
        shares.push_back(ShareOf(documents, request.Has("from") ? request["from"].Text()
                                            : request.Has("by") ? request["by"].Text()
                                                                : name));
    const std::string first = waiting.AllMembers()[*FirstOfMost(shares)].first;
    return waiting.Remove(first);
}

/// Removes the gold from a summary like "12|3400|15|...", which tells others the player's level and show.
static std::string WithoutGold(const std::string& summary)
{
    constexpr size_t gold = 1;
    std::vector<std::string> fields = Text::Split(summary, "|");
    if (fields.size() > gold) fields[gold].clear();
    return Text::Join(fields, "|");
}

Json Players::Shown(const Json& player)
{
    Json attributes = Shortened(Public::SeenIn(Public::Of::Players, player["attribs"]), Limits::shownAttributes);
    for (const char* name : {"name", "first_name"})
        if (attributes.Has(name)) attributes.Set(name, DisplayedName(player));
    if (const std::string& summary = attributes["customData"].Text(); !summary.empty())
        attributes.Set("customData", WithoutGold(summary));
    return Reply({{"attribs", std::move(attributes)}, {"profile_scores", Public::ScoresIn(player["profile_scores"])}});
}

Json Players::Flat(const Json& player)
{
    // Accounts without a user name are identified by their device.
    const char* mode = player["attribs"]["username"].IsNull() ? "guest" : "username";
    const Json shown = Shown(player);
    Json flat = Json::Members{{"mode", mode}, {"id", player["attribs"][IdAttribute(mode)]}};
    flat.Set("profile_scores", shown["profile_scores"]);
    for (const auto& [name, value] : shown["attribs"].AllMembers())
        // adds all attributes, except those that identify the player
        if (name != IdAttribute(mode) && !flat.Has(name)) flat.Set(name, value);
    return flat;
}

Json Players::NameOf(const Json& player)
{
    const Json flat = Flat(player);
    Json name = Pick(flat, {"mode", "id"});
    if (flat.Has("name")) name.Set("name", flat["name"]); // the displayed name
    return name;
}

Json Players::SenderOf(const Json& player)
{
    Json sender = NameOf(player);
    sender.Set("attribs", Shown(player)["attribs"]);
    return sender;
}

}
