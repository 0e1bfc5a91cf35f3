#include "server/GameServers.h"

#include "backend/clans/ClanTitle.h"
#include "backend/client/VXLeaderboard.h"
#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Pause.h"
#include "server/Rooms.h"
#include "server/WorkTime.h"
#include "server/accounts/Passwords.h"
#include "server/boards/LateScores.h"
#include "server/boards/Leagues.h"
#include "server/boards/Scores.h"
#include "server/boards/WrittenLeagues.h"
#include "server/clans/Groups.h"
#include "server/data/Database.h"
#include "server/data/OldFolder.h"
#include "server/items/Inventories.h"
#include "server/wars/Wars.h"

#include <filesystem>

using namespace Servers;

static Documents::Keys EndOf(const Json& document) { return {{"ends", document["expires"].Double()}}; }

/// Version of the keys by which documents are found. It must be raised when the keys change.
static constexpr int keysVersion = 15;
static const std::map<std::string, Documents::KeysOf> kinds = {
    {"player", Players::KeysOf},
    {"clan", Groups::KeysOf},
    {"item", [](const Json& item) { return Documents::Keys{{"name", item["name"].Text()}}; }},
    {"league group", Leagues::KeysOfGroup},
    {"chat password", ChatServer::KeysOfPassword},
    {"done",
     [](const Json& done) {
         const int64_t lasts = done["isSoon"].Bool() ? Limits::onceLastsSoon : Limits::onceLasts;
         return Documents::Keys{{"ends", done["time"].Double() + static_cast<double>(lasts)}};
     }},
    {"war", Wars::KeysOf},
    {"war side", Wars::KeysOfSide},
    {"late scores", LateScores::KeysOf},
    {"invite",
     [](const Json& invite) {
         Documents::Keys keys = EndOf(invite);
         keys.push_back({"from", invite["from"].Text()});
         return keys;
     }},
    {"wins seen", EndOf},
    {"left by clan", EndOf},
    {"told", EndOf},
    {"password", Passwords::KeysOf},
    {"sign-in", Passwords::KeysOfOpened},
    {"token", Passwords::KeysOfOpened},
    {"proof", Passwords::KeysOfOpened},
    {"former name", EndOf},
    {"sponsors", KeysOfSponsors}};

GameServers::GameServers(const ServerOptions& options)
    : m_folder(options.folder), m_documents(Database::Open(options.folder), kinds, keysVersion, options.isSound),
      m_operations(m_documents, options.isForDevelopment), m_chat(m_operations, options.linesASecond, options.talkers)
{
    if (!options.folder.empty()) {
        std::error_code isUnknown;
        const uintmax_t disk = std::filesystem::space(options.folder, isUnknown).capacity;
        m_operations.LeaveRoom(options.folder, std::min(Limits::spareRoom, disk / Limits::spareRoomPart));
        OldFolder::TakeOver(options.folder, m_documents);
        ReadLeagues(options.folder + "/shared/leagues.json");
    }
    // comes before all other duties, since these ask whether games could report what they know
    m_operations.OnTime([this](Documents& documents) { return Leagues::NoteReach(documents, m_line.HeardUntilNow()); });
    m_operations.Do([](Documents& documents) { return Passwords::BeginToAsk(documents), true; });
    m_documents.AllowOnly(Known::Kinds());
    m_documents.SetLongest("league_scores");
    ServeTime(m_operations);
    ServeProfiles(m_operations);
    ServeSaves(m_operations);
    ServeMessages(m_operations);
    m_operations.ForPlayer({"GET chat/user/*/*/join", Line("sess_id").Times(20)},
                           [this](Call& call) { return m_chat.InviteOf(call); });
    ServeInbox(m_operations, options.folder);
    ServeNews(m_operations, options.folder);
    ServeTicker(m_operations);
    ServePacks(m_operations, options.folder.empty() ? "" : options.folder + "/packs");
    ServeCodes(m_operations, options.folder.empty() ? "" : options.folder + "/codes");
    ServeSocialNetwork(m_operations);
    ServeWallets(m_operations);
    ServeScores(m_operations);
    ServeBoards(m_operations);
    ServeLeagues(m_operations);
    ServeSponsors(m_operations);
    // wars come before clans: a war that has ended is settled before made-up leaders remove members
    ServeWars(m_operations);
    ServeClans(m_operations);
    ServeRoles(m_operations);
    ServeGroups(m_operations);
    ServeLocks(m_operations);
    ServeItems(m_operations);
    ServeMatches(m_operations);
    ServeReports(m_operations, options.wantsReports, options.hearsReport);
    if (options.isForDevelopment) {
        // At rest: screens with friends, gifts, challenges and invitations. No game has asked for these yet.
        ServeFriends(m_operations);
        ServeGifts(m_operations);
        ServeChallenges(m_operations);
        ServeInvites(m_operations);
    }
    if (!m_folder.empty()) m_orders.emplace(m_folder, [this](const Orders::Order& order) { return CarryOut(order); });
    m_tidier = Database::TidyUp(options.folder);
    if (!m_folder.empty()) m_reader = std::jthread([this](const std::stop_token& stop) { LookAhead(stop); });
}

void GameServers::LookAhead(const std::stop_token& stop)
{
    Database::ReadOnce(stop, m_folder);
    constexpr std::chrono::milliseconds pause{1}; // leaves most of the time to requests
    try {
        for (const char* kind : {"clan", "player"}) {
            std::string last;
            const auto lookAtNext = [&](Documents& documents) { return documents.LookAhead(kind, last); };
            while (Pause(stop, pause) && m_operations.Do(lookAtNext)) {
            }
        }
    } catch (const std::exception& exception) {
        Log::Error(std::string("Lists take longer, since not all players can be read: ") + exception.what());
    }
}

