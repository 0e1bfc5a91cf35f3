// What the operator asks of the running servers for a player: a new password, everything that they know, or to forget
// it.
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "server/GameServers.h"
#include "server/accounts/Owners.h"
#include "server/accounts/Passwords.h"
#include "server/clans/Groups.h"
#include "server/data/Database.h"
#include "server/reports/LogFiles.h"

#include <algorithm>
#include <re2/re2.h>

using namespace Servers;

/// Returns the account that the operator names for a player. If nobody has an account with this name yet, the player
/// gets a new one.
static Result<std::string> AccountFor(Documents& documents, const std::string& player, const std::string& name)
{
    const Json account = Passwords::AccountNamed(documents, name);
    const std::string& id = account["id"].Text();
    const std::vector<std::string> players = Owners::PlayersWith(documents, id);
    if (Contains(players, player) && Owners::BelongsTo(documents, id, *Players::Read(documents, player))) return id;
    if (!players.empty() || Passwords::IsSet(documents, id))
        return Failure{"\"" + name + "\" is somebody else's account. Write a name with which nobody signs in yet"};
    Players::SetAttributes(*documents.Change("player", player), Json::Members{{"fbid", id}, {"FB_ID", id}});
    Passwords::LeaveOpen(documents, id, account["name"].Text());
    return id;
}

Result<GameServers::NewPassword> GameServers::GiveNewPassword(const std::string& name)
{
    return m_operations.Do([&](Documents& documents) -> Result<NewPassword> {
        const size_t slash = name.rfind('/');
        Result<std::string> id = Players::Called(documents, name);
        const bool saysAccount = !id && slash != std::string::npos;
        if (saysAccount) id = Players::Called(documents, name.substr(0, slash));
        if (!id) return id.Why();
        std::vector<std::string> claims = Owners::ClaimsTo(documents, *Players::Read(documents, *id));
        if (saysAccount) {
            const Result<std::string> named = AccountFor(documents, *id, name.substr(slash + 1));
            if (!named) return named.Why();
            claims = {*named};
        }
        if (claims.empty())
            return Failure{name + " has no account. Write \"" + name +
                           "/NAME\", with a name with which nobody signs in yet: it becomes " + name + "'s"};
        std::vector<std::string> choices;
        for (const std::string& account : claims)
            if (const std::string signsInAs = Passwords::NameOf(documents, account); !signsInAs.empty())
                choices.push_back("\"" + name + "/" + signsInAs + "\"");
        if (choices.size() > 1)
            return Failure{"somebody else has signed in on " + name + "'s device, too. Ask " + name +
                           " for the name with which they have always signed in, and write one of these in place of "
                           "the name: " +
                           Text::Join(choices, ", ")};
        Owners::GiveTo(*documents.Change("player", *id), claims.front());
        return NewPassword{Passwords::GiveOnce(documents, claims.front()),
                           Passwords::NameOf(documents, claims.front())};
    });
}

Result<void> GameServers::EachAbout(
    const Known& player,
    const std::function<void(Documents& documents, const std::string& kind, const std::string& id)>& use)
{
    std::vector<std::string> marks;
    for (const std::string& mark : player.Marks()) marks.push_back(RE2::QuoteMeta(mark));
    const RE2 anyMark(Text::Join(marks, "|"), RE2::Latin1);
    const auto isNamed = [&](const std::string& text) { return RE2::PartialMatch(text, anyMark); };
    // Reads all documents over a connection of its own, since nobody could be answered meanwhile. Servers without a
    // folder have only one connection.
    Result<Sqlite> own = Sqlite::Open(m_folder.empty() ? "" : Database::PathIn(m_folder));
    if (!own) return own.Why();
    int64_t last = 0;
    do {
        const Result<Documents::Names> found =
            m_folder.empty() ? m_operations.Do([&](Documents& documents) { return documents.Next(last, isNamed); })
                             : Documents::NextIn(*own, last, isNamed);
        if (!found) return found.Why();
        for (const auto& [kind, id] : *found)
            m_operations.Do([&](Documents& documents) { return use(documents, kind, id), true; });
    } while (last > 0);
    return {};
}

Result<Json> GameServers::TellAbout(const std::string& name)
{
    const Result<Json> player = m_operations.Do([&](Documents& documents) -> Result<Json> {
        const Result<std::string> id = Players::Called(documents, name);
        return id ? Result<Json>(*Players::Read(documents, *id)) : id.Why();
    });
    if (!player) return player;
    const Known known = m_operations.Do([&](Documents& documents) { return Known(documents, *player); });
    std::map<std::string, Json::Items> all;
    const Result<void> looked =
        EachAbout(known, [&](Documents& documents, const std::string& kind, const std::string& id) {
            const Json* document = documents.Find(kind, id);
            Json told = document ? known.ToldBy(kind, id, *document) : Json();
            if (!told.IsNull()) all[kind].push_back(std::move(told));
        });
    if (!looked) return looked.Why();
    if (!m_folder.empty())
        for (const std::string& line : LogFiles::LinesAbout(m_folder, Players::UserNamesOf(*player)))
            all["log"].push_back(line);
    Json::Members members;
    for (auto& [kind, told] : all) members.emplace_back(kind, std::move(told));
    return Json(std::move(members));
}

Result<int> GameServers::Forget(const std::string& name)
{
    const Result<Json> player = m_operations.Do([&](Documents& documents) -> Result<Json> {
        const Result<std::string> id = Players::Called(documents, name);
        if (!id) return id.Why();
        Groups::Leave(documents, *Players::Read(documents, *id));
        Json gone = *Players::Read(documents, *id);
        Players::KeepNamesFree(documents, gone);
        documents.Remove("player", *id); // first, so that no game writes anything new meanwhile
        return gone;
    });
    if (!player) return player.Why();
    const Known known = m_operations.Do([&](Documents& documents) { return Known(documents, *player); });
    int changed = 1;
    const Result<void> looked =
        EachAbout(known, [&](Documents& documents, const std::string& kind, const std::string& id) {
            known.RemoveFrom(documents, kind, id);
            ++changed;
        });
    if (!looked) return looked.Why();
    if (!m_folder.empty()) (void)LogFiles::LinesAbout(m_folder, Players::UserNamesOf(*player), true);
    return changed;
}

Result<std::string> GameServers::CarryOut(const Orders::Order& order)
{
    if (order.what == "new-password") {
        const Result<NewPassword> given = GiveNewPassword(order.name);
        if (!given) return given.Why();
        return "Tell " + order.name + ": sign in " + (given->name.empty() ? "" : "as \"" + given->name + "\" ") +
               "with the password " + given->password + ", which works once, and choose a new one.";
    }
    if (order.what == "tell") {
        const Result<Json> told = TellAbout(order.name);
        return told ? Result<std::string>(told->WriteIndented()) : told.Why();
    }
    if (order.what == "forget") {
        const Result<int> changed = Forget(order.name);
        return changed ? Result<std::string>(order.name + " is forgotten: " + std::to_string(*changed) +
                                             " entries were deleted or changed.")
                       : changed.Why();
    }
    return Failure{"The running servers don't know that order. Restart them."};
}
