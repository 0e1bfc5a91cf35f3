#include "player/save/PlayersHere.h"

#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/bytes/Encoding.h"
#include "player/save/GameSettingsData.h"
#include "player/save/ReplacedSaves.h"
#include "player/save/SyncInfo.h"
#include "services/platform/HomeServer.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <map>
#include <ranges>
#include <string_view>

namespace PlayersHere {
namespace {

constexpr const char *networkKey = "SignedInAs", *leftKey = "LeftAt", *nameKey = "ZUV_UserName",
                     *playerKey = "PlaysHere", *guest = "guest", *ending = ".json";

/// Beside its settings, see GameSettingsData: what begins so is no player's.
constexpr std::string_view ofDevice[] = {
    // how it shows, sounds and is played on
    "Language", "IsFullscreen", "MusicEnabled", "MusicVolume", "SoundsEnabled", "SoundsVolume", "PlaysWithFingers",
    "gp_",
    // what its owner has agreed to, and how the game has come here
    "EulaAccepted", "ReportsConsent", "HasRate", "first", "Ossine", "OSSINE", "STARTER_PACK_OSSINE", "OfferWall",
    "LocalMp.", "qv_", "Cheat_",
    // who logs in
    "QV_AM_"};

bool IsOfDevice(const std::string& key)
{
    return GameSettingsData::IsKey(key) ||
           std::ranges::any_of(ofDevice, [&](std::string_view beginning) { return key.starts_with(beginning); });
}

std::string Folder() { return HomeServer::PathOf("players"); }
/// For any id that a server may give.
std::string FileOf(const std::string& id) { return Storage::PathOf(Folder() + "/" + Encoding::ToUrl(id) + ending); }

int64_t Now() { return DateTime::UtcNow().UnixMilliseconds(); }

/// A section of the save that is one text.
std::string TextIn(const std::string& section) { return Json::Parse(section).ValueOr(section).Text(); }

/// What the preferences that are kept of a player say; without an id where no account is among them.
Player In(const std::function<std::string(const char* key)>& kept)
{
    SyncInfo account;
    (void)account.Load(TextIn(kept(SyncInfo::saveKey)));
    return {.id = account.uniqueID,
            .isGuest = account.uniqueID.empty(),
            .userName = account.userName,
            .name = TextIn(kept(nameKey)),
            .networkId = kept(networkKey)};
}

/// Each guest has a place of their own, which is noted before anything lies there.
std::string PlaceOfGuest()
{
    if (Preferences::GetText(playerKey).empty()) {
        Preferences::SetText(playerKey, guest + std::to_string(Now()));
        Preferences::Save();
    }
    return Preferences::GetText(playerKey);
}

Json Read(const std::string& id) { return KeptFiles::Read(FileOf(id), Json::ParseObject).value_or(Json()); }

bool Keep(const std::string& id, Json player)
{
    player.Set(leftKey, Now());
    KeptFiles::Write(FileOf(id), player.Write());
    return KeptFiles::Finish();
}

/// Takes all that belongs to the player out of the preferences.
Json Exchange(const Json& coming)
{
    return Preferences::Exchange([](const std::string& key) { return !IsOfDevice(key); }, coming);
}

}
}

/// An account that no server has let in yet is known by where it is kept.
PlayersHere::Player PlayersHere::Current()
{
    Player player = In([](const char* key) { return Preferences::GetText(key); });
    if (player.id.empty()) player.id = PlaceOfGuest();
    return player;
}

bool PlayersHere::IsBeforeHis() { return Preferences::GetTextBefore(playerKey) == Preferences::GetText(playerKey); }

void PlayersHere::NoteNetwork(const std::string& id)
{
    if (!id.empty()) Preferences::SetText(networkKey, id);
}

std::vector<PlayersHere::Player> PlayersHere::WhoMayBe(const std::string& network)
{
    const Player current = Current();
    if (current.networkId == network) return {};
    std::map<int64_t, Player, std::greater<>> others;
    for (const std::string& name : Storage::List(Folder())) {
        if (!name.ends_with(ending)) continue;
        const std::string id = Encoding::FromUrl(name.substr(0, name.size() - std::strlen(ending)));
        const Json kept = Read(id);
        Player player = In([&](const char* key) { return kept[key].Text(); });
        player.id = id;
        if (id != current.id && !kept.IsNull() && (player.networkId.empty() || player.networkId == network))
            others[kept[leftKey].Int64()] = std::move(player);
    }
    return {std::views::values(others).begin(), std::views::values(others).end()};
}

/// Where the disk refuses it, a new file is given up, or it would lie there beside the guest's later account. An older
/// file stays: if the disk has refused the save since the player came, it is all that the disk has of them.
bool PlayersHere::CanLeave()
{
    const Json own = Exchange({});
    Exchange(own);
    const std::string id = Current().id, file = FileOf(id);
    const bool isNew = !Files::Exists(file);
    if (Keep(id, own)) return true;
    if (isNew) {
        KeptFiles::Delete(file);
        (void)KeptFiles::Finish();
    }
    return false;
}

/// The player who leaves is kept first, so that nothing is lost if the game ends meanwhile. A player who takes another
/// save of their own in place of this one begins with nothing, too.
void PlayersHere::Change(const std::string& player)
{
    const std::string leaving = Current().id;
    if (player == leaving) ReplacedSaves::Keep(); // of one who waits, a copy there would be offered to other guests
    const Json own = Exchange(player == leaving ? Json() : Read(player));
    if (player != leaving) Keep(leaving, own);
    Preferences::SetText(playerKey, player);
    Preferences::Save();
    Arrive();
}

/// Deletes what has waited once it lies in the preferences: a guest's place may later belong to an account.
void PlayersHere::Arrive()
{
    const std::string waiting = FileOf(Preferences::GetText(playerKey));
    if (Files::Exists(waiting) && KeptFiles::Finish()) KeptFiles::Delete(waiting);
}
