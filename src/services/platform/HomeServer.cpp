#include "services/platform/HomeServer.h"

#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "services/platform/HomeRecord.h"
#include "services/utilities/ServiceSettings.h"

#include <utility>

namespace {

struct State
{
    HomeRecord home;
    std::string folder; // the folder whose data the game uses at the moment
};
State& Get()
{
    static auto& state = *new State;
    return state;
}

std::string File() { return Storage::PathOf("home-server.json"); }

void Keep(const HomeRecord& home)
{
    if (std::exchange(Get().home, home) != home) KeptFiles::Write(File(), ToJson(home).Write());
}

/// Makes the game use the player's data in this folder. The data includes the login and the file "playback", which
/// proves that the login wasn't copied from another device; a new folder gets a copy of that file. Returns false if the
/// game uses this folder already.
bool Use(const std::string& folder)
{
    if (folder == Get().folder) return false;
    const auto playback = [] { return Storage::PathOf(HomeServer::PathOf("playback")); };
    const std::string before = playback();
    Get().folder = folder;
    const bool isNew = !Storage::Exists(HomeServer::PathOf("Preferences.json"));
    if (isNew && Files::Exists(before)) KeptFiles::Write(playback(), Files::Read(before).ValueOr(""));
    Preferences::Use(HomeServer::PathOf("Preferences.json"));
    return true;
}

}

std::string HomeServer::CurrentAddress()
{
    const std::string& url = ServiceSettings::Get().backendUrl;
    const size_t name = url.find("//");
    return name == url.npos ? "" : Text::ToLower(Text::Split(url.substr(name + 2), "/").front());
}

std::string HomeServer::Home() { return Get().home.server; }
std::vector<std::string> HomeServer::Addresses() { return Get().home.Addresses(); }
bool HomeServer::IsCurrent() { return Get().home.IsAt(CurrentAddress()); }
const std::string& HomeServer::Account() { return Get().home.account; }
std::string HomeServer::PathOf(const std::string& name) { return Get().folder + name; }

/// Chooses the player's data for the current server. The original data is used for a moment first: if the server's copy
/// is new, it takes over the file "playback" from the data that was used before.
void HomeServer::OnGameStart()
{
    Get().home = KeptFiles::ReadRecord<HomeRecord>(File()).value_or(HomeRecord());
    const HomeRecord& home = Get().home;
    Use(home.folder);
    Use(home.OnGameStart(CurrentAddress(),
                         Storage::Exists(HomeRecord::FolderOfCopyFor(CurrentAddress()) + "Preferences.json")));
}

void HomeServer::AcceptAsHome()
{
    HomeRecord home = Get().home;
    home.believed = CurrentAddress();
    Keep(home);
}

bool HomeServer::OnLogin(const std::string& account, const std::string& player)
{
    HomeRecord home = Get().home;
    const std::string folder = home.OnLogin(CurrentAddress(), account, player, Get().folder);
    Keep(home);
    return Use(folder);
}

void HomeServer::OnRefusal()
{
    HomeRecord home = Get().home;
    const std::string folder = home.OnRefusal(CurrentAddress(), Get().folder);
    Keep(home);
    Use(folder);
}
