// Creating, changing, finding, joining and leaving clans. A player counts as a member once their profile names the clan
// and the clan's members have been fetched.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/JsonRecords.h"

#include <algorithm>

namespace Groups = Vantorix::Events::Groups;
using ClanEvents = Groups::Clan;

// Requests check the player's state, pass the InitialCheck gate and go to the backend; the
// handlers set by RegisterClanHandlers take the answers, update the membership and then raise the
// game's events. `m_membership.asked` holds the clan a join request was sent to, for use when the
// answer or a refusal comes. Creating a clan ends in BeginInClan, which starts the feed and the
// chat, while leaving, a reset and deletion give up the clan through `m_membership.Lose`.
QV_AsyncMultiplayer::Clan QV_AsyncMultiplayer::PlayersClan()
{
    return Instance() && Instance()->player ? Instance()->player->clan : nullptr;
}

bool QV_AsyncMultiplayer::CanAskClans() const
{
    return QV_ServerLayer::IsClanEnabled && HasPlayer() && IsLoginCreated();
}

bool QV_AsyncMultiplayer::IsInClan() const { return CanAskClans() && player->HasJoinedClan(); }

// For the player's own clan this is the shared record, so changes to it are seen wherever that
// clan is used. Another clan gets a new record on each call, and a group that isn't a clan gets an
// empty one instead of null.
QV_AsyncMultiplayer::Clan QV_AsyncMultiplayer::RecordOf(const VXUserGroup& group) const
{
    if (player && player->IsJoinedToClan(group.id)) return player->clan;
    const auto* clan = dynamic_cast<const VXClan*>(&group);
    return clan ? QV_Clan::Create(*clan) : std::make_shared<QV_Clan>();
}

