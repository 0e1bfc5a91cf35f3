// Requests about clans and their members. Those about the player's own clan do nothing if the player has none. The
// answers come by the events of QV_AsyncEvents.
#pragma once

#include "backend/async/ClanMembership.h"
#include "backend/async/QV_AsyncEvents.h"

#include <optional>

class Connections;
class QV_AsyncMultiplayer;
class QV_ClanRoles;
class VXClan;
class VXUser;
class VXUserGroup;
struct VXClanMembershipRequest;
struct VXGroupInvite;
struct VXNotificationMessage;

class ClanRequests : QV_AsyncEvents
{
public:
    /// Tag of requests about the clan during the login. If they fail, the login continues.
    static constexpr const char* clanTag = "clanMiscData";

    explicit ClanRequests(QV_AsyncMultiplayer& backend);
    ~ClanRequests();

    /// Connects this object to the backend's answers about clans.
    void Listen(Connections& listening);
    void ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag);
    /// Updates the player's clan from the profile, which decides in which clan the player is.
    void UpdateFromProfile(const VXUser& user, Tag tag) { m_membership.UpdateFromProfile(user, tag); }
    /// Fetches the members of the clan that has just accepted the player. Called when the profile names the clan before
    /// the notification about it has come.
    void OnClanInProfile();
    /// Writes into the player's profile which of the clan's news were read.
    void WriteClanToProfile() { m_membership.WriteClanToProfile(); }

    std::vector<Clan> clanList; // the clans that the last search has found
    std::shared_ptr<QV_ClanRoles> clanRoles;

    bool CanAskClans() const;
    bool IsInClan() const; // Returns whether the player is in a clan, according to the backend's last answers.
    /// Returns the game's record of the player's clan if the group is that clan; otherwise, a new record. Never null.
    Clan RecordOf(const VXUserGroup& group) const;

    // --- Clans

    /// Creates a clan. Attributes for which the backend has no field are stored as additional ones. With a key in
    /// `once`, only one clan is created, however often the request is repeated.
    void CreateClan(Json attribs, Tag tag, Text once = {});
    /// Asks to join a clan. The player becomes a member at once, or when the clan has accepted the request; then,
    /// OnPlayerJoinedClanEvent is raised.
    void SendClanJoinRequest(const Clan& clan, ClanRole role, Text inviteID, Tag tag);
    /// Called when the player was accepted: fetches the profile, which names the clan, and the clan's members. Then
    /// raises OnClanAutoJoinedSuccessEvent.
    void ConfirmJoining(Tag tag) { CheckProfile({.hasJustJoined = true}, m_joining.Begin(tag)); }
    void LeaveClan(Tag tag);
    /// Corrects the backend's record of the player's membership if it is wrong.
    void ForceResetClanMembership(Tag tag);
    void ForceResetClanRolesCounts(const Clan& clan, Tag tag);
    void DeleteClan(bool bForced, Tag tag);
    void UpdateClan(const Json& attribs, Tag tag);
    void UpdateClanExistingEventsData(Tag tag);
    // At rest: a version of the game that no longer needs some of the clan's attributes.
    void DeleteClanAttributes(const std::vector<std::string>& names, Tag tag);
    void GetClanInfo(Text clan_id, bool bWithMembers, Tag tag);
    void ListClans(Tag tag);
    void SearchClans(TextMap queries, std::optional<int> limit, int startIndex, Tag tag);

    // --- Members

    /// Fetches the members of the player's clan, but not twice within a few seconds unless forced.
    void GetClanMembers(bool bForced, Tag tag);
    void GetClanMembers(const Clan& clan, Tag tag);
    void RemoveClanMember(Text uName, Tag tag);
    void GetClanJoinRequests(Tag tag);
    void RespondClanJoinRequests(ClanRole role, std::vector<QV_ClanJoinRequest> accepted,
                                 std::vector<QV_ClanJoinRequest> rejected, Tag tag);
    void SendClanInvites(const std::vector<User>& users, Tag tag);
    void GetPendingClanInvites(Tag tag);
    void TransferClanOwnership(Text uName, ClanRole oldOwnersRole, Tag tag);
    void PromoteClanMember(Text uName, ClanRole role, Tag tag);
    void DemoteClanMember(Text uName, ClanRole role, Tag tag);
    void FetchClanRoles(Tag tag); // At rest: clans that decide themselves what each role may do
    // At rest: a screen on which a player writes to all members; they use the chat instead
    void PostClanMessage(const Json& message, Tag tag);

private:
    using UserRef = const std::shared_ptr<VXUser>&;
    using ClanRef = const std::shared_ptr<VXClan>&;
    using ClanMembers = std::vector<std::pair<std::shared_ptr<VXUser>, std::string>>; // members with their roles
    struct Look // A check whether the player is among the clan's members.
    {
        bool isSecond = false, hasJustJoined = false;
    };

    void ListenForMembers(Connections& listening);
    void OnClanCreatedSuccessEvent(UserRef user, ClanRef clan, Tag tag);
    void OnClanDetailsSuccessEvent(ClanRef clan, bool isWithMembers, Tag tag);
    void OnJoinClanRequestSuccessEvent(UserRef user, ClanRef clan, Text request_id, bool wasMember, Tag tag);
    void StartClanUpdates(Tag tag);
    void RecountRoles(const VXException& exception, Tag tag);

    void RefreshClan(bool isOfMembers);
    void OnClanMembersListSuccessEvent(ClanRef clan, const ClanMembers& members, Tag tag);
    void CheckMembership(Look look, Tag tag);
    void CheckPlayerIsMember(Look look, Tag tag);
    void CheckProfile(Look look, Tag tag);
    void OnAutoJoined(Tag tag);
    User GiveRole(const VXClan& clan, const VXUser& user, std::optional<ClanRole> role);
    void ChangeRole(Text uName, ClanRole role, bool isPromotion, Tag tag);
    void OnOwnershipTransferred(ClanRef clan, UserRef before, ClanRole beforesRole, UserRef now, Tag tag);
    void OnJoinRequestsRetrieved(ClanRef clan, const std::vector<VXClanMembershipRequest>& told, Tag tag);
    void OnJoinRequestsAnswered(UserRef user, ClanRef clan, const std::vector<VXClanMembershipRequest>& failed,
                                Tag tag);
    void ReceiveInvites(const std::vector<VXGroupInvite>& invites, Tag tag);

    QV_AsyncMultiplayer& m_backend;
    ClanMembership m_membership{m_backend};
    OpenQuestion m_requestsAsked; // open while the game waits for the list of players who ask to join
    OpenQuestion m_resetAsked;    // open while the backend corrects its record of the player's membership
    OpenQuestion m_joining;       // open while the game fetches the clan that has accepted the player
    // the requests to join the clan that the player has answered last: the accepted and the refused ones
    std::vector<QV_ClanJoinRequest> tempAcceptedRequests, tempRejectedRequests;
    std::vector<User> tempInviteUsers; // users whose invitations are being sent
};
