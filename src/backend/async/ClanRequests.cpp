/*
 * Sends the player's requests about clans to the backend and turns its answers into changes of the
 * local records and events for the rest of the game. A request method checks that it makes sense
 * now, passes the gate of InitialCheck and then sends; apart from a few notes such as the clan
 * asked for, the records change only when an answer arrives. Listen connects the handlers for
 * these answers, so it has to run before the first request. Changes of the player's own clan go
 * through m_membership, which also keeps the profile and the chat in step.
 */
#include "backend/async/ClanRequests.h"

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

using Backend = QV_AsyncMultiplayer;
namespace Groups = Vantorix::Events::Groups;
using ClanEvents = Groups::Clan;

ClanRequests::ClanRequests(QV_AsyncMultiplayer& backend) : m_backend(backend) {}

ClanRequests::~ClanRequests() = default;

bool ClanRequests::CanAskClans() const
{
    return QV_ServerLayer::IsClanEnabled && m_backend.HasPlayer() && Backend::IsLoginCreated();
}

bool ClanRequests::IsInClan() const { return CanAskClans() && m_backend.player->HasJoinedClan(); }

// For the player's own clan this is the shared record itself, so changing it changes what the
// whole game sees. For another clan it is a new copy, and for a group that is no clan an empty
// record, so callers need not test for null.
ClanRequests::Clan ClanRequests::RecordOf(const VXUserGroup& group) const
{
    if (m_backend.player && m_backend.player->IsJoinedToClan(group.id)) return m_backend.player->clan;
    const auto* clan = dynamic_cast<const VXClan*>(&group);
    return clan ? QV_Clan::Create(*clan) : std::make_shared<QV_Clan>();
}

