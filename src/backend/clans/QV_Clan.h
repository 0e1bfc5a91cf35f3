// A clan as the game knows it: the player's own with all shared data, or one from a search.
#pragma once

#include "backend/async/QV_Enums.h"
#include "backend/clans/QV_ClanActivities.h"
#include "backend/clans/QV_ClanJoinRequests.h"
#include "backend/clans/QV_ClanLocks.h"
#include "backend/clans/QV_ClanPerformanceRewards.h"
#include "backend/clans/QV_ClanProfileScores.h"
#include "backend/clans/QV_ClanWallet.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"

#include <optional>

class Fields;
class QV_ChatChannel;
class QV_ChatHandler;
class ReplyTag;
class VXClan;
class VXUser;

class QV_Clan
{
public:
    using Texts = OrderedMap<std::string, std::string>;
    using User = std::shared_ptr<QV_User>;
    using Members = std::vector<std::pair<std::shared_ptr<VXUser>, std::string>>; // members with their roles

    static constexpr int MAX_COLEADER = 3; // At rest: a limit for co-leaders

    std::string id; // the clan's id: 32 hexadecimal digits
    std::string name, tag, description, country;
    double latitude = 0.0, longitude = 0.0;
    DateTime creationTime;
    std::string resources, joinCredits, joinTaxes, activityCredits, activityTaxes;
    std::string joinCriteria, leaveCriteria, customData, extras;
    Texts existingEventsData; // data of the clan's events, by the events' ids
    std::string picUrl;       // At rest: a screen that shows this picture; alliances show their crest
    ClanPrivacy privacy = ClanPrivacy::none;
    int memberMin = 0, memberMax = 0, memberCount = 0;
    bool bIsBot = false; // true for a clan of made-up players
    // true if the clan was made for players who were brought together for an event; it ends with the event
    bool isOfStrangers = false;
    bool membersStartEvents = false; // true if every member may start events, and not only leaders
    bool IsDeleted = false;
    QV_ClanProfileScores profileScores;
    // the clan's owner; this device's player as a member. Null if the game doesn't know the owner, or if the player
    // isn't a member.
    User owner, you;
    std::vector<User> members;
    PastMoment MembersRefreshTimestamp; // when the current list of members was requested
    // when the running or last request for the members was sent, in seconds since the game's start; 0 after a failure
    double membersAskedAt = 0.0;
    Texts savedData; // texts that the members share, by their keys
    Json customAttributes = Json::Object();

    QV_ClanWallet wallet;
    QV_ClanPerformanceRewards rewards;
    QV_ClanJoinRequests requests;
    QV_ClanActivities activities;
    QV_ClanLocks locks;                  // locks of single texts of the saved data
    std::optional<QV_ClanLock> lockData; // lock of the whole clan
    std::shared_ptr<QV_ChatHandler> chatHandler;
    std::shared_ptr<QV_ChatChannel> chatChannel;

    static std::shared_ptr<QV_Clan> Create(const VXClan& clan);
    /// Copies what the backend has sent about the clan. Values that it hasn't sent stay unchanged.
    void CopyFrom(const VXClan& clan);
    std::shared_ptr<VXClan> ToBackend() const;
    /// Lists the clan's attributes, by the backend's names.
    void Describe(Fields& f);
    void Clear();

    bool IsValid() const { return !id.empty() && !name.empty() && privacy != ClanPrivacy::none; }
    bool IsFull() const { return memberCount >= memberMax; }
    bool CanBeDissolved() const { return memberCount <= memberMin; }
    bool IsLocked() const { return lockData && !lockData->IsExpired(); }

    void CopyMembersFrom(const Members& users);
    /// Adds a member with this role; with `none`, the user's record keeps its role. Does nothing if the user is a
    /// member already.
    void AddMember(const User& user, ClanRole role);
    void RemoveMember(const std::string& uName);
    /// Returns the member with this user name; null if there is none.
    User GetMember(const std::string& uName) const;
    bool HasMember(const std::string& uName) const { return GetMember(uName) != nullptr; }
    int GetCount(ClanRole role) const;

    bool IsChatConnected() const;
    size_t MembersOnline() const;
    bool IsMemberOnline(const std::string& uName) const;
    /// Writes a line into the clan's chat, and adds it to the feed at once. Returns false if the player isn't connected
    /// to the chat.
    bool SendChatMessage(const std::string& message);
    void DissconnectChat();

    // Sends attributes that the game adds to the clan's record. The backend answers with OnClanUpdateSuccessEvent.
    void UpdateCustomAttributes(const Json& attribs, const ReplyTag& tag) const;
    void DeleteCustomAttributes(const std::vector<std::string>& names, const ReplyTag& tag) const;
    /// Prepares attributes for a request that creates or changes a clan: moves values for which the backend has no
    /// field into "attributes".
    static Json PopulateClanAttribs(const Json& attribs);

private:
    void ReadAttributes(const Json& told);
    void UpdateOwnMember(const VXClan& clan);
    User MakeMember(const VXUser& user, const std::string& role) const;
    void MarkOwner(QV_User& member) const;
    void AddNewMember(const User& member);
};
