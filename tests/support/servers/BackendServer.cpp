/*
 * Answers the game's requests from players, groups, leagues and a catalogue held in memory, which
 * are also written as JSON files if a folder is given. The constructor loads what was kept and
 * then registers the routes. A request passes through For, which gathers its fields, takes m_lock
 * and completes the reply; AboutPlayer adds the search for the player, and ForPlayer the check of
 * his device and the saving after a POST. Operations and their helpers thus run one at a time and
 * rely on that lock, while AddPlayer, Player and PlayerCount take it themselves.
 */
#include "support/servers/BackendServer.h"

#include "backend/client/VXUser.h"
#include "engine/base/Random.h"
#include "engine/base/program/Log.h"
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"

#include <algorithm>

static constexpr const char *itemsFile = "items.json", *leaguesFile = "leagues.json";
static constexpr const char* timePattern = "yyyy-MM-dd HH:mm:ss zzz";

BackendServer::BackendServer(const BackendOptions& options)
    : StandInServer(StandInOptions{.port = options.port, .mostRemembered = options.mostRemembered}),
      m_folder(options.folder), m_isForDevelopment(options.isForDevelopment)
{
    // Load fills the members without taking m_lock, so it has to be done before the first route
    // can reach them.
    Load();
    ServeTime();
    ServeProfiles();
    ServeStorage();
    ServeScores();
    ServeItems();
    ServeMatches();
    ServeFriends();
    ServeGifts();
    ServeLeagues();
    ServeClans();
    ServeClanRoles();
    ServeGroups();
    ServeInbox();
    ServeSocialNetwork();
}

BackendServer::~BackendServer()
{
    // Must come first: the routes have captured this, and the members they use are destroyed
    // before the base class is.
    Stop();
    if (!m_folder.empty() && !KeptFiles::Finish()) Log::Error("Accounts couldn't be kept in " + m_folder);
}

// --- Operations

const std::string& BackendServer::Call::operator[](std::string_view field) const
{
    // A reference is returned, so a missing field needs an empty string that outlives the call. Of
    // fields with the same name the first one counts.
    static const std::string none;
    const auto found = std::ranges::find(fields, field, &std::pair<std::string, std::string>::first);
    return found == fields.end() ? none : found->second;
}

// Gathers fields by prefix and cuts it off: with "attrib:", the field "attrib:username" becomes
// "username". The values stay text.
Json BackendServer::Call::Named(const std::string& prefix) const
{
    Json found = Json::Object();
    for (const auto& [name, value] : fields)
        if (name.starts_with(prefix)) found.Set(name.substr(prefix.size()), value);
    return found;
}

int64_t BackendServer::Call::Number(std::string_view field, int64_t otherwise) const
{
    return Text::ToInt64((*this)[field]).value_or(otherwise);
}

Json BackendServer::Pick(const Json& from, const std::vector<std::string>& members)
{
    Json picked = Json::Object();
    // Every name asked for is set, even if from lacks it, so the reply has the same members each
    // time.
    for (const std::string& name : members) picked.Set(name, from[name]);
    return picked;
}

Json BackendServer::KeysOf(const Json& object)
{
    Json keys = Json::List();
    for (const auto& [key, value] : object.AllMembers()) keys.Add(key);
    return keys;
}

// Both ends are held within the list, and negative numbers count as 0. Of 45 items, start 40 with
// the usual 20 gives the last 5, and a start beyond the end gives none.
Json::Items BackendServer::Page(const Json::Items& all, const Call& call)
{
    constexpr int most = 20;
    const auto part = [&](size_t from, int count) {
        return std::min(all.size(), from + static_cast<size_t>(std::max(0, count)));
    };
    const size_t start = part(0, Text::ToInt(call["start"]).value_or(0));
    const size_t end = part(start, Text::ToInt(call["limit"]).value_or(most));
    return {all.begin() + static_cast<ptrdiff_t>(start), all.begin() + static_cast<ptrdiff_t>(end)};
}