void QV_AsyncMultiplayer::RegisterClanHandlers()
{
    m_backend.Add(ClanEvents::OnClanCreated, this, &QV_AsyncMultiplayer::OnClanCreatedSuccessEvent);
    m_backend.Add(ClanEvents::OnClanCreationFailed, this, [](const VXException& exception, Tag tag) {
        OnFaliure(exception, tag);
        OnCreateClanFailureEvent(exception.err_code, exception.err_str, exception.extra_data, tag);
    });
    // Takes over the details for whichever request fetched them. What a particular caller wants
    // done is attached to its tag in GetClanInfo.
    m_backend.Add(ClanEvents::OnClanDetailsRetrieved, this, [this](ClanRef clan, Tag) { m_membership.CopyFrom(clan); });
    ListenForFailure(ClanEvents::OnClanDetailsFailed, OnClanInfoFailureEvent);
    m_backend.Add(ClanEvents::OnClanJoined, this, &QV_AsyncMultiplayer::OnJoinClanRequestSuccessEvent);
    ListenForFailure(ClanEvents::OnClanJoinFailed, OnClanJoinRequestFailureEvent);
    // A second listener for the same failure: the one above reports it, this one may repair the
    // count that caused it.
    m_backend.Add(ClanEvents::OnClanJoinFailed, this, &QV_AsyncMultiplayer::RecountRoles);

    m_backend.Add(ClanEvents::OnClanLeft, this, [this](UserRef user, ClanRef clan, Tag tag) {
        OnSuccess(tag);
        // The event names the user who left, and the player's data may change only if that is the
        // player.
        if (player && IsMatched(*user)) {
            // Sent before Lose, while the player's clan is still set.
            if (QV_ChatHandler* chat = ConnectedChat()) chat->SendActivityRefresh();
            // Leaving is noted with its time under a key made of the clan's id and name. The
            // handlers for reset and deletion don't note it.
            player->clansLeftData.Add(QV_ClansLeft::KeyOf(clan->id, clan->name), TimeInSeconds());
            player->clansLeftData.Update();
            m_membership.Lose(clan->name, clan->id, tag);
        }
        OnLeaveClanSuccessEvent(tag);
    });
    ListenForFailure(ClanEvents::OnClanLeaveFailed, OnLeaveClanFailureEvent);
    m_backend.Add(ClanEvents::OnClanReset, this, [this](UserRef user, ClanRef clan, Tag tag) {
        // Lets ForceResetClanMembership send another request.
        m_resetAsked.End();
        OnSuccess(tag);
        if (player && IsMatched(*user)) {
            m_membership.Lose(clan->name, clan->id, tag);
            // The membership was reset on the backend, so the profile is fetched again to match
            // it.
            GetProfile({}, {});
        }
        OnResetClanSuccessEvent(tag);
    });
    ListenForFailure(ClanEvents::OnClanResetFailed, OnResetClanFailureEvent);
    m_backend.Add(ClanEvents::OnClanDeleted, this, [this](UserRef user, ClanRef clan, bool, Tag tag) {
        OnSuccess(tag);
        if (player && IsMatched(*user)) {
            if (QV_ChatHandler* chat = ConnectedChat()) chat->SendActivityRefresh();
            m_membership.Lose(clan->name, clan->id, tag);
        }
        OnDeleteClanSuccessEvent(clan->name, clan->id, tag);
    });
    ListenForFailure(ClanEvents::OnClanDeletionFailed, OnDeleteClanFailureEvent);

    m_backend.Add(ClanEvents::OnClanUpdated, this, [this](UserRef, ClanRef clan, Tag tag) {
        // Copied before RecordOf, so for the player's clan the record given to listeners already
        // has the new values.
        m_membership.CopyFrom(clan);
        const Clan record = RecordOf(*clan);
        if (record->privacy != ClanPrivacy::closed) record->requests.Empty(); // an open clan needs no requests to join
        OnSuccess(tag);
        OnClanUpdateSuccessEvent(record, tag);
    });
    // Written out because this event also carries the exception's extra data, as for a failed
    // creation.
    m_backend.Add(ClanEvents::OnClanUpdateFailed, this, [](const VXException& exception, Tag tag) {
        OnFaliure(exception, tag);
        OnClanUpdateFailureEvent(exception.err_code, exception.err_str, exception.extra_data, tag);
    });
    m_backend.Add(ClanEvents::OnClanAttrsDeleted, this, [this](ClanRef clan, Tag tag) {
        m_membership.CopyFrom(clan);
        OnSuccess(tag);
        OnDeleteClanAttributesSuccessEvent(RecordOf(*clan), tag);
    });
    ListenForFailure(ClanEvents::OnClanAttrsDeletionFailed, OnDeleteClanAttributesFailureEvent);
    m_backend.Add(ClanEvents::OnClanResetRolesCounts, this, [this](ClanRef clan, Tag tag) {
        OnSuccess(tag);
        // The recount may have changed the numbers, so the clan is fetched again together with its
        // members.
        if (player && player->IsJoinedToClan(clan->id)) GetClanInfo(clan->id, true, {});
        OnResetClanRolesCountsSuccessEvent(RecordOf(*clan), tag);
    });
    ListenForFailure(ClanEvents::OnClanResetRolesCountsFailed, OnResetClanRolesCountsFailureEvent);

    // Makes new records even for the player's own clan, unlike RecordOf. The handlers below
    // capture this function by value, since they run after the registration has returned.
    const auto recordsOf = [](const std::vector<std::shared_ptr<VXClan>>& clans) {
        std::vector<Clan> records;
        for (const std::shared_ptr<VXClan>& clan : clans) records.push_back(QV_Clan::Create(*clan));
        return records;
    };
    m_backend.Add(ClanEvents::OnClanListRetrieved, this, [=, this](const auto& clans, Tag tag) {
        // A listing is kept and replaces the previous one, whereas search results go to the
        // listeners alone.
        clanList = recordsOf(clans);
        OnSuccess(tag);
        OnListClansSuccessEvent(clanList, tag);
    });
    ListenForFailure(ClanEvents::OnClanListFailed, OnListClansFailureEvent);
    m_backend.Add(ClanEvents::OnClanSearchCompleted, this, [=](const auto& clans, int64_t, Tag tag) {
        OnSuccess(tag);
        OnSearchClansSuccessEvent(recordsOf(clans), tag);
    });
    ListenForFailure(ClanEvents::OnClanSearchFailed, OnSearchClansFailureEvent);
}

