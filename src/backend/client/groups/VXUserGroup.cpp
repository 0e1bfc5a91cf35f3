#include "backend/client/groups/VXUserGroup.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "backend/client/groups/VXFaction.h"
#include "engine/data/Text.h"

namespace Groups = Vantorix::Events::Groups;

// --- Reading the backend's replies

VXUserGroup::VXUserGroup(const std::string& group_id) : id(Reply::Id(group_id)) {}

std::shared_ptr<VXUserGroup> VXUserGroup::Read(const std::string& kind, const Json& json, const User& member)
{
    if (kind == "faction") return VXFaction::Read(json);
    if (kind != "clan") throw Reply::Unreadable("groups of an unknown kind: " + kind);
    auto clan = std::make_shared<VXClan>();
    clan->member = member;
    clan->update(json);
    return clan;
}

void VXUserGroup::Describe(Fields& f)
{
    f("id", id).Required();
    MEMBERS(f, name, description, image_url, membership, join_credits, join_taxes, activity_credits, activity_taxes);
    MEMBERS(f, resources, npc, deleted);
    SKIPPED(f, creation_time, attributes, scores, wallet);
}

/// Reads when the group was created. The backend writes this as milliseconds since 1970, or as a date.
static DateTime CreationTime(const Json& json)
{
    if (const std::optional<DateTime> date = Reply::Date(json)) return *date;
    return DateTime::FromUnixMilliseconds(Text::ToInt64(Reply::Text(json)).value_or(0));
}

void VXUserGroup::update(const Json& data)
{
    VXGroupWallet held = wallet;
    held.set(data["wallet"]);
    if (Result<void> read = ReplaceFromJson(data, *this); !read) throw Reply::Unreadable(read.Error());
    id = Reply::Id(id);
    if (!data["creation_time"].IsNull()) creation_time = CreationTime(data["creation_time"]);
    for (auto [key, text] : {std::pair("name", &name),
                             {"description", &description},
                             {"image_url", &image_url},
                             {"membership", &membership}})
        if (const Json* taken = data.Find(key); taken && taken->IsNull()) text->clear();
    if (data["attributes"].IsObject()) attributes = data["attributes"];
    if (data["profile_scores"].IsObject()) scores.set(data["profile_scores"]);
    wallet = held;
}

void VXGroupWallet::set(const Json& data)
{
    if (data["currencies"].IsObject()) currencies = Reply::As<Currencies>(data["currencies"]);
}

// --- Requests

static std::vector<std::string> PathOf(const VXUserGroup& group) { return {group.Kind(), group.id}; }
static std::vector<std::string> PathOf(const VXUserGroup& group, const VXUser& user)
{
    return {group.Kind(), group.id, user.mode, user.id};
}

void VXGroupProfileScores::Refresh(const std::shared_ptr<VXUser>& caller, const ReplyTag& tag)
{
    Request(Groups::Scores::fetch, PathOf(*parent, *caller), tag)
        .Execute([group = parent->shared_from_this()](const Json& reply) {
            group->scores.set(Reply::Need(reply, "profile_scores"));
            return std::tie(group->scores);
        });
}

void VXGroupProfileScores::UpdateScores(const std::shared_ptr<VXUser>& caller,
                                        const OrderedMap<std::string, std::string>& updates,
                                        const std::string& league_id, const ReplyTag& tag)
{
    std::shared_ptr<VXUserGroup> group = parent->shared_from_this();
    Request request(Groups::Scores::update, PathOf(*parent, *caller), tag);
    request.AddScores(updates, league_id);
    request.WhenUnclear([group, caller] { group->scores.Refresh(caller, {}); });
    request.Execute([group, updates](const Json& reply) {
        if (reply["profile_scores"].IsObject())
            group->scores.set(reply["profile_scores"]);
        else
            group->scores.Apply(updates);
        return std::tie(group, group->scores);
    });
}

static auto WalletReader(const VXGroupWallet& wallet, const char* key)
{
    return [group = wallet.parent->shared_from_this(), key](const Json& reply) {
        group->wallet.set(Reply::Need(reply, key));
        return std::tie(group->wallet);
    };
}

void VXGroupWallet::Refresh(const ReplyTag& tag)
{
    Request(Groups::Wallet::list, PathOf(*parent), tag).Execute(WalletReader(*this, "wallet"));
}

static void ChangeWallet(const Vantorix::Operation<VXGroupWallet&>& operation, const VXGroupWallet& wallet,
                         const VXGroupWallet::Currencies& amounts, const ReplyTag& tag, const std::string& once,
                         const VXManager::States& states = {})
{
    Request(operation, PathOf(*wallet.parent), tag)
        .Add(amounts)
        .Add(states.empty() ? states : VXManager::FieldsOf(states, "latest"))
        .Once(once)
        .WhenUnclear([group = wallet.parent->shared_from_this()] { group->wallet.Refresh({}); })
        .Execute(WalletReader(wallet, "updated_wallet"));
}

void VXGroupWallet::Debit(const Currencies& amounts, const ReplyTag& tag, const std::string& once,
                          const OrderedMap<std::string, std::string>& states)
{
    ChangeWallet(Groups::Wallet::debit, *this, amounts, tag, once, states);
}

void VXGroupWallet::Credit(const Currencies& amounts, const ReplyTag& tag, const std::string& once)
{
    ChangeWallet(Groups::Wallet::credit, *this, amounts, tag, once);
}

// --- Locks

static Json LockOf(const Json& reply)
{
    Json lock = Json::Members{{"new_lock", Reply::As<bool>(reply["new_lock"]) ? 1 : 0}};
    for (const auto& [name, time] : Reply::Need(reply, "lock_time").AllMembers()) lock.Set(name, time);
    return lock;
}

template <class... Results> static void AddTimeout(Request<Results...>& request, int64_t timeout)
{
    if (timeout > 0) request.Add("timeout", timeout);
}

void VXUserGroup::Lock(const User& user, int64_t timeout, const ReplyTag& tag)
{
    Request request(Groups::Lock::lock, PathOf(*this, *user), tag);
    AddTimeout(request, timeout);
    request.Execute(
        [group = shared_from_this(), user](const Json& reply) { return std::tuple(group, user, LockOf(reply)); });
}

void VXUserGroup::Unlock(const User& user, const ReplyTag& tag)
{
    Request(Groups::Lock::unlock, PathOf(*this, *user), tag).Execute([group = shared_from_this(), user](const Json&) {
        return std::tuple(group, user);
    });
}

void VXUserGroup::LockStateKey(const User& user, const std::string& key, int64_t timeout, const ReplyTag& tag)
{
    Request request(Groups::Storage::lockKey, PathOf(*this), tag);
    AddTimeout(request.Add(*user).Add("key", key), timeout);
    request.Execute([group = shared_from_this(), user, key](const Json& reply) {
        return std::tuple(group, user, key, LockOf(reply));
    });
}

void VXUserGroup::UnlockStateKey(const User& user, const std::string& key, const ReplyTag& tag)
{
    Request(Groups::Storage::unlockKey, PathOf(*this), tag)
        .Add(*user)
        .Add("key", key)
        .Execute([group = shared_from_this(), user, key](const Json&) { return std::tuple(group, user, key); });
}