// Once the list is full, the oldest items at its end fall out. A member that Member has just
// created is an object; the assignment at the end makes it a list.
void BackendServer::PutFirst(Json& list, Json item, size_t most)
{
    Json::Items items{std::move(item)};
    for (const Json& older : list.AllItems())
        if (items.size() < most) items.push_back(older);
    list = std::move(items);
}

// Sets the status itself, which is how For knows not to add "ok".
Json BackendServer::Refuse(int code, const char* name, const std::string& message, Json extra)
{
    Json error = Json::Members{{"code", code}, {"code_str", name}, {"message", message}};
    if (!extra.IsNull()) error.Set("extra_data", std::move(extra));
    return Json::Members{{"status", "error"}, {"error", std::move(error)}};
}

void BackendServer::For(const std::string& route, Operation operation)
{
    const size_t path = route.find(' ') + 1;
    On(route.substr(0, path) + "/v1/app/*/" + route.substr(path),
       [this, operation = std::move(operation)](const StandInRequest& request) {
           // The first part is the app's, from the star added above. It is skipped, so parts[0]
           // belongs to the first star of the route as it was given.
           Call call{request.Fields(), {request.parts.begin() + 1, request.parts.end()}};
           const std::string key = request.headers.Get("Device-Key");
           // Only a hash of the key goes further, so that is what Trust stores with the player.
           // Without the header the device stays empty.
           if (!key.empty()) call.device = Encoding::ToHex(Digest::Sha256(key));
           // Held until the reply is written out, so operations may keep pointers into m_players
           // and m_groups while they run, but not beyond.
           std::lock_guard guard(m_lock);
           Json reply = operation(call);
           if (!reply.Has("status")) reply.Set("status", "ok");
           return StandInReply::Json(reply.Write());
       });
}

void BackendServer::ForDevelopers(const std::string& route, Operation operation)
{
    // The route is registered anyway but answers with a refusal; the real operation is dropped.
    if (!m_isForDevelopment)
        operation = [](Call&) { return Refuse(-420, "E_NOT_ALLOWED", "Only a development server does that."); };
    For(route, std::move(operation));
}

void BackendServer::AboutPlayer(const std::string& route, Operation operation)
{
    For(route, [this, operation = std::move(operation)](Call& call) {
        Json* player = Find(call.parts[0], call.parts[1]);
        if (!player) return Refuse(-10001, "E_NO_PROFILE", "There is no such profile.");
        // The player is given when a Call is made, so a new one is built around him. The old one's
        // fields and parts are moved out and mustn't be read afterwards.
        Call about{std::move(call.fields), std::move(call.parts), *player, std::move(call.device)};
        return operation(about);
    });
}

void BackendServer::ForPlayer(const std::string& route, Operation operation)
{
    const bool isWrite = route.starts_with("POST");
    AboutPlayer(route, [this, isWrite, operation = std::move(operation)](Call& call) {
        if (!IsTheirs(call.player, call.device))
            return Refuse(-420, "E_ILLEGAL_LOGIN", "Sign in through the social network to play as him on this device.");
        Json reply = operation(call);
        // Saves even if the operation refused. An operation behind a GET that changes the player
        // has to call Keep itself.
        if (isWrite) Keep(call.player);
        return reply;
    });
}

// Tells whether a request with this "once" was carried out before, so that a repeated one needn't
// act twice. Without that field nothing counts as done. NoteDone has to be called for it to be
// remembered.
bool BackendServer::WasDone(const Call& call)
{
    const Json::Items& done = call.player["done"].AllItems();
    return !call["once"].empty() && std::ranges::count(done, Json(call["once"])) > 0;
}

void BackendServer::NoteDone(Call& call)
{
    // Only the newest 100 are remembered; an older one would count as new again.
    if (!call["once"].empty()) PutFirst(Member(call.player, "done"), call["once"], 100);
}