// --- Creating and changing

void QV_AsyncMultiplayer::CreateClan(Json attribs, Tag tag, Text once)
{
    // A player who is in a clan already gets past this only with a non-empty `once`.
    if (!CanAskClans() || (player->HasJoinedClan() && once.empty())) return;
    // Missing keys are sent as empty text; values given by the caller stay as they are.
    for (const char* key : {"customData", "extra", "existingEventsData"})
        if (!attribs.Has(key)) attribs.Set(key, "");
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXClan::Create(currentPlayerUser, QV_Clan::PopulateClanAttribs(attribs), tag, once);
}

/// Initial values, since the backend only knows scores and currencies of a clan that have been written.
static QV_AsyncMultiplayer::TextMap NoScores()
{
    // Gives 30 entries: these five, then e1 to e5 and x1 to x20. Values are text, with level and
    // rank written as whole numbers.
    QV_AsyncMultiplayer::TextMap scores = {{"level", "0"}, {"rank", "0"}, {"xp", "0.0"}, {"hp", "0.0"}, {"rp", "0.0"}};
    for (int i = 1; i <= 5; ++i) scores["e" + std::to_string(i)] = "0.0";
    for (int i = 1; i <= 20; ++i) scores["x" + std::to_string(i)] = "0.0";
    return scores;
}

void QV_AsyncMultiplayer::OnClanCreatedSuccessEvent(UserRef user, ClanRef clan, Tag tag)
{
    OnSuccess(tag);
    if (!player || !IsMatched(*user)) return;
    // Must come first, as the lines below use `player->clan`. The player is then added as owner
    // without waiting for the members to be fetched, and the role is updated after that.
    m_membership.Enter(clan);
    player->clan->AddMember(QV_User::Create(*user), ClanRole::owner);
    player->UpdateClanRole();
    UpdateClanProfileScores(NoScores(), {}, {});
    CreditClanWallet({{"currency_1", 0.0f}, {"currency_2", 0.0f}, {"currency_3", 0.0f}, {"currency_4", 0.0f}}, {});
    if (globalInv->items.empty()) LoadGlobalInventory({});
    // BeginInClan raises an event whose listeners may make the player leave. This copy keeps the
    // clan for the event that follows.
    const Clan made = player->clan;
    BeginInClan(tag);
    OnCreateClanSuccessEvent(made, tag);
}

/// Sends only the changed attributes, since other members may have changed the rest.
void QV_AsyncMultiplayer::UpdateClan(const Json& attribs, Tag tag)
{
    if (!IsInClan() || attribs.Count() == 0) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->Update(currentPlayerUser, QV_Clan::PopulateClanAttribs(attribs), false, tag);
}

void QV_AsyncMultiplayer::UpdateClanExistingEventsData(Tag tag)
{
    if (!IsInClan()) return;
    // The data is sent as text in a single attribute. It is read now, so changes to it must be
    // made before the call.
    const std::string events = ToJson(player->clan->existingEventsData).Write();
    const auto succeed = [tag = tag](const Clan& clan) {
        OnUpdateClanExistingEventsDataSuccessEvent(clan->existingEventsData, tag);
    };
    const auto fail = [tag = tag](int code, Text message, const Json&) {
        OnUpdateClanExistingEventsDataFailureEvent(code, message, tag);
    };
    // The update goes the same way as any other. The tag turns its general success or failure into
    // the events meant for this data, and the lambdas hold their own copy of the tag because the
    // answer comes later.
    UpdateClan(Json::Members{{"existingEventsData", events}},
               tag.When(OnClanUpdateSuccessEvent, succeed).When(OnClanUpdateFailureEvent, fail));
}

