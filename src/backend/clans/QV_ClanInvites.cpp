/*
 * Holds the invitations that clans have sent to the player, and counts down the time until each
 * expires. AddInviteRequest takes them from the backend and remembers their ids for good, so that
 * an invitation that was removed from the list doesn't return when the backend sends it again.
 * Accepting one only sends a request to join; SetAccepted marks the clan's invitations as
 * answered, and from then on they no longer count as pending.
 */
#include "backend/clans/QV_ClanInvites.h"

#include "backend/Countdown.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/Text.h"

#include <algorithm>

// --- One invitation

std::string QV_ClanInvite::TimeRemainingStr() const { return CountdownText(static_cast<int64_t>(timeRemaining)); }

// Needs a group that isn't null. It leaves bAccepted and bReplied alone, so an answered invitation
// stays answered when the backend sends it again.
void QV_ClanInvite::CopyFrom(const VXGroupInvite& invite)
{
    id = invite.group->id;
    inviteID = invite.id;
    // An unknown role counts as that of an ordinary member.
    role = EnumFrom<ClanRole>(Text::ToLower(invite.role)).value_or(ClanRole::member);
    sentTimestamp = invite.sent_time.UnixSeconds();
    expiresAt = invite.expiry_time ? invite.expiry_time->UnixSeconds() : QV_ClanJoinRequest::never;
    if (const auto told = std::dynamic_pointer_cast<VXClan>(invite.group)) clan = QV_Clan::Create(*told);
    const int64_t left = expiresAt - QV_AsyncMultiplayer::TimeInSeconds();
    // An invitation that expires this very second is still valid, with 0 seconds left; the next
    // Update with a positive delta makes it expire.
    bExpired = left < 0;
    timeRemaining = static_cast<double>(std::max<int64_t>(left, 0));
}

void QV_ClanInvite::Update(double delta)
{
    if (!IsValid()) return;
    timeRemaining -= delta;
    // This has to come before the next line, which removes the negative value that shows the
    // expiry.
    bExpired = timeRemaining < 0.0;
    timeRemaining = std::max(timeRemaining, 0.0);
}

void QV_ClanInvite::AcceptInvite() const
{
    if (auto* backend = QV_AsyncMultiplayer::Instance())
        backend->clans.SendClanJoinRequest(clan, role, inviteID, ClanInviteTag + id);
}

// --- All invitations

std::optional<size_t> QV_ClanInvites::AddInviteRequest(const VXGroupInvite& invite)
{
    // Comes before the id is stored, so that invitations to groups other than clans aren't
    // remembered.
    if (!std::dynamic_pointer_cast<VXClan>(invite.group)) return std::nullopt;
    const bool isNew = Ids.insert(invite.id).second;
    auto known = std::ranges::find(inviteList, invite.id, &QV_ClanInvite::inviteID);
    // The id is known but the list doesn't have it: the invitation was removed earlier, and stays
    // away.
    if (known == inviteList.end() && !isNew) return std::nullopt;
    if (isNew) known = inviteList.emplace(known);
    known->CopyFrom(invite);
    known->IsRecent = false;
    return known - inviteList.begin();
}

// The pointer is only good until the list changes.
const QV_ClanInvite* QV_ClanInvites::GetInvite(const std::string& inviteID) const
{
    const auto invite = std::ranges::find(inviteList, inviteID, &QV_ClanInvite::inviteID);
    return invite == inviteList.end() ? nullptr : &*invite;
}

std::vector<QV_ClanInvite> QV_ClanInvites::GetClanInvites(const std::string& clan_id) const
{
    std::vector<QV_ClanInvite> invites;
    std::ranges::copy_if(inviteList, std::back_inserter(invites),
                         [&](const QV_ClanInvite& invite) { return invite.id == clan_id; });
    return invites;
}

int QV_ClanInvites::PendingReplies() const
{
    // ids of the clans that wait for the player's answer; only the newest invitation of each clan is valid
    std::set<std::string> clans;
    for (const QV_ClanInvite& invite : inviteList)
        if (invite.IsValid()) clans.insert(invite.id);
    return static_cast<int>(clans.size());
}

void QV_ClanInvites::RefreshLatestInviteTimestamp()
{
    const auto* backend = QV_AsyncMultiplayer::Instance();
    const PastMoment login = backend && backend->player ? backend->player->loggedInOn : PastMoment();
    // Fixed before the loop, which moves LatestInviteTimestamp on. With 100 here and invitations
    // from 120 and 110, both become recent, though the first has already raised the timestamp to
    // 120. The next call finds neither recent.
    const PastMoment seen = std::max(LatestInviteTimestamp, login);
    for (QV_ClanInvite& invite : inviteList) {
        invite.IsRecent = invite.sentTimestamp > seen;
        if (invite.IsRecent) LatestInviteTimestamp = std::max(LatestInviteTimestamp, invite.sentTimestamp);
    }
}

// The ids stay in Ids, so AddInviteRequest turns these invitations down from now on.
void QV_ClanInvites::RemoveClanInvites(const std::string& clan_id)
{
    std::erase_if(inviteList, [&](const QV_ClanInvite& invite) { return invite.id == clan_id; });
}

void QV_ClanInvites::SetAccepted(const std::string& clan_id)
{
    for (QV_ClanInvite& invite : inviteList)
        if (invite.id == clan_id) invite.bAccepted = invite.bReplied = true;
}

void QV_ClanInvites::Update(double delta)
{
    for (QV_ClanInvite& invite : inviteList) invite.Update(delta);
}
