/*
 * Turns the server's list of invitations into inbox messages and answers which invitations are
 * still open. AddToInbox compares the list with the saved lastInviteTime, replaces older messages
 * of the same alliance and shows one notification for the whole batch. IsOpen and OpenFrom don't
 * look at the inbox; they read the player's invitations and the local list of invalid ones.
 */
#include "social/alliance/InviteMessages.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/ui/text/Markup.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static Inbox::Reward MessageOf(const QV_ClanInvite& invite)
{
    // The factor is 64 bits wide, so the products are too: 1700000000 seconds become 1700000000000
    // milliseconds.
    constexpr int64_t milliseconds = 1000;
    const std::string name = Markup::Escape(ClanTitle::Of(invite.clan->tag, invite.clan->name));
    Inbox::Reward message{.rewardData = InboxMessage::InviteData(invite),
                          .createdTimeStamp = invite.sentTimestamp * milliseconds,
                          .expiredTimeStamp = invite.expiresAt * milliseconds,
                          .uniqueIdForDev = invite.inviteID};
    message.SetTexts([&] {
        return Inbox::Words{Texts::Format("k_ALLIANCE_INVITE_TITLE", name),
                            Texts::Format("k_ALLIANCE_INVITE_DESC", name)};
    });
    return message;
}

/// Forgets invalid invitations that neither the server nor a message mentions any more.
static void ForgetInvalid(const QV_ClanInvites& invites)
{
    AllianceLists& lists = AllianceManager::Instance()->lists;
    const auto& messages = PlayerInbox::Current().GetMessages();
    // Loops over a copy, because RemoveInvalidInvite changes the list that is being read.
    for (const std::string& id : std::vector(lists.GetInvalidInvites()))
        if (!invites.GetInvite(id) &&
            std::ranges::none_of(messages, [&](const auto& message) { return message->m_InviteID == id; }))
            lists.RemoveInvalidInvite(id);
}

/// Puts new invitations into the inbox. Only those that are newer than the last known one get a message, so that
/// messages that the player has deleted don't return.
void InviteMessages::AddToInbox(const QV_ClanInvites& invites)
{
    // Returns before lastInviteTime moves, so invitations that come while this is switched off can
    // still get a message later.
    if (!GameVariables::Instance().m_allianceData.EnableInvites) return;
    ForgetInvalid(invites);
    int64_t& newest = AllianceManager::Instance()->lastInviteTime;
    // A saved time in the future would hold back all new invitations until then.
    newest = PastMoment(newest).IfKnown();
    // The limit stays fixed during the loop, because the list needn't be sorted. With a limit of
    // 80, invitations from 100 and then 90 both get a message; compared with `newest`, the second
    // would be skipped.
    const int64_t before = newest;
    bool isAny = false;
    for (const QV_ClanInvite& invite : invites.inviteList) {
        // The check of `clan` has to precede the use of its id, and also protects the code below
        // and MessageOf, which read the alliance without checking.
        const bool isOfUse = invite.IsValid() && !invite.bAccepted && invite.clan &&
                             !Backend::Instance()->player->IsJoinedToClan(invite.clan->id);
        // A skipped invitation doesn't advance `newest`, so one from the player's present alliance
        // may still get a message after they leave it, unless a newer one has been handled.
        if (invite.sentTimestamp <= before || !isOfUse) continue;
        newest = std::max<int64_t>(newest, invite.sentTimestamp);
        RemoveMessagesFrom(invite.clan->id);
        Reports::Record("Alliance_Invite", {{"tag", invite.clan->tag}});
        // The operator |= evaluates its right side each time. A short-circuiting || would stop
        // adding messages after the first success.
        isAny |= PlayerInbox::Current().PushLocalRewardData(MessageOf(invite)) != nullptr;
    }
    if (newest != before) PlayerSaveData::MarkDirty(eSave::ALLIANCE);
    if (isAny)
        PanelNotification::AddMessage("", Texts::Get("k_NAV_ALLIANCE"), Texts::Get("k_ALLIANCE_NON_INTRUSIVE_INVITE"))
            .Open = [] { OnShowEvent(); };
}

// Only messages with an invitation's id are deleted, so others that name the same alliance stay.
void InviteMessages::RemoveMessagesFrom(const std::string& clanId)
{
    PlayerInbox& inbox = PlayerInbox::Current();
    for (const PlayerInbox::MessagePtr& message : inbox.GetMessages())
        if (!message->m_InviteID.empty() && message->m_ClanID == clanId) inbox.Delete(*message);
}

bool InviteMessages::IsOpen(const std::string& inviteID)
{
    const auto player = Backend::IsInitialized() ? Backend::Instance()->player : nullptr;
    const QV_ClanInvite* invite = player ? player->clanInvites.GetInvite(inviteID) : nullptr;
    // The local list can close an invitation that the server's data still shows as valid.
    return invite && invite->IsValid() && !invite->bAccepted &&
           !AllianceManager::Instance()->lists.IsInvalidInvite(inviteID);
}

std::string InviteMessages::OpenFrom(const std::string& clanId)
{
    // The order of the list decides, not the time: if the first and third of three are open, the
    // third is returned.
    std::string last;
    if (const auto player = Backend::IsInitialized() ? Backend::Instance()->player : nullptr)
        for (const QV_ClanInvite& invite : player->clanInvites.GetClanInvites(clanId))
            if (IsOpen(invite.inviteID)) last = invite.inviteID;
    return last;
}
