#include "services/platform/ServerKeys.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/WebAddress.h"
#include "engine/net/WebHeaders.h"
#include "services/platform/Device.h"
#include "services/platform/HomeServer.h"

#include <algorithm>
#include <set>

namespace {

struct ShownKeys
{
    // the key by which the server may still know this device from earlier, which is then sent instead of the present
    // key; empty: the present key is sent
    std::string earlier;
    std::set<std::string> shown; // earlier keys that were sent to the server, so that each is tried only once
};
ShownKeys& Keys()
{
    static auto& state = *new ShownKeys;
    return state;
}

std::string KeyFor(const std::string& server)
{
    return Encoding::ToHex(Digest::HmacSha256(server, Device::Secret())).substr(0, 32);
}
std::string OwnKey() { return KeyFor(HomeServer::CurrentAddress()); }

bool Show(const std::string& key)
{
    Keys().earlier = Keys().shown.insert(key).second ? key : "";
    return !Keys().earlier.empty();
}

}

void ServerKeys::AddTo(WebHeaders& headers)
{
    const std::string& earlier = Keys().earlier;
    headers.Add("Device-Key", earlier.empty() ? OwnKey() : earlier);
    if (!earlier.empty()) headers.Add("Next-Device-Key", OwnKey());
}

std::string ServerKeys::Proof(const std::string& known, const std::string& address, const std::string& own)
{
    // The proof contains only the name of the server's host, since web servers in between don't pass the port on. On
    // this machine, it also contains the port, since another port may belong to another server.
    const std::optional<WebAddress> parts = WebAddress::Parse("http://" + address);
    const std::string name = parts && !parts->IsThisMachine() ? parts->host : address;
    return Encoding::ToHex(Digest::HmacSha256(Text::ToLower(name) + " " + own, known));
}

/// Returns the key by which the server knows this device, if that isn't the key for the server's current address. The
/// server must have proven that it knows the returned key; otherwise, returns an empty text.
static std::string ProvenKey(const Json& proofs)
{
    const auto hidden = [](const std::string& key) { return Encoding::ToHex(Digest::Sha256(key)); };
    // Tries this device's keys for all addresses of the home server, since the server's data may have been copied from
    // a server at any of these addresses.
    std::vector<std::string> keys = HomeServer::Addresses();
    std::ranges::transform(keys, keys.begin(), KeyFor);
    keys.push_back(Device::OldestKey());
    std::erase(keys, OwnKey());
    for (const std::string& key : keys) {
        const Json proof = ServerKeys::Proof(hidden(key), HomeServer::CurrentAddress(), hidden(OwnKey()));
        if (!key.empty() && std::ranges::count(proofs.AllItems(), proof) > 0) return key;
    }
    return {};
}

bool ServerKeys::UseKnownKey(const Json& proofs)
{
    const std::string key = ProvenKey(proofs);
    return !key.empty() && Show(key);
}

bool ServerKeys::UseOldestKey()
{
    const bool isHome = HomeServer::Home().empty() || HomeServer::IsCurrent();
    return isHome && !Device::OldestKey().empty() && Show(Device::OldestKey());
}

void ServerKeys::HandleLoginAnswer(const Json& login)
{
    const bool isChanged = login["knows_next_key"].Bool();
    const std::string other = isChanged ? std::exchange(Keys().earlier, {}) : ProvenKey(login["known"]);
    if (!other.empty() && other != Device::OldestKey()) HomeServer::AcceptAsHome();
}
