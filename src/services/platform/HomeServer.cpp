#include "services/platform/HomeServer.h"

#include "engine/base/Fields.h"
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>

namespace {

struct Place
{
    std::string server, folder; // the folder that contains the data for this server; empty: the data folder itself
    std::vector<std::string> before = {};
    std::vector<std::string> lost = {}; // addresses from `before` at which another server runs now
    std::string account = {};
    std::string believed = {}; // the last address that may be the home server's new one, see Believe

    void Describe(Fields& f) { MEMBERS(f, server, folder, before, lost, account, believed); }
};

struct State
{
    Place home;
    std::string folder; // the folder of the server that the game uses now
};
State& Get()
{
    static auto& state = *new State;
    return state;
}

std::string File() { return Storage::PathOf("home-server.json"); }

void KeepHome() { KeptFiles::Write(File(), ToJson(Get().home).Write()); }

std::string FolderFor(const std::string& server)
{
    return "servers/" + Encoding::ToHex(Digest::Sha256(server)).substr(0, 16) + "/";
}

/// The folder also contains the player's login, and a small file that proves it.
void Use(const std::string& folder)
{
    const auto playback = [] { return Storage::PathOf(HomeServer::PathOf("playback")); };
    const std::string before = playback();
    Get().folder = folder;
    const bool isNew = !Storage::Exists(HomeServer::PathOf("Preferences.json"));
    if (isNew && Files::Exists(before)) KeptFiles::Write(playback(), Files::Read(before).ValueOr(""));
    Preferences::Use(HomeServer::PathOf("Preferences.json"));
}

}

std::string HomeServer::Here()
{
    const std::string& url = ServiceSettings::Get().backendUrl;
    const size_t name = url.find("//");
    return name == url.npos ? "" : Text::ToLower(Text::Split(url.substr(name + 2), "/").front());
}

std::string HomeServer::Home() { return Get().home.server; }

std::vector<std::string> HomeServer::Addresses()
{
    std::vector<std::string> addresses = Get().home.before;
    if (!Home().empty()) addresses.insert(addresses.begin(), Home());
    return addresses;
}

bool HomeServer::IsHere()
{
    return std::ranges::count(Addresses(), Here()) > 0 && std::ranges::count(Get().home.lost, Here()) == 0;
}

const std::string& HomeServer::Account() { return Get().home.account; }
std::string HomeServer::PathOf(const std::string& name) { return Get().folder + name; }

void HomeServer::Enter()
{
    Get().home = KeptFiles::ReadRecord<Place>(File()).value_or(Place());
    if (!Get().home.folder.empty()) Use(Get().home.folder);
    const std::string here = Here(), own = FolderFor(here);
    const bool wasLeft = Home().empty() && Storage::Exists(own + "Preferences.json");
    if (!here.empty() && !IsHere() && (wasLeft || !Home().empty())) Use(own);
}

void HomeServer::Believe()
{
    Get().home.believed = Here();
    KeepHome();
}

void HomeServer::Settle(const std::string& account)
{
    Place& home = Get().home;
    if (Home().empty() && Get().folder.empty()) home.server = Here();
    if (account == Account()) std::erase(home.lost, Here()); // the home server is at this address again
    const bool hasMoved = home.believed == Here() && (Account().empty() || account == Account());
    if (!IsHere() && !hasMoved) return;
    home.account = account;
    home.before = Addresses();
    std::erase(home.before, Here());
    std::erase(home.lost, Here());
    home.server = Here();
    KeepHome();
}

void HomeServer::Leave()
{
    const bool isElsewhere = IsHere() && Addresses().size() > Get().home.lost.size() + 1;
    if (isElsewhere) {
        Get().home.lost.push_back(Here());
        KeepHome();
    }
    if (isElsewhere || (Home().empty() && Get().folder.empty())) Use(FolderFor(Here()));
}

bool HomeServer::Return()
{
    if (!IsHere() || Get().folder == Get().home.folder) return false;
    Use(Get().home.folder);
    return true;
}