void QV_AsyncMultiplayer::DeleteClanAttributes(const std::vector<std::string>& names, Tag tag)
{
    if (!IsInClan() || names.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->DeleteAttrs(*currentPlayerUser, names, tag);
}

void QV_AsyncMultiplayer::DeleteClan(bool bForced, Tag tag)
{
    // Members who don't own the clan are turned away here, even with `bForced`.
    if (!IsInClan() || !player->bIsClanOwner) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->Delete(currentPlayerUser, bForced, tag);
}

// --- Searching

void QV_AsyncMultiplayer::GetClanInfo(Text clan_id, bool bWithMembers, Tag tag)
{
    if (!CanAskClans() || clan_id.empty()) return;
    const auto take = [this, bWithMembers, tag = tag](ClanRef clan) {
        OnClanDetailsSuccessEvent(clan, bWithMembers, tag);
    };
    // An object with nothing but the id is enough to ask for details, so this works for clans the
    // player isn't in.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        std::make_shared<VXClan>(clan_id)->GetClanDetails(
            tag.When(ClanEvents::OnClanDetailsRetrieved, Bind(this, take)));
}

/// With `isWithMembers`, the event is raised once the members have been fetched.
void QV_AsyncMultiplayer::OnClanDetailsSuccessEvent(ClanRef clan, bool isWithMembers, Tag tag)
{
    OnSuccess(tag);
    const Clan record = RecordOf(*clan);
    // Clears what made RefreshAfter ask for the details, or each further batch of news would
    // request them again.
    record->activities.isInfoOld = false;
    // Replaces the record from the time of the request, so RecountRoles judges whether the clan is
    // full by fresh data.
    if (m_membership.asked && m_membership.asked->id == clan->id) m_membership.asked = record;
    if (!isWithMembers) {
        // Members of the player's own clan are refreshed anyway, but the event below doesn't wait
        // for them.
        if (record == PlayersClan()) GetClanMembers(false, tag);
        return OnClanInfoSuccessEvent(record, tag);
    }
    const auto succeed = [tag = tag](const Clan& told) { OnClanInfoSuccessEvent(told, tag); };
    const auto fail = [tag = tag](int code, Text message) { OnClanInfoFailureEvent(code, message, tag); };
    // If the members can't be fetched, the caller gets the failure event, although the details
    // have arrived.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ListMembers(tag.When(OnClanListMembersSuccessEvent, succeed).When(OnClanListMembersFailureEvent, fail));
}

void QV_AsyncMultiplayer::ListClans(Tag tag)
{
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXClan::ListClans(tag);
}

void QV_AsyncMultiplayer::SearchClans(TextMap queries, std::optional<int> limit, int startIndex, Tag tag)
{
    if (!CanAskClans() || queries.empty()) return;
    // A filter given by the caller wins. A search by name alone gets both keys as "False", while
    // one with "deleted" set to "True" keeps that and gets just "npc".
    for (const char* key : {"npc", "deleted"}) queries.try_emplace(key, "False");
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXClan::Search(queries, startIndex, limit, tag);
}

// --- Joining