// Made-up players belong to no device. A player without devices is open to every one, until Trust
// adds the first; then only those in the list count.
bool BackendServer::IsTheirs(const Json& player, const std::string& device)
{
    if (player["isMadeUp"].Bool()) return false;
    const Json::Items& devices = player["devices"].AllItems();
    return devices.empty() || std::ranges::count(devices, Json(device)) > 0;
}

void BackendServer::Trust(Json& player, const std::string& device)
{
    Json devices = player["devices"].IsList() ? player["devices"] : Json::List();
    // An empty device must not be added: the list would no longer be empty, and IsTheirs would
    // then accept any request without a key.
    if (device.empty() || std::ranges::count(devices.AllItems(), Json(device)) > 0) return;
    devices.Add(device);
    player.Set("devices", std::move(devices));
}

// --- Accounts

static std::string Shared(const std::string& folder, const char* name) { return folder + "/shared/" + name; }
static std::string Groups(const std::string& folder) { return folder + "/groups"; }

std::string BackendServer::IdAttribute(const std::string& mode) { return VXUser::getModeForService(mode); }

Json* BackendServer::Find(const std::string& mode, const std::string& id) { return FindBy(IdAttribute(mode), id); }

// Goes through all players and returns the first match, ignoring case. An empty value is turned
// away at once, so a missing name or id finds nobody. The pointer leads into m_players and is good
// only under the lock.
Json* BackendServer::FindBy(const std::string& attribute, const std::string& value)
{
    if (value.empty()) return nullptr;
    for (auto& [id, player] : m_players)
        if (Text::EqualsIgnoringCase(player["attribs"][attribute].Text(), value)) return &player;
    return nullptr;
}

// The player is in m_players at once but not yet in a file; the caller fills him in and then calls
// Keep.
Json& BackendServer::MakePlayer()
{
    const std::string id = NewId();
    Json& player = m_players[id];
    player = Json::Members{{"vantorix_id", id}, {"joined", TimeText()}};
    for (const char* part : {"attribs", "profile_scores", "currencies", "states"}) Member(player, part);
    return player;
}

// Only these four attributes must be unique. One that isn't among the given attributes is no
// obstacle, as FindBy finds nobody for an empty value.
bool BackendServer::AreFree(const Json& attributes, const Json* player)
{
    for (const char* name : {"username", "fbid", "googleid", "twitterid"}) {
        const Json* other = FindBy(name, attributes[name].Text());
        if (other && other != player) return false;
    }
    return true;
}

void BackendServer::SetAttributes(Json& player, const Json& attributes)
{
    for (const auto& [name, value] : attributes.AllMembers()) Member(player, "attribs").Set(name, value);
}

bool BackendServer::IsPrivate(const std::string& attribute)
{
    // "customData" tells how much gold he has.
    static constexpr const char* kinds[] = {"email",    "token",     "deviceid",  "device_id", "fbid",
                                            "fb_id",    "gp_id",     "googleid",  "apple_id",  "twitterid",
                                            "latitude", "longitude", "customdata"};
    // Compared in lower case and by parts of the name, so "pushToken" is private because of
    // "token". The kinds above must therefore be in lower case themselves.
    const std::string name = Text::ToLower(attribute);
    return std::ranges::any_of(kinds, [&](const char* kind) { return Text::Contains(name, kind); });
}

Json BackendServer::Shown(const Json& player)
{
    Json attributes = Json::Object();
    for (const auto& [name, value] : player["attribs"].AllMembers())
        if (!IsPrivate(name)) attributes.Set(name, value);
    return Reply({{"attribs", std::move(attributes)}, {"profile_scores", player["profile_scores"]}});
}

void BackendServer::Notify(Json& player, Json message)
{
    constexpr size_t most = 200;
    Json& waiting = Member(player, "messages");
    // Member creates what is missing as an object, and messages need a list.
    if (!waiting.IsList()) waiting = Json::List();
    // When 200 are waiting, new messages are dropped and the old ones stay, the opposite of
    // PutFirst.
    if (waiting.Count() < most) waiting.Add(std::move(message));
    Keep(player);
}

