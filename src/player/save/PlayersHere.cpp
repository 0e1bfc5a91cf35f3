#include "player/save/PlayersHere.h"

#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/bytes/Encoding.h"
#include "player/save/GameSettingsData.h"
#include "player/save/SyncInfo.h"
#include "services/analytics/Consent.h"
#include "services/platform/HomeServer.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <map>
#include <ranges>
#include <string_view>

namespace PlayersHere {
namespace {

constexpr const char *networkKey = "SignedInAs", *networkNameKey = "SignedInName", *beforeKey = "SignedInBefore",
                     *leftKey = "LeftAt", *nameKey = "ZUV_UserName", *playerKey = "PlaysHere", *guest = "guest",
                     *ending = ".json";

/// Preferences that belong to the device, not to a player: their keys begin with one of these texts, or are those of
/// GameSettingsData.
constexpr std::string_view ofDevice[] = {
    // display, sound and controls
    "Language", "IsFullscreen", "MusicEnabled", "MusicVolume", "SoundsEnabled", "SoundsVolume", "PlaysWithFingers",
    "gp_",
    // what the device's owner has accepted, and how the game was installed
    "EulaAccepted", "HasRate", "first", "Ossine", "OSSINE", "STARTER_PACK_OSSINE", "OfferWall", "LocalMp.", "qv_",
    "Cheat_",
    // data of the login
    "QV_AM_"};

std::string Folder() { return HomeServer::PathOf("players"); }
/// Returns the file for a player's data. The id in its name is encoded, since a server may choose any characters.
std::string FileOf(const std::string& id) { return Storage::PathOf(Folder() + "/" + Encoding::ToUrl(id) + ending); }

int64_t Now() { return DateTime::UtcNow().UnixMilliseconds(); }

/// Reads a section of the save that consists of a single text.
std::string TextIn(const std::string& section) { return Json::Parse(section).ValueOr(section).Text(); }

/// Reads a player's data from the preferences that `kept` returns. If they contain no account, the player's id is
/// empty.
Player ReadFromPreferences(const std::function<std::string(const char* key)>& kept)
{
    SyncInfo account;
    (void)account.Load(TextIn(kept(SyncInfo::saveKey)));
    const std::string chosen = TextIn(kept(nameKey));
    return {.id = account.uniqueID,
            .isGuest = account.uniqueID.empty(),
            .userName = account.userName,
            .name = chosen.empty() ? kept(networkNameKey) : chosen,
            .networkId = kept(networkKey),
            .networkBefore = kept(beforeKey),
            .xpLevels = TextIn(kept("Xp_Level"))};
}

/// Returns the id under which the current guest's data is kept. A new one is saved before anything is stored there.
std::string PlaceOfGuest()
{
    if (Preferences::GetText(playerKey).empty()) {
        Preferences::SetText(playerKey, guest + std::to_string(Now()));
        Preferences::Save();
    }
    return Preferences::GetText(playerKey);
}

Json Read(const std::string& id) { return KeptFiles::Read(FileOf(id), Json::ParseObject).value_or(Json()); }

bool StorePlayer(const std::string& id, Json player)
{
    player.Set(leftKey, Now());
    KeptFiles::Write(FileOf(id), player.Write());
    return KeptFiles::Finish();
}

/// Takes everything that belongs to the player out of the preferences and returns it. Then puts `coming` there, the
/// data of the next player.
Json ExchangePreferences(const Json& coming)
{
    return Preferences::Exchange([](const std::string& key) { return !IsOfDevice(key); }, coming);
}

/// Returns the players on this device who don't play now, the most recent one first.
std::vector<Player> Others()
{
    const std::string current = Current().id;
    std::map<int64_t, Player, std::greater<>> others;
    for (const std::string& name : Storage::List(Folder())) {
        if (!name.ends_with(ending)) continue;
        const std::string id = Encoding::FromUrl(name.substr(0, name.size() - std::strlen(ending)));
        const Json kept = Read(id);
        if (id == current || kept.IsNull()) continue;
        Player player = ReadFromPreferences([&](const char* key) { return kept[key].Text(); });
        player.id = id;
        others[kept[leftKey].Int64()] = std::move(player);
    }
    return {std::views::values(others).begin(), std::views::values(others).end()};
}

}
}

bool PlayersHere::IsOfDevice(const std::string& key)
{
    return GameSettingsData::IsKey(key) ||
           std::ranges::any_of(ofDevice, [&](std::string_view beginning) { return key.starts_with(beginning); });
}

/// Returns the current player. Without a confirmed account, the player is identified by the id under which the player's
/// data is stored.
PlayersHere::Player PlayersHere::Current()
{
    Player player = ReadFromPreferences([](const char* key) { return Preferences::GetText(key); });
    if (player.id.empty()) player.id = PlaceOfGuest();
    return player;
}

bool PlayersHere::WasCurrentBefore()
{
    return Preferences::GetTextBefore(playerKey) == Preferences::GetText(playerKey);
}

void PlayersHere::StoreNetworkId(const std::string& id, const std::string& name)
{
    if (id.empty()) return;
    if (const std::string before = Preferences::GetText(networkKey); !before.empty() && before != id)
        Preferences::SetText(beforeKey, before);
    Preferences::SetText(networkKey, id);
    Preferences::SetText(networkNameKey, name);
}

void PlayersHere::ForgetNetworkId()
{
    Preferences::SetText(networkKey, Preferences::GetText(beforeKey));
    Preferences::Delete(beforeKey);
}

std::vector<PlayersHere::Player> PlayersHere::PlayersOfNetwork(const std::string& network)
{
    std::vector<Player> players = Others();
    std::erase_if(players, [&](const Player& each) { return !each.networkId.empty() && each.networkId != network; });
    return players;
}

std::optional<PlayersHere::Player> PlayersHere::PlayerBefore()
{
    const std::vector<Player> players = Others();
    return players.empty() ? std::nullopt : std::optional(players.front());
}

/// Stores everything that belongs to the current player in a file, so that another player can take over; returns false
/// if the disk refuses. The current player then stays. So a file that is new is deleted, since this old copy could
/// later be taken for another player's data. A file that existed before stays, because it may be all that the disk has
/// of the player.
bool PlayersHere::StoreCurrent()
{
    const Json own = ExchangePreferences({});
    ExchangePreferences(own);
    const std::string id = Current().id, file = FileOf(id);
    const bool isNew = !Files::Exists(file);
    if (StorePlayer(id, own)) return true;
    if (isNew) {
        KeptFiles::Delete(file);
        (void)KeptFiles::Finish();
    }
    return false;
}

/// Changes from the current player to another. The current player's data is stored first, so that nothing is lost if
/// the game ends in between. If `player` is the current one, the save stays: after the login, it is compared with the
/// servers'.
void PlayersHere::ChangeTo(const std::string& player)
{
    const std::string leaving = Current().id;
    const Consent::Answer agreed = Consent::Get();
    if (player != leaving) StorePlayer(leaving, ExchangePreferences(Read(player)));
    Preferences::SetText(playerKey, player);
    Preferences::Save();
    if (Consent::Get() != agreed) Consent::OnChanged(Consent::Get()); // each player decides for themselves
    OnGameStart();
}

/// Deletes the stored file of the current player, whose data is in the preferences now. The file might later be taken
/// for that of another account.
void PlayersHere::OnGameStart()
{
    const std::string waiting = FileOf(Preferences::GetText(playerKey));
    if (Files::Exists(waiting) && KeptFiles::Finish()) KeptFiles::Delete(waiting);
}