void QV_AsyncMultiplayer::SendClanJoinRequest(const Clan& clan, ClanRole role, Text inviteID, Tag tag)
{
    if (!CanAskClans() || !player->IsFreeToJoin() || !clan || !clan->IsValid()) return;
    // A clan that takes invited players needs the invite's id. A closed one may be asked without
    // it, which can leave a request open.
    if (clan->privacy == ClanPrivacy::invite && inviteID.empty()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    // Set after the gate, so a refused call doesn't replace the clan of an earlier request, and
    // before Join, so the answer finds it.
    m_membership.asked = clan;
    clan->ToBackend()->Join(currentPlayerUser, inviteID, role == ClanRole::none ? "" : EnumText(role), tag);
}

/// Without the id of an open request, the player is a member already.
void QV_AsyncMultiplayer::OnJoinClanRequestSuccessEvent(UserRef user, ClanRef clan, Text request_id, bool, Tag tag)
{
    OnSuccess(tag);
    if (!player || !IsMatched(*user)) return;
    // An empty id gives "open" membership, and the player is let in below. An id such as "r7"
    // gives "closed", and the player waits for the owner.
    clan->membership = EnumText(request_id.empty() ? ClanPrivacy::open : ClanPrivacy::closed);
    if (request_id.empty()) {
        player->clanInvites.SetAccepted(clan->id);
        m_membership.OnLetIn(tag);
    } else {
        // the clan may have been closed since the player found it
        if (m_membership.asked) m_membership.asked->privacy = ClanPrivacy::closed;
        // The owner is told through the chat, so this needs both a connection and a known owner.
        // Without them the request stays open, but no message is sent.
        if (QV_ChatHandler* chat = ConnectedChat(); chat && clan->owner) {
            chat->SendActivityRefresh();
            chat->SendNotificationRefresh(clan->owner->UserName());
            chat->SendClanJoiningRequestRefresh(clan->owner->UserName());
        }
    }
    OnClanJoinRequestSuccessEvent(QV_User::Create(*user), QV_Clan::Create(*clan), tag);
}

void QV_AsyncMultiplayer::BeginInClan(Tag tag)
{
    const Clan clan = player->clan;
    // Polling starts if the list is empty or no poll was begun; a poll already filling the list
    // goes on undisturbed.
    if (clan->activities.Count() == 0 || !bActivityPollInProgress) StartClanActivityPolling({});
    // Set before joining, since UpdateChat retries a requested reconnection only with
    // `ReConnectEnable`.
    QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    // No channels are passed, so the default ones are used, with the clan's id filled in. That
    // needs `player->clan` to be set already.
    JoinChatServer({}, {});
    OnPlayerJoinedClanEvent(clan->name, clan->id, tag);
}

/// Makes the backend count the clan's members again, since it may refuse new ones because of a wrong count.
void QV_AsyncMultiplayer::RecountRoles(const VXException& exception, Tag)
{
    // The refusal is recognised by its number or its text, whichever is present.
    const bool isFull = exception.err_code == -130003 || exception.err_str == "E_GROUP_MEMBERSHIP_FULL";
    // If the clan's own record says it is full, the refusal is right and no recount is made. A
    // record with free places contradicts the backend, and that is when counting again can help.
    if (!isFull || !m_membership.asked || !m_membership.asked->IsValid() || m_membership.asked->IsFull()) return;
    ForceResetClanRolesCounts(m_membership.asked, {});
}

void QV_AsyncMultiplayer::ForceResetClanRolesCounts(const Clan& clan, Tag tag)
{
    if (!CanAskClans() || !QV_ServerLayer::IsEnabledResetClanRolesCounts || !clan || !clan->IsValid()) return;
    // Membership isn't required, because the recount serves a clan the player is trying to enter.
    // Without a tag, one named after the clan's id is used.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->ForceResetClanRolesCounts(tag.empty() ? tag.Named(clan->id) : tag);
}

// --- Leaving

void QV_AsyncMultiplayer::LeaveClan(Tag tag)
{
    if (!IsInClan()) return;
    // The player stays in the clan locally until OnClanLeft arrives, so a failed request leaves
    // nothing to restore.
    if (const BusyCount::Gate gate = InitialCheck(tag)) player->clan->ToBackend()->Leave(currentPlayerUser, tag);
}

void QV_AsyncMultiplayer::ForceResetClanMembership(Tag tag)
{
    if (!IsInClan() || m_resetAsked) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    // Begin follows the gate, or a call refused there would count as a reset under way and block
    // the next one.
    player->clan->ToBackend()->ForceResetClanMembership(
        currentPlayerUser, m_resetAsked.Begin(tag.empty() ? tag.Named(player->clan->id) : tag));
}