void BackendServer::AddPlayer(const NewPlayer& added)
{
    std::lock_guard guard(m_lock);
    // A player who is there already, perhaps loaded from the folder, stays as he is, with all he
    // has gained since.
    if (FindBy("username", added.attributes["username"].Text())) return;
    Json& player = MakePlayer();
    SetAttributes(player, added.attributes);
    player.Set("profile_scores", added.scores);
    player.Set("isMadeUp", added.isMadeUp);
    for (const auto& [key, text] : added.save.AllMembers())
        Member(Member(player, "states"), "latest").Set(key, Reply({{"value", text}, {"time", TimeText()}}));
    Keep(player);
}

Json BackendServer::Player(const std::string& userName) const
{
    std::lock_guard guard(m_lock);
    // FindBy isn't const, but nothing is changed through the pointer. The player is returned as a
    // copy, since the lock ends with this method.
    const Json* player = const_cast<BackendServer*>(this)->FindBy("username", userName);
    return player ? *player : Json();
}

size_t BackendServer::PlayerCount() const
{
    std::lock_guard guard(m_lock);
    return m_players.size();
}

// Without a folder nothing is read, and all starts empty. A list that can't be read becomes an
// empty one, and a player or group that can't be read is passed over.
void BackendServer::Load()
{
    for (auto [list, name] : {std::pair(&m_catalogue, itemsFile), {&m_leagues, leaguesFile}})
        if (!m_folder.empty())
            *list = KeptFiles::Read(Shared(m_folder, name), [](const std::string& text) {
                        return Json::Parse(text);
                    }).value_or(Json::List());
    if (m_folder.empty()) return;
    for (auto [all, folder, id] :
         {std::tuple(&m_players, m_folder, "vantorix_id"), {&m_groups, Groups(m_folder), "id"}})
        for (const std::string& name : Files::List(folder)) {
            // The folder of the players also holds the folders "groups" and "shared", which the
            // ending keeps out.
            auto one = name.ends_with(".json") ? KeptFiles::Read(folder + "/" + name, Json::ParseObject) : std::nullopt;
            // The key is the id inside the file, not the file's name. Keep and KeepGroup name
            // files by the same id, so the next change goes to the same file.
            if (one) (*all)[(*one)[id].Text()] = std::move(*one);
        }
}

void BackendServer::KeepCatalogue() const
{
    if (!m_folder.empty()) KeptFiles::Write(Shared(m_folder, itemsFile), m_catalogue.Write());
}

// Writes the whole player anew each time, so it belongs after the last change of an operation.
void BackendServer::Keep(const Json& player) const
{
    if (!m_folder.empty()) KeptFiles::Write(m_folder + "/" + player["vantorix_id"].Text() + ".json", player.Write());
}

// Takes an id and not the group, because the group may be gone: one that is no longer in m_groups
// has its file deleted. It must therefore be removed there before this is called.
void BackendServer::KeepGroup(const std::string& id) const
{
    if (m_folder.empty()) return;
    const std::string file = Groups(m_folder) + "/" + id + ".json";
    const auto group = m_groups.find(id);
    group == m_groups.end() ? KeptFiles::Delete(file) : KeptFiles::Write(file, group->second.Write());
}

// Finds a member to be changed and creates it as an empty object if it is missing, so calls can be
// nested down a path. The const_cast is sound because object itself may be changed.
Json& BackendServer::Member(Json& object, std::string_view name)
{
    const Json* found = object.Find(name);
    return found ? const_cast<Json&>(*found) : object.Set(name, Json::Object());
}

std::string BackendServer::TimeText(const DateTime& time) { return time.ToText(timePattern); }

std::string BackendServer::NewId() { return Encoding::ToHex(Random::Secret(16)); }
