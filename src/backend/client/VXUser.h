// An account at the backend: the player's own after the login, and others from replies. It is identified by `mode`, the
// service with which the user signs in (such as an email address or the device), and by the user's id at that service.
// The object is shared, and replies update the object that has sent the request.
#pragma once

#include "backend/client/ReplyTag.h"
#include "backend/client/ScoreValues.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXSession;
class VXUser;
class VXUserGroup;
enum class LobbyFilter : int;
enum class SocialFilterMode : int;
enum class SortOrder : int;
struct VXFriendRequest;
struct VXGiftItem;

struct VXProfileScores : ScoreValues
{
    VXUser* parent = nullptr;

    /// Sends changes to the user's scores: "+2" and "-2" change a score, "2" replaces it.
    void UpdateScores(const OrderedMap<std::string, std::string>& updates, const std::string& league_id,
                      const ReplyTag& tag);
};

struct VXWallet
{
    using Currencies = OrderedMap<std::string, float>;

    VXUser* owner = nullptr;
    Currencies currencies;

    void update(const Json& data);
    void Refresh(const ReplyTag& tag);
    void Debit(const Currencies& amounts, const ReplyTag& tag);
    void Credit(const Currencies& amounts, const ReplyTag& tag);
};

class VXUser : public std::enable_shared_from_this<VXUser>
{
public:
    using Attributes = OrderedMap<std::string, std::string>;

    /// Creates the record of a user. Without mode and id, it stays empty until a reply fills it.
    static std::shared_ptr<VXUser> Make(const std::string& mode = {}, const std::string& id = {});
    VXUser(const VXUser&) = delete;
    VXUser& operator=(const VXUser&) = delete;

    std::string mode, id;
    std::string joined; // when the account was created, in the backend's format for dates
    std::string login_status;
    std::string vx_id; // the account's id, which stays the same if `id` changes
    std::optional<bool> is_bot, deleted, locked;
    VXProfileScores profile_scores{{}, this};
    VXWallet wallet{this, {}};
    std::map<std::string, std::shared_ptr<VXSession>> active_sessions;
    std::vector<std::shared_ptr<VXUserGroup>> groups;

    const Attributes& attribs() const { return _attribs; }
    std::string Attribute(std::string_view name) const; // Returns an attribute; empty if the user doesn't have it.
    /// Sets an attribute in this object only, not at the backend.
    void SetAttribute(const std::string& name, const std::string& value) { _attribs[name] = value; }
    std::string UserName() const;
    std::string picture_url() const;
    std::vector<std::string> Path() const { return {mode, id}; }
    /// Returns the modes and ids of several users, for requests about them.
    static Json PathsOf(const std::vector<std::shared_ptr<VXUser>>& users);

    /// Returns the attributes that identify an account on a service, the most important first.
    static const std::vector<std::string>& ID_ATTRS();
    static std::string getModeForService(std::string_view service);
    static std::string getServiceForMode(std::string_view attribute);
    /// Returns whether the two users are equal in all attributes that both have.
    bool Equals(const VXUser& other) const;

    /// Reads the user's whole profile from a reply. If any part of it can't be read, this object doesn't change.
    void update(const Json& data);
    /// Reads the user's attributes, which stand in the member "attribs" of `data`.
    void update_attribs(const Json& data);
    void update_scores(const Json& data);
    /// Reads whether the user is made up ("is_bot"), deleted or locked.
    void update_flags(const Json& data);

    // --- Profile

    static void Create(const std::string& mode, const std::string& id, const Attributes& attribs, const ReplyTag& tag);
    /// Logs the user in, and fetches the profile.
    void Login(const std::string& password, const ReplyTag& tag);
    void Logout(const ReplyTag& tag);
    void RefreshProfile(const ReplyTag& tag);
    /// Sends changed attributes. They take effect in this object once the server has accepted them.
    void UpdateProfile(const Attributes& changes, const ReplyTag& tag);
    void DeleteAttrs(const std::vector<std::string>& names, const ReplyTag& tag);
    void RefreshScores(const ReplyTag& tag);
    /// Searches users by their attributes, whose values may begin with a comparison, such as ">=". Without
    /// `extra_fields`, the answer contains the usual attributes.
    static void Search(const Attributes& queries, const std::optional<std::vector<std::string>>& extra_fields,
                       const ReplyTag& tag);

    // --- Other users and leaderboards. Each function is defined beside the records that it returns

    using Users = std::vector<std::shared_ptr<VXUser>>;
    static std::shared_ptr<VXUser> Read(const Json& entry);
    /// Reads a user from an object in which mode, id, scores and attributes stand side by side.
    static std::shared_ptr<VXUser> ReadFlat(const Json& entry);

    void FindOpponents(LobbyFilter filter, float delta, int start, int limit, const ReplyTag& tag);
    void FindRandomOpponents(LobbyFilter filter, float delta, float epsilon, int limit, bool exclude_friends,
                             bool online_only, const Attributes& custom_queries, const ReplyTag& tag);
    void FetchHistory(int64_t start, int64_t limit, SortOrder order, const ReplyTag& tag);

    void FetchFriends(SocialFilterMode filter, int start, int count, const ReplyTag& tag);
    void SendFriendRequests(const Users& friends, const ReplyTag& tag);
    void ListFriendRequests(const ReplyTag& tag);
    void FriendRequestReply(const VXFriendRequest& request, bool accept, const ReplyTag& tag);
    // At rest: a screen with friends.
    void Unfriend(const std::shared_ptr<VXUser>& other, bool confirm, const ReplyTag& tag);

    void ListGiftRequests(int start, int limit, SortOrder ordering, const ReplyTag& tag);
    // At rest: a screen on which players give each other items.
    void SendGifts(const std::vector<VXGiftItem>& items, const Users& users, const ReplyTag& tag);

    /// Fetches a part of a leaderboard, with the user's own entry and those of friends.
    void FetchLeaderboards(int64_t start, int64_t limit, const std::string& lb_id, const Attributes& extra_params,
                           const ReplyTag& tag);
    void FetchMyLBEntry(const std::string& lb_id, const Attributes& extra_params, const ReplyTag& tag);
    /// Fetches the best entries of a leaderboard and those near the user. If a count is below 0, the server chooses it.
    void FetchMyLBNearbyEntries(const std::string& lb_id, int64_t top_count, int64_t limit, int64_t higher_count,
                                int64_t lower_count, const Attributes& extra_params, const ReplyTag& tag);
    // At rest: a server that has achievements.
    void FetchAchievements(const ReplyTag& tag);
    void FetchQuests(const std::string& quest_status, const ReplyTag& tag);

private:
    VXUser() = default;
    void Change(const Attributes& changes);

    Attributes _attribs;
    /// For each request for the profile that isn't answered yet: attributes that were changed after it was sent. The
    /// answer may still have their old values.
    std::vector<std::weak_ptr<Attributes>> m_changedSince;
    /// Number of the latest change to the user's attributes that was sent to the backend. If answers arrive in another
    /// order than the changes were sent, an older change doesn't replace a newer one.
    int m_turn = 0;
    std::map<std::string, int> m_newest;
};