// The callbacks hold `this`, so the connections must end before this object does. Handlers that
// change the player's clan do so before they raise the game's event, so that its listeners find
// the new state.
void ClanRequests::Listen(Connections& listening)
{
    listening.Add(ClanEvents::OnClanCreated, &m_backend,
                  std::bind_front(&ClanRequests::OnClanCreatedSuccessEvent, this));
    // Written out because this event also carries the exception's extra data, while an event such
    // as OnClanInfoFailureEvent takes just the code, the text and the tag.
    listening.Add(ClanEvents::OnClanCreationFailed, &m_backend, [](const VXException& exception, Tag tag) {
        Backend::OnFaliure(exception, tag);
        OnCreateClanFailureEvent(exception.err_code, exception.err_str, exception.extra_data, tag);
    });
    listening.Add(ClanEvents::OnClanDetailsRetrieved, &m_backend,
                  [this](ClanRef clan, Tag) { m_membership.CopyFrom(clan); });
    m_backend.ListenForFailure(ClanEvents::OnClanDetailsFailed, OnClanInfoFailureEvent);
    listening.Add(ClanEvents::OnClanJoined, &m_backend,
                  std::bind_front(&ClanRequests::OnJoinClanRequestSuccessEvent, this));
    m_backend.ListenForFailure(ClanEvents::OnClanJoinFailed, OnClanJoinRequestFailureEvent);
    // A failed join has this second listener besides the one that reports it, since the cause may
    // be a wrong count of members that the backend can correct.
    listening.Add(ClanEvents::OnClanJoinFailed, &m_backend, std::bind_front(&ClanRequests::RecountRoles, this));

    listening.Add(ClanEvents::OnClanLeft, &m_backend, [this](UserRef user, ClanRef clan, Tag tag) {
        Backend::OnSuccess(tag);
        if (m_backend.player && Backend::IsMatched(*user)) {
            // The chat has to be told before EndMembership, which disconnects it.
            if (QV_ChatHandler* chat = m_backend.ConnectedChat()) chat->SendActivityRefresh();
            // The profile may name the clan for a while after the player has left. This entry lets
            // UpdateFromProfile ignore that: with an entry at second 1000, a profile read at 1030
            // is not believed (30 < 60), but one read at 1060 is. The key must be built by KeyOf
            // from the same id and name, or the entry is not found.
            m_backend.player->clansLeftData.Add(QV_ClansLeft::KeyOf(clan->id, clan->name), Backend::TimeInSeconds());
            m_backend.player->clansLeftData.Update();
            m_membership.EndMembership(clan->name, clan->id, tag);
        }
        OnLeaveClanSuccessEvent(tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanLeaveFailed, OnLeaveClanFailureEvent);
    listening.Add(ClanEvents::OnClanReset, &m_backend, [this](UserRef user, ClanRef clan, Tag tag) {
        // Ends the wait that ForceResetClanMembership has begun, so that the player can ask for a
        // reset again.
        m_resetAsked.End();
        Backend::OnSuccess(tag);
        if (m_backend.player && Backend::IsMatched(*user)) {
            m_membership.EndMembership(clan->name, clan->id, tag);
            // The profile decides in which clan the player is, so it is fetched anew after the
            // reset.
            m_backend.GetProfile({}, {});
        }
        OnResetClanSuccessEvent(tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanResetFailed, OnResetClanFailureEvent);
    listening.Add(ClanEvents::OnClanDeleted, &m_backend, [this](UserRef user, ClanRef clan, bool, Tag tag) {
        Backend::OnSuccess(tag);
        if (m_backend.player && Backend::IsMatched(*user)) {
            if (QV_ChatHandler* chat = m_backend.ConnectedChat()) chat->SendActivityRefresh();
            m_membership.EndMembership(clan->name, clan->id, tag);
        }
        OnDeleteClanSuccessEvent(clan->name, clan->id, tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanDeletionFailed, OnDeleteClanFailureEvent);

    listening.Add(ClanEvents::OnClanUpdated, &m_backend, [this](UserRef, ClanRef clan, Tag tag) {
        // Comes before RecordOf, which returns the player's own record unchanged: the privacy
        // tested below must already be the new one.
        m_membership.CopyFrom(clan);
        const Clan record = RecordOf(*clan);
        // players ask to join only closed clans, so the requests to an open clan are removed
        if (record->privacy != ClanPrivacy::closed) record->requests.Empty();
        Backend::OnSuccess(tag);
        OnClanUpdateSuccessEvent(record, tag);
    });
    listening.Add(ClanEvents::OnClanUpdateFailed, &m_backend, [](const VXException& exception, Tag tag) {
        Backend::OnFaliure(exception, tag);
        OnClanUpdateFailureEvent(exception.err_code, exception.err_str, exception.extra_data, tag);
    });
    listening.Add(ClanEvents::OnClanAttrsDeleted, &m_backend, [this](ClanRef clan, Tag tag) {
        m_membership.CopyFrom(clan);
        Backend::OnSuccess(tag);
        OnDeleteClanAttributesSuccessEvent(RecordOf(*clan), tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanAttrsDeletionFailed, OnDeleteClanAttributesFailureEvent);
    listening.Add(ClanEvents::OnClanResetRolesCounts, &m_backend, [this](ClanRef clan, Tag tag) {
        Backend::OnSuccess(tag);
        // The counts of the player's own clan have changed, so its details and members are fetched
        // again.
        if (m_backend.player && m_backend.player->IsJoinedToClan(clan->id)) GetClanInfo(clan->id, true, {});
        OnResetClanRolesCountsSuccessEvent(RecordOf(*clan), tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanResetRolesCountsFailed, OnResetClanRolesCountsFailureEvent);

    // Makes new records even for the player's own clan, so a list never shares its record with the
    // player. The lambdas below capture this helper by value because they run long after Listen
    // has returned.
    const auto recordsOf = [](const std::vector<std::shared_ptr<VXClan>>& clans) {
        std::vector<Clan> records;
        for (const std::shared_ptr<VXClan>& clan : clans) records.push_back(QV_Clan::Create(*clan));
        return records;
    };
    listening.Add(ClanEvents::OnClanListRetrieved, &m_backend, [=, this](const auto& clans, Tag tag) {
        // The list is kept for later use, whereas the results of a search are only handed to the
        // event.
        clanList = recordsOf(clans);
        Backend::OnSuccess(tag);
        OnListClansSuccessEvent(clanList, tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanListFailed, OnListClansFailureEvent);
    listening.Add(ClanEvents::OnClanSearchCompleted, &m_backend, [=](const auto& clans, int64_t, Tag tag) {
        Backend::OnSuccess(tag);
        OnSearchClansSuccessEvent(recordsOf(clans), tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanSearchFailed, OnSearchClansFailureEvent);
    ListenForMembers(listening);
}

// --- Creating and changing

void ClanRequests::CreateClan(Json attribs, Tag tag, Text once)
{
    // A player who has a clan can't create another, unless `once` is given; it is then passed on
    // with the request.
    if (!CanAskClans() || (m_backend.player->HasJoinedClan() && once.empty())) return;
    // Attributes that the caller has left out are sent as empty text; given ones are kept.
    for (const char* key : {"customData", "extra", "existingEventsData"})
        if (!attribs.Has(key)) attribs.Set(key, "");
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        VXClan::Create(m_backend.currentPlayerUser, QV_Clan::PopulateClanAttribs(attribs), tag, once);
}

/// Returns zeros for all scores and currencies, since the backend only sends those that were written before.
static Backend::TextMap NoScores()
{
    // With the keys e1 to e5 and x1 to x20 added below, the map has 5 + 5 + 20 = 30 entries.
    Backend::TextMap scores = {{"level", "0"}, {"rank", "0"}, {"xp", "0.0"}, {"hp", "0.0"}, {"rp", "0.0"}};
    for (int i = 1; i <= 5; ++i) scores["e" + std::to_string(i)] = "0.0";
    for (int i = 1; i <= 20; ++i) scores["x" + std::to_string(i)] = "0.0";
    return scores;
}

// SetClan must come first, since all later steps work on player->clan. The owner is added as a
// member before UpdateClanRole is called, and the scores and the wallet are then started at zero.
// An answer about another user changes nothing here.
void ClanRequests::OnClanCreatedSuccessEvent(UserRef user, ClanRef clan, Tag tag)
{
    Backend::OnSuccess(tag);
    if (!m_backend.player || !Backend::IsMatched(*user)) return;
    m_membership.SetClan(clan);
    m_backend.player->clan->AddMember(QV_User::Create(*user), ClanRole::owner);
    m_backend.player->UpdateClanRole();
    m_backend.clanData.UpdateClanProfileScores(NoScores(), {}, {});
    m_backend.clanData.CreditClanWallet(
        {{"currency_1", 0.0f}, {"currency_2", 0.0f}, {"currency_3", 0.0f}, {"currency_4", 0.0f}}, {});
    if (m_backend.globalInv->items.empty()) m_backend.LoadGlobalInventory({});
    // Holds the new clan, so the last event still gets it if a listener of
    // OnPlayerJoinedClanEvent, raised in StartClanUpdates, changes the player's clan.
    const Clan made = m_backend.player->clan;
    StartClanUpdates(tag);
    OnCreateClanSuccessEvent(made, tag);
}

/// Sends only those attributes of the clan that have changed here, since other members may have changed the rest.
void ClanRequests::UpdateClan(const Json& attribs, Tag tag)
{
    if (!IsInClan() || attribs.Count() == 0) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->Update(m_backend.currentPlayerUser, QV_Clan::PopulateClanAttribs(attribs),
                                                    false, tag);
}

// Sends all the events data as one attribute holding JSON text. It uses UpdateClan, and the tag's
// conditions turn the outcome of that update into the events for this data.
void ClanRequests::UpdateClanExistingEventsData(Tag tag)
{
    if (!IsInClan()) return;
    const std::string events = ToJson(m_backend.player->clan->existingEventsData).Write();
    // Keeps its own copy of the tag, because it runs when the answer arrives, after this method
    // has returned.
    const auto succeed = [tag = tag](const Clan& clan) {
        OnUpdateClanExistingEventsDataSuccessEvent(clan->existingEventsData, tag);
    };
    const auto fail = [tag = tag](int code, Text message, const Json&) {
        OnUpdateClanExistingEventsDataFailureEvent(code, message, tag);
    };
    UpdateClan(Json::Members{{"existingEventsData", events}},
               tag.When(OnClanUpdateSuccessEvent, succeed).When(OnClanUpdateFailureEvent, fail));
}

void ClanRequests::DeleteClanAttributes(const std::vector<std::string>& names, Tag tag)
{
    if (!IsInClan() || names.empty()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->DeleteAttrs(*m_backend.currentPlayerUser, names, tag);
}

// Only the owner may ask for this. The clan stays in the player's record until OnClanDeleted
// arrives.
void ClanRequests::DeleteClan(bool bForced, Tag tag)
{
    if (!IsInClan() || !m_backend.player->bIsClanOwner) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->Delete(m_backend.currentPlayerUser, bForced, tag);
}

// --- Searching

void ClanRequests::GetClanInfo(Text clan_id, bool bWithMembers, Tag tag)
{
    if (!CanAskClans() || clan_id.empty()) return;
    // Carries `bWithMembers` over to the answer, which doesn't contain it.
    const auto take = [this, bWithMembers, tag = tag](ClanRef clan) {
        OnClanDetailsSuccessEvent(clan, bWithMembers, tag);
    };
    // The id is enough to ask for the details, so this also works for clans that have no record
    // here.
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        std::make_shared<VXClan>(clan_id)->GetClanDetails(
            tag.When(ClanEvents::OnClanDetailsRetrieved, Bind(&m_backend, take)));
}

/// Reports that the clan's details have arrived. With `isWithMembers`, this waits until the members have been fetched.
void ClanRequests::OnClanDetailsSuccessEvent(ClanRef clan, bool isWithMembers, Tag tag)
{
    Backend::OnSuccess(tag);
    const Clan record = RecordOf(*clan);
    record->activities.isInfoOld = false;
    // The clan asked for gets the fresh record too, so that RecountRoles judges by current numbers
    // whether it is full.
    if (m_membership.asked && m_membership.asked->id == clan->id) m_membership.asked = record;
    if (!isWithMembers) {
        // Compares pointers: true only if RecordOf has returned the player's own record. Its
        // members are then fetched as well, but the event below doesn't wait for them.
        if (record == Backend::PlayersClan()) GetClanMembers(false, tag);
        return OnClanInfoSuccessEvent(record, tag);
    }
    const auto succeed = [tag = tag](const Clan& told) { OnClanInfoSuccessEvent(told, tag); };
    // If the members can't be fetched, the whole request counts as failed, although the details
    // have arrived.
    const auto fail = [tag = tag](int code, Text message) { OnClanInfoFailureEvent(code, message, tag); };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        clan->ListMembers(tag.When(OnClanListMembersSuccessEvent, succeed).When(OnClanListMembersFailureEvent, fail));
}

void ClanRequests::ListClans(Tag tag)
{
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag)) VXClan::ListClans(tag);
}

void ClanRequests::SearchClans(TextMap queries, std::optional<int> limit, int startIndex, Tag tag)
{
    // Tested before the defaults are added, as the map is never empty afterwards.
    if (!CanAskClans() || queries.empty()) return;
    // Adds a filter only where the caller has set none: a search with npc = "True" keeps it and
    // gets just deleted = "False".
    for (const char* key : {"npc", "deleted"}) queries.try_emplace(key, "False");
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag)) VXClan::Search(queries, startIndex, limit, tag);
}

// --- Joining

void ClanRequests::SendClanJoinRequest(const Clan& clan, ClanRole role, Text inviteID, Tag tag)
{
    if (!CanAskClans() || !m_backend.player->IsFreeToJoin() || !clan || !clan->IsValid()) return;
    // A clan that takes players by invitation can't be asked without the id of an invite.
    if (clan->privacy == ClanPrivacy::invite && inviteID.empty()) return;
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate) return;
    // Set only once the gate is passed, and before sending, because the handlers of the answer
    // read it. It also lets UpdateFromProfile accept a clan that the player left less than a
    // minute ago and now joins again.
    m_membership.asked = clan;
    clan->ToBackend()->Join(m_backend.currentPlayerUser, inviteID, role == ClanRole::none ? "" : EnumText(role), tag);
}

/// Called when the request to join was sent. If the answer has no id of an open request, the player has become a member
/// at once.
void ClanRequests::OnJoinClanRequestSuccessEvent(UserRef user, ClanRef clan, Text request_id, bool, Tag tag)
{
    Backend::OnSuccess(tag);
    if (!m_backend.player || !Backend::IsMatched(*user)) return;
    clan->membership = EnumText(request_id.empty() ? ClanPrivacy::open : ClanPrivacy::closed);
    // The clan isn't set from this answer: OnAccepted notes the time of joining and has the
    // membership confirmed.
    if (request_id.empty()) {
        m_backend.player->clanInvites.SetAccepted(clan->id);
        m_membership.OnAccepted(tag);
    } else {
        // the clan accepts players only after a request; its leaders may have closed it since the player found it
        if (m_membership.asked) m_membership.asked->privacy = ClanPrivacy::closed;
        // The owner is told by name through the chat, so this is skipped if the chat isn't
        // connected or the answer names no owner.
        if (QV_ChatHandler* chat = m_backend.ConnectedChat(); chat && clan->owner) {
            chat->SendActivityRefresh();
            chat->SendNotificationRefresh(clan->owner->UserName());
            chat->SendClanJoiningRequestRefresh(clan->owner->UserName());
        }
    }
    OnClanJoinRequestSuccessEvent(QV_User::Create(*user), QV_Clan::Create(*clan), tag);
}

// The player's clan must be set before this is called.
void ClanRequests::StartClanUpdates(Tag tag)
{
    const Clan clan = m_backend.player->clan;
    // Polling is left alone only if activities are loaded and a poll is already running; if either
    // is missing, it is started.
    if (clan->activities.Count() == 0 || !ClanFeed::bActivityPollInProgress)
        m_backend.clanFeed.StartClanActivityPolling({});
    QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    m_backend.JoinChatServer({}, {});
    OnPlayerJoinedClanEvent(clan->name, clan->id, tag);
}

/// Makes the backend count the clan's members again if it has refused the player because the clan is full, although
/// there is room: its count may be wrong.
void ClanRequests::RecountRoles(const VXException& exception, Tag)
{
    const bool isFull = exception.err_code == -130003 || exception.err_str == "E_GROUP_MEMBERSHIP_FULL";
    // If the record here says that the clan is full too, the refusal is taken as right. Otherwise
    // only a recount is asked for; the request to join is not sent again here.
    if (!isFull || !m_membership.asked || !m_membership.asked->IsValid() || m_membership.asked->IsFull()) return;
    ForceResetClanRolesCounts(m_membership.asked, {});
}

void ClanRequests::ForceResetClanRolesCounts(const Clan& clan, Tag tag)
{
    if (!CanAskClans() || !QV_ServerLayer::IsEnabledResetClanRolesCounts || !clan || !clan->IsValid()) return;
    // An empty tag, as RecountRoles passes, is named after the clan's id.
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        clan->ToBackend()->ForceResetClanRolesCounts(tag.empty() ? tag.Named(clan->id) : tag);
}

// --- Leaving

void ClanRequests::LeaveClan(Tag tag)
{
    // Only sends the request. The membership ends in the handler of OnClanLeft, so the player
    // keeps the clan if the backend refuses.
    if (!IsInClan()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->Leave(m_backend.currentPlayerUser, tag);
}

void ClanRequests::ForceResetClanMembership(Tag tag)
{
    // While one reset is awaited, further calls are ignored.
    if (!IsInClan() || m_resetAsked) return;
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    // Must come before Begin: otherwise a call stopped at the gate would mark a reset as awaited
    // that was never sent, and block the later ones.
    if (!gate) return;
    m_backend.player->clan->ToBackend()->ForceResetClanMembership(
        m_backend.currentPlayerUser, m_resetAsked.Begin(tag.empty() ? tag.Named(m_backend.player->clan->id) : tag));
}
