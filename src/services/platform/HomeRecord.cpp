#include "services/platform/HomeRecord.h"

#include "engine/base/Fields.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"

#include <algorithm>

void HomeRecord::Describe(Fields& f) { MEMBERS(f, server, folder, before, lost, account, believed); }

std::string HomeRecord::FolderOfCopyFor(const std::string& address)
{
    return "servers/" + Encoding::ToHex(Digest::Sha256(address)).substr(0, 16) + "/";
}

std::vector<std::string> HomeRecord::Addresses() const
{
    std::vector<std::string> addresses = before;
    if (!server.empty()) addresses.insert(addresses.begin(), server);
    return addresses;
}

bool HomeRecord::IsAt(const std::string& address) const
{
    return std::ranges::count(Addresses(), address) > 0 && std::ranges::count(lost, address) == 0;
}

std::string HomeRecord::OnGameStart(const std::string& address, bool hasCopy) const
{
    const bool isElsewhere = !address.empty() && !IsAt(address);
    return isElsewhere && (hasCopy || !server.empty()) ? FolderOfCopyFor(address) : folder;
}

/// Returns the folder whose data the player uses after a login: their own data at the home server, otherwise the data
/// that was `used` before. The server at `address` counts as the home server in two cases: if that is one of the home
/// server's known addresses, or if the server has proven that it knows this device and has the player's account.
std::string HomeRecord::OnLogin(const std::string& address, const std::string& itsAccount, const std::string& player,
                                const std::string& used)
{
    const bool isHomes = itsAccount == account;
    if (player.empty() || player == itsAccount || isHomes) {
        if (server.empty() && used.empty()) server = address;
        // the home server is at this address again, so the address no longer counts as lost
        if (isHomes) std::erase(lost, address);
        const bool hasMoved = believed == address && (account.empty() || isHomes);
        if (IsAt(address) || hasMoved) {
            before = Addresses();
            std::erase(before, address);
            std::erase(lost, address);
            server = address;
            account = itsAccount;
        }
    }
    return IsAt(address) ? folder : used;
}

/// Returns the folder whose data the player uses after the server at `address` has refused the player. The home server
/// may once have been at this address. If it has other addresses, too, a different server must have taken over this
/// one, and the player gets the copy for it.
std::string HomeRecord::OnRefusal(const std::string& address, const std::string& used)
{
    const bool isElsewhere = IsAt(address) && Addresses().size() > lost.size() + 1;
    if (isElsewhere) lost.push_back(address);
    return isElsewhere || (server.empty() && used.empty()) ? FolderOfCopyFor(address) : used;
}
