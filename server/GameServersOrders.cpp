// What the operator asks of the running servers for a player: a new password, everything that they know, or to forget
// it.
#include "engine/data/Text.h"
#include "server/GameServers.h"
#include "server/accounts/Passwords.h"
#include "server/clans/Groups.h"
#include "server/reports/LogFiles.h"

#include <algorithm>

using namespace Servers;

Result<GameServers::NewPassword> GameServers::GiveNewPassword(const std::string& name)
{
    return m_operations.Do([&](Documents& documents) -> Result<NewPassword> {
        const Result<std::string> id = Players::Called(documents, name);
        if (!id) return id.Why();
        const Json& player = *Players::Read(documents, *id);
        std::vector<std::string> accounts = Players::NetworksOf(player);
        std::erase_if(accounts, [&](const std::string& each) { return Players::IsAnothers(documents, each, player); });
        if (accounts.empty())
            return Failure{name + " has never signed in with an own account, and plays only on the first device."};
        const std::string& account = accounts.front();
        return NewPassword{Passwords::GiveOnce(documents, account), Passwords::NameOf(documents, account)};
    });
}

void GameServers::EachAbout(
    const Known& player,
    const std::function<void(Documents& documents, const std::string& kind, const std::string& id)>& use)
{
    constexpr int64_t atOnce = 500; // documents that are looked at before other requests are answered
    int64_t last = 0;
    do {
        m_operations.Do([&](Documents& documents) {
            for (const auto& [kind, id] : documents.With(player.Marks(), last, atOnce)) use(documents, kind, id);
            return true;
        });
    } while (last > 0);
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
    EachAbout(known, [&](Documents& documents, const std::string& kind, const std::string& id) {
        const Json* document = documents.Find(kind, id);
        Json told = document ? known.ToldBy(kind, id, *document) : Json();
        if (!told.IsNull()) all[kind].push_back(std::move(told));
    });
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
    EachAbout(known, [&](Documents& documents, const std::string& kind, const std::string& id) {
        known.RemoveFrom(documents, kind, id);
        ++changed;
    });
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
