/*
 * Keeps the logged-in player's own record up to date: the devices used, the clan with the player's
 * role in it, and the data that events store in the clan. InitializeClan creates or refreshes the
 * clan and then derives the role, which LeadsClan relies on; ClearClan undoes this when the player
 * leaves. Changes to event data are made locally first and then passed on to the multiplayer
 * service.
 */
#include "backend/QV_Player.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/Text.h"

#include <algorithm>

void QV_Player::RememberDevice(const std::string& device, int64_t now)
{
    constexpr size_t most = 10;
    std::vector<std::pair<std::string, std::string>> devices(devicesData.begin(), devicesData.end());
    // The device's old entry goes first, so that a device is listed once, with its newest time.
    std::erase_if(devices, [&](const auto& one) { return one.first == device; });
    // this device comes first, so that it stays there when the list is sorted and another device was used in the same
    // second
    devices.emplace(devices.begin(), device, std::to_string(now));
    const auto usedOn = [](const auto& one) { return Text::ToInt64(one.second).value_or(0); };
    std::ranges::stable_sort(devices, std::ranges::greater(), usedOn);
    // The list is sorted newest first, so an eleventh device pushes out the one unused for
    // longest. A time that isn't a number counts as 0 and sorts last.
    if (devices.size() > most) devices.resize(most);
    devicesData.clear();
    for (const auto& [id, time] : devices) devicesData[id] = time;
}

std::shared_ptr<QV_User> QV_Player::CreateUser() const
{
    auto user = std::make_shared<QV_User>();
    // Copies only the account part; clan fields of the new user keep their defaults.
    static_cast<QV_Account&>(*user) = *this;
    return user;
}

// --- The player's clan

bool QV_Player::HasJoinedClan() const { return clan && clan->IsValid(); }
bool QV_Player::IsFreeToJoin() const { return !HasJoinedClan() || clan->isOfStrangers; }
bool QV_Player::IsJoinedToClan(const std::string& clanId) const { return HasJoinedClan() && clan->id == clanId; }
// Returns whether the player is the clan's owner or one of its leaders. Clans that were made for an event have no
// leaders.
bool QV_Player::LeadsClan() const
{
    return !IsFreeToJoin() && (clanRole == ClanRole::owner || clanRole == ClanRole::co_leader);
}

void QV_Player::InitializeClan(const VXClan& vxClan)
{
    // To move to another clan, ClearClan must run first, or the new clan's data is ignored here.
    if (clan && clan->id != vxClan.id) return;
    if (!clan) {
        clan = std::make_shared<QV_Clan>();
        clan->rewards.Initialize(vxClan.id);
    }
    clan->CopyFrom(vxClan);
    UpdateClanRole();
}

void QV_Player::UpdateClanRole()
{
    if (!HasJoinedClan()) return;
    bIsClanOwner = clan->owner && clan->owner->IsMatched(userName);
    // Ownership comes from comparing names and outranks the role in the member entry. Without such
    // an entry the previous role stays.
    if (clan->you) clanRole = bIsClanOwner ? ClanRole::owner : clan->you->clanRole;
    clanMiscData["clan_role"] = EnumText(clanRole);
}

void QV_Player::ClearClan()
{
    if (!clan) return;
    clan->DissconnectChat();
    clan->Clear();
    clan = nullptr;
    clanRole = ClanRole::none;
    bIsClanOwner = false;
    recentClanJoinedTimestamp = clanJoinedTimeStamp = 0;
}

bool QV_Player::UpdateClanExistingEventsData(const std::string& eventID, const std::string& dataStr, bool bSend)
{
    if (!HasJoinedClan() || eventID.empty()) return false;
    // With empty data the erase happens inside this test: removing an unknown event changes
    // nothing, so nothing is sent.
    if (dataStr.empty() && clan->existingEventsData.erase(eventID) == 0) return false;
    if (!dataStr.empty()) clan->existingEventsData[eventID] = dataStr;
    if (bSend) QV_AsyncMultiplayer::Instance()->clans.UpdateClanExistingEventsData(eventID);
    return true;
}

bool QV_Player::RemoveClanExistingEventsData(const std::vector<std::string>& eventsKeys)
{
    std::string removed;
    for (const std::string& key : eventsKeys)
        if (UpdateClanExistingEventsData(key, {}, false)) removed += key + ',';
    // One call reports all removals, with a comma after each id: removing "a" and "b" passes
    // "a,b,".
    if (!removed.empty()) QV_AsyncMultiplayer::Instance()->clans.UpdateClanExistingEventsData(removed);
    return !removed.empty();
}

void QV_Player::Update(double delta)
{
    clanInvites.Update(delta);
    const std::shared_ptr<QV_Clan> own = clan; // a copy, since the player may leave the clan while this runs
    if (!own) return;
    if (own->lockData) own->lockData->Update();
    own->locks.Update();
    own->activities.Update();
    own->rewards.Update();
}