/// Whether the request asks for a leaderboard and comes from an older game. These take every refusal for "there is no
/// such board", and pay the player first place. If they can't read the answer, they ask again.
static bool MisreadsRefusals(const HttpRequest& request)
{
    return Text::Contains(request.path, "/leaderboards") && !Text::Contains(request.query, VXLeaderboard::readsFinal);
}

HttpReply GameServers::Answer(const HttpRequest& request)
{
    HttpReply reply = AnswerOrRefuse(request);
    const bool isRefused = reply.isRefused || reply.status != 200;
    return isRefused && MisreadsRefusals(request) ? HttpReply{.status = 503, .body = "Ask again later."} : reply;
}

HttpReply GameServers::AnswerOrRefuse(const HttpRequest& request)
{
    const bool isClosed = !m_folder.empty() && Files::Exists(m_folder + "/maintenance");
    const std::string device = request.headers.Get("Device-Key");
    const bool isForGame = isClosed || !device.empty();
    if (isForGame && m_line.Hear(device, isClosed, SteadyTime())) m_operations.LookAgain();
    if (!isClosed || !request.path.starts_with("/v1/")) return m_operations.Answer(request);
    Json reply = Refuse(-500, "E_MAINTENANCE", "The servers are being serviced.");
    reply.Set("status", "maintenance");
    HttpReply refusal = HttpReply::Json(reply.Write());
    refusal.isRefused = true;
    return refusal;
}

Json GameServers::Player(const std::string& userName) const
{
    return m_operations.Do([&](Documents& documents) {
        const Json* player = Players::Find(documents, "username", userName);
        if (!player) return Json();
        Json whole = *player;
        for (const char* part : {"states", "history", "trail", "sponsors", "standings"})
            whole.Set(part, ReadPartOf(documents, *player, part));
        whole.Set("inbox", Players::InboxOf(documents, *player));
        whole.Set("messages", Players::MessagesOf(documents, *player));
        return whole;
    });
}

size_t GameServers::PlayerCount() const
{
    return m_operations.Do([](Documents& documents) { return documents.CountOf("player"); });
}

void GameServers::AddPlayer(const NewPlayer& added)
{
    m_operations.Do([&](Documents& documents) {
        if (!Players::AreFree(documents, added.attributes)) return false;
        Json& player = Players::Make(documents, added.attributes);
        player.Set("profile_scores", added.scores);
        player.Set("currencies", added.money);
        player.Set("isMadeUp", added.isMadeUp);
        if (added.isSignedIn) {
            player.Set("devices", Json::Items{"none yet"});
            Passwords::LeaveOpen(documents, added.attributes["fbid"].Text());
        }
        Json& save = Member(PartOf(documents, player, "states"), "latest");
        for (const auto& [key, text] : added.save.AllMembers())
            save.Set(key, Reply({{"value", text}, {"time", TimeText()}}));
        return true;
    });
}

void GameServers::AddClan(const NewClan& added)
{
    m_operations.Do([&](Documents& documents) {
        if (!documents.IdBy("clan", "name", Text::ToLower(added.name)).empty()) return false;
        Json& clan = Groups::Make(documents);
        for (const auto& [name, text] :
             {std::pair("name", &added.name), {"description", &added.description}, {"membership", &added.membership}})
            clan.Set(name, *text);
        clan.Set("attributes", added.attributes);
        clan.Set("isMadeUp", added.isMadeUp);
        if (added.isMadeUp) Member(clan, "attributes").Set("extras", std::string(ClanTitle::membersStartEvents));
        clan.Set("defenders", added.defenders);
        clan.Set("profile_scores", added.scores);
        clan.Set("min_member_count", 1);
        clan.Set("max_member_count", 30);
        for (size_t i = 0; i < added.members.size(); ++i) {
            constexpr size_t leaders = 3;
            const Json* member = Players::Find(documents, "username", added.members[i]);
            const char* role = i == 0 ? "owner" : i < leaders ? "co_leader" : "member";
            if (member) Member(clan, "members").Set(IdOf(*member), Json::Members{{"role", role}, {"since", Now()}});
        }
        return true;
    });
}

void GameServers::ReadLeagues(const std::string& path)
{
    if (!Files::Exists(path)) return SetLeagues(Json::List());
    const Result<std::string> text = Files::Read(path);
    Result<Json> leagues = text ? Json::Parse(*text) : Result<Json>(text.Why());
    if (leagues && !leagues->IsList()) leagues = Failure{"it isn't a list"};
    if (leagues) {
        TellOfSlips(path, *leagues);
        return SetLeagues(*leagues);
    }
    Log::Error(path + " can't be read, and the leagues stay as they were: " + leagues.Error());
}

void GameServers::SetLeagues(const Json& leagues)
{
    m_operations.Do([&](Documents& documents) {
        Leagues::Replace(documents, leagues);
        return true;
    });
    m_operations.LookAgain();
}

std::string GameServers::AddItem(Json item)
{
    return m_operations.Do([&](Documents& documents) { return Inventories::Enter(documents, std::move(item)); });
}

void GameServers::SetHighestScores(const std::string& version, const std::function<Json()>& find)
{
    m_operations.Do([&](Documents& documents) {
        Json& known = documents.Make("shared", highestScores);
        if (known["version"].Text() != version) known = Reply({{"version", version}, {"scores", find()}});
        return true;
    });
}
