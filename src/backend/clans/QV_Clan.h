// A clan as the game knows it: the player's own, with all that its members share, or one that he has found.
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
    using Members = std::vector<std::pair<std::shared_ptr<VXUser>, std::string>>; // with their roles

    static constexpr int MAX_COLEADER = 3;

    std::string id; // 32 hexadecimal digits
    std::string name, tag, description, country;
    double latitude = 0.0, longitude = 0.0;
    DateTime creationTime;
    std::string resources, joinCredits, joinTaxes, activityCredits, activityTaxes;
    std::string joinCriteria, leaveCriteria, customData, extras;
    Texts existingEventsData; // by the events' ids
    std::string picUrl;       // At rest: that picture; alliances show their crest
    ClanPrivacy privacy = ClanPrivacy::none;
    int memberMin = 0, memberMax = 0, memberCount = 0;
    bool bIsBot = false; // the computer runs it
    bool IsDeleted = false;
    QV_ClanProfileScores profileScores;
    User owner, you; // null: not known, or not in it
    std::vector<User> members;
    PastMoment MembersRefreshTimestamp; // when they were asked for, of whom it tells
    double membersAskedAt = 0.0;        // in seconds since the start
    Texts savedData;                    // that its members share
    Json customAttributes = Json::Object();

    QV_ClanWallet wallet;
    QV_ClanPerformanceRewards rewards;
    QV_ClanJoinRequests requests;
    QV_ClanActivities activities;
    QV_ClanLocks locks;                  // of single keys of the saved data
    std::optional<QV_ClanLock> lockData; // of the whole clan
    std::shared_ptr<QV_ChatHandler> chatHandler;
    std::shared_ptr<QV_ChatChannel> chatChannel;

    static std::shared_ptr<QV_Clan> Create(const VXClan& clan);
    /// What the backend's record lacks stays.
    void CopyFrom(const VXClan& clan);
    std::shared_ptr<VXClan> ToBackend() const;
    /// Its attributes, by the backend's names for them.
    void Describe(Fields& f);
    void Clear();

    bool IsValid() const { return !id.empty() && !name.empty() && privacy != ClanPrivacy::none; }
    bool IsFull() const { return memberCount >= memberMax; }
    bool CanBeDissolved() const { return memberCount <= memberMin; }
    bool IsLocked() const { return lockData && !lockData->IsExpired(); }

    void CopyMembersFrom(const Members& users);
    /// Who is in it already stays as he is. None: he keeps his role.
    void AddMember(const User& user, ClanRole role);
    void RemoveMember(const std::string& uName);
    /// Null where he isn't in it.
    User GetMember(const std::string& uName) const;
    bool HasMember(const std::string& uName) const { return GetMember(uName) != nullptr; }
    int GetCount(ClanRole role) const;

    bool IsChatConnected() const;
    size_t MembersOnline() const;
    bool IsMemberOnline(const std::string& uName) const;
    /// To all members. It stands in the feed at once. False where it can't go out now.
    bool SendChatMessage(const std::string& message);
    void DissconnectChat();

    // The backend answers with OnClanUpdateSuccessEvent and OnDeleteClanAttributesSuccessEvent.
    void UpdateCustomAttributes(const Json& attribs, const ReplyTag& tag) const;
    void DeleteCustomAttributes(const std::vector<std::string>& names, const ReplyTag& tag) const;
    /// For a request that creates or changes a clan: what the backend has no field for goes into "attributes".
    static Json PopulateClanAttribs(const Json& attribs);

private:
    void TakeAttributes(const Json& told);
    void TakeYou(const VXClan& clan);
    User MakeMember(const VXUser& user, const std::string& role) const;
    void MarkOwner(QV_User& member) const;
    void Enter(const User& member);
};
