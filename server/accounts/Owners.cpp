#include "server/accounts/Owners.h"

#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "server/accounts/Players.h"

#include <algorithm>
#include <functional>
#include <set>

namespace Servers::Owners {

namespace {

constexpr int64_t day = 86400;

/// The player's accounts in the order in which they were linked. Each has its "id", the time "from" which it was linked
/// first, the seconds for which it "had" the player, and the time "since" when it has the player now. "on" is the
/// account that had let in the device where it was linked.
constexpr const char* linked = "linked";
/// By device: the account that has let it in; empty if none has.
constexpr const char* opened = "openedBy";
constexpr const char* signedOut = "signedOut";
constexpr size_t mostSignedOut = 100;

const std::string& PresentAccountOf(const Json& player) { return player["attribs"]["fbid"].Text(); }

auto IsOf(const std::string& account)
{
    return [&account](const Json& link) { return link["id"].Text() == account; };
}

Json::Items LinksOf(const Json& player)
{
    std::vector<std::string> accounts = FormerAccountsOf(player);
    if (const std::string& present = PresentAccountOf(player); !present.empty())
        accounts.insert(accounts.begin(), present);
    Json::Items links = player[linked].AllItems();
    std::erase_if(links, [&](const Json& link) { return !Contains(accounts, link["id"].Text()); });
    for (const std::string& account : accounts) // earlier versions haven't noted them
        if (std::ranges::none_of(links, IsOf(account))) links.push_back(Json::Members{{"id", account}, {"had", day}});
    return links;
}

/// Stores the links, and lists the accounts that the player has left among the attributes.
void SetLinks(Json& player, Json::Items links, const std::string& present)
{
    std::vector<std::string> former;
    for (const Json& link : links)
        if (link["id"].Text() != present) former.push_back(link["id"].Text());
    former.empty() ? (void)Member(player, "attribs").Remove(formerAccounts)
                   : (void)Member(player, "attribs").Set(formerAccounts, Text::Join(former, ","));
    player.Set(linked, std::move(links));
}

/// Whether another player has this account now.
bool IsAnothers(Documents& documents, const std::string& account, const Json& player)
{
    const std::string now = documents.IdBy("player", "fbid", account);
    return !now.empty() && now != IdOf(player);
}

/// Whether the account has had the player for a day or longer, until now.
bool HadForADay(const Json& player, const std::string& account)
{
    const Json::Items links = LinksOf(player);
    const auto link = std::ranges::find_if(links, IsOf(account));
    if (link == links.end()) return false;
    const int64_t since = link->Has("since") ? (*link)["since"].Int64() : Now();
    return (*link)["had"].Int64() + Now() - since >= day;
}

/// Whether the account has had the player for a day, and for longer than the player has gone on without it since.
bool HadForLongest(const Json& player, const std::string& account)
{
    const Json::Items links = LinksOf(player);
    const auto link = std::ranges::find_if(links, IsOf(account));
    return HadForADay(player, account) &&
           (!link->Has("until") || Now() - (*link)["until"].Int64() <= (*link)["had"].Int64());
}

/// Whether the servers can be sure that the account is the owner's. They can't if the first one had the player for less
/// than a day: either a friend had signed in there before the owner did, or the owner's first day was a friend's, too.
bool IsOwners(Documents& documents, const Json& player, const std::string& account)
{
    const std::vector<std::string> claims = ClaimsTo(documents, player);
    return !claims.empty() && claims.front() == account && (claims.size() == 1 || HadForADay(player, account));
}

/// Whether the account may sign out all of the player's devices: its owner's, or the present one if nobody knows whose
/// the player is. Then the others may sign in again. An owner may have begun anew with the account, too.
bool MaySignOut(Documents& documents, const Json& player, const std::string& account)
{
    const std::vector<std::string> claims = ClaimsTo(documents, player);
    if (claims.empty()) return AccountOf(documents, player) == account && HadForLongest(player, account);
    const bool isUnclear = !IsOwners(documents, player, claims.front());
    return IsOwners(documents, player, account) || (isUnclear && PresentAccountOf(player) == account &&
                                                    Contains(claims, account) && HadForADay(player, account));
}

/// Whether the account only had the player for less than a day, and the player has played on without it since. It was
/// perhaps a friend's, who wanted to see the game.
bool GoesOnWithout(const Json& player, const std::string& account)
{
    const Json::Items links = LinksOf(player);
    const auto link = std::ranges::find_if(links, IsOf(account));
    return link != links.end() && link->Has("until") && !HadForADay(player, account) &&
           Players::LastStart(player).value_or(0) > (*link)["until"].Int64();
}

/// Takes the right to act for the player from devices, and returns them.
Json::Items Dismiss(Json& player, const std::function<bool(const Json& device)>& isOver)
{
    Json::Items ended, devices;
    for (const Json& device : player["devices"].AllItems()) (isOver(device) ? ended : devices).push_back(device);
    if (ended.empty()) return ended;
    for (const Json& device : ended)
        for (const char* part : {opened, "leaving"}) Member(player, part).Remove(device.Text());
    // an account without any device would belong to the first one that logs in
    if (devices.empty()) devices.push_back("none");
    player.Set("devices", std::move(devices));
    return ended;
}

/// Ends what one account could do with the player.
void EndOpenedBy(Documents& documents, Json& player, const std::string& account)
{
    const std::string present = PresentAccountOf(player);
    const bool isOwners = IsOwners(documents, player, account), endsAll = MaySignOut(documents, player, account);
    Json::Items links = LinksOf(player);
    // with the account, those end that were linked on a device which it had let in
    std::set<std::string> over{account};
    for (const Json& link : links)
        if (isOwners || over.contains(link["on"].Text())) over.insert(link["id"].Text());
    if (present != account && over.contains(present))
        Players::SetAttributes(player, Json::Members{{"fbid", ""}, {"FB_ID", ""}});
    links = LinksOf(player);
    std::erase_if(links,
                  [&](const Json& link) { return link["id"].Text() != account && over.contains(link["id"].Text()); });
    SetLinks(player, std::move(links), PresentAccountOf(player));

    // A guest who has signed out ends nothing where the player began: the owner may have no account to sign in with.
    const bool endsFirst = !present.empty() || HadForLongest(player, account);
    const auto isOver = [&](const Json& device) {
        const Json& by = player[opened][device.Text()];
        if (!endsAll) return over.contains(by.Text());
        return endsFirst || by.IsNull() || !by.Text().empty();
    };
    Json::Items ended = Dismiss(player, isOver);
    if (ended.empty()) return;
    // those of earlier passwords, too: while the player is signed out, only known devices are let in again
    for (const Json& device : player[signedOut].AllItems())
        if (ended.size() < mostSignedOut && !Contains(ended, device)) ended.push_back(device);
    player.Set(signedOut, std::move(ended));
}

}

std::vector<std::string> FormerAccountsOf(const Json& player)
{
    return Text::SplitWithoutEmpty(player["attribs"][formerAccounts].Text(), ",");
}

std::vector<std::string> ClaimsTo(Documents& documents, const Json& player)
{
    std::vector<std::string> accounts;
    for (const Json& link : LinksOf(player))
        if (link["on"].Text().empty() && !IsAnothers(documents, link["id"].Text(), player))
            accounts.push_back(link["id"].Text());
    return accounts;
}

std::string AccountOf(Documents& documents, const Json& player)
{
    const std::vector<std::string> claims = ClaimsTo(documents, player);
    const Json::Items links = LinksOf(player);
    if (!claims.empty()) return claims.front();
    return links.empty() ? "" : links.front()["id"].Text();
}

std::vector<std::string> PlayersWith(Documents& documents, const std::string& account)
{
    constexpr int64_t most = 100;
    std::vector<std::string> players;
    for (const char* attribute : {"fbid", formerAccounts})
        for (std::string& player : documents.IdsWhere("player", {{attribute, "=", account}}, most))
            players.push_back(std::move(player));
    return players;
}

void GiveTo(Json& player, const std::string& account)
{
    Json::Items links = LinksOf(player);
    const auto found = std::ranges::find_if(links, IsOf(account));
    if (found == links.end()) return;
    found->Remove("on");
    found->Set("had", std::max((*found)["had"].Int64(), day)); // the operator is sure
    std::rotate(links.begin(), found, found + 1);
    SetLinks(player, std::move(links), PresentAccountOf(player));
}

void NoteLink(Json& player, const std::string& next, const std::string& device)
{
    const std::string present = PresentAccountOf(player);
    if (next == present) return;
    Json::Items links = LinksOf(player);
    if (const auto left = std::ranges::find_if(links, IsOf(present)); left != links.end()) {
        if (left->Has("since")) left->Set("had", (*left)["had"].Int64() + Now() - (*left)["since"].Int64());
        left->Remove("since");
        left->Set("until", Now());
    }
    const std::string first = links.empty() ? "" : links.front()["id"].Text();
    if (!next.empty())
        std::erase_if(links, [&](const Json& link) {
            const std::string& account = link["id"].Text();
            return account != first && account != next && link["had"].Int64() < day;
        });
    auto found = std::ranges::find_if(links, IsOf(next));
    if (found == links.end() && !next.empty()) {
        Json link = Json::Members{{"id", next}, {"had", 0}, {"from", Now()}};
        if (const std::string& by = player[opened][device].Text(); !by.empty() && by != next) link.Set("on", by);
        found = links.insert(links.end(), std::move(link));
    }
    if (found != links.end()) {
        found->Set("since", Now());
        found->Remove("until");
    }
    SetLinks(player, std::move(links), next);
}

void EndOpened(Documents& documents, const std::string& account)
{
    for (const std::string& player : PlayersWith(documents, account))
        EndOpenedBy(documents, *documents.Change("player", player), account);
}

void LetIn(Documents& documents, const std::string& account, const std::string& device)
{
    const std::string now = documents.IdBy("player", "fbid", account);
    for (const std::string& id : PlayersWith(documents, account)) {
        const Json& player = *Players::Read(documents, id);
        const bool isOwners = now.empty() && IsOwners(documents, player, account) && !GoesOnWithout(player, account);
        if (now == id || isOwners || IsSignedOut(player, device))
            Trust(*documents.Change("player", id), device, account);
    }
}

bool BelongsTo(Documents& documents, const std::string& account, const Json& player)
{
    const auto linkedAt = [&](const Json& each) {
        const Json::Items links = LinksOf(each);
        const auto link = std::ranges::find_if(links, IsOf(account));
        return link == links.end() ? Now() : (*link)["from"].Int64(); // 0: by an earlier version
    };
    const int64_t own = linkedAt(player);
    return std::ranges::none_of(PlayersWith(documents, account), [&](const std::string& id) {
        if (id == IdOf(player)) return false;
        const Json& other = *Players::Read(documents, id);
        const bool isSameTime = linkedAt(other) == own && PresentAccountOf(player) != account;
        return PresentAccountOf(other) == account || linkedAt(other) < own || isSameTime;
    });
}

void Trust(Json& player, const std::string& device, const std::string& account)
{
    Json devices = player["devices"].IsList() ? player["devices"] : Json::List();
    if (device.empty() || Contains(devices.AllItems(), Json(device))) return;
    devices.Add(device);
    player.Set("devices", std::move(devices));
    Member(player, opened).Set(device, account);
}

void TrustInPlaceOf(Json& player, const std::string& device, const std::string& before)
{
    if (!Players::IsTheirs(player, before) || Contains(player["devices"].AllItems(), Json(device))) return;
    const Json by = player[opened][before];
    Trust(player, device, by.Text());
    if (by.IsNull()) Member(player, opened).Remove(device);
}

void LetGo(Json& player, const std::string& device)
{
    constexpr int64_t lasts = 90 * 86400;
    Json& leaving = Member(player, "leaving");
    if (!leaving.Has(device)) leaving.Set(device, Now() + lasts);
}

void DropGone(Json& player)
{
    const Json leaving = player["leaving"];
    Dismiss(player,
            [&](const Json& device) { return leaving.Has(device.Text()) && leaving[device.Text()].Int64() <= Now(); });
}

void SignOutGuest(Json& player, const std::string& device)
{
    if (player[opened][device].Text().empty()) return;
    Dismiss(player, [&](const Json& each) { return each.Text() == device; });
}

std::vector<std::string> OwnDevicesOf(Documents& documents, const Json& player)
{
    const std::string account = AccountOf(documents, player);
    std::vector<std::string> devices;
    for (const Json& device : player["devices"].AllItems())
        if (const std::string& by = player[opened][device.Text()].Text(); by.empty() || by == account)
            devices.push_back(device.Text());
    return devices;
}

bool IsSignedOut(const Json& player, const std::string& device)
{
    return Contains(player[signedOut].AllItems(), Json(device));
}

}
