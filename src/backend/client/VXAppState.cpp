/*
 * Lists, fetches and updates texts stored by key and version, for users and for groups. Both kinds
 * of owner share the reader factories: KeysReader and StateReader return functions that Execute
 * runs when the reply arrives, and the tuples they return become the arguments of the success
 * event, in that order. Updates also share FieldsOf, which packs the new texts together with their
 * checksum.
 */
#include "backend/client/VXAppState.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXUserGroup.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"

namespace Groups = Vantorix::Events::Groups;
using Vantorix::Events::Storage;

void VXAppStateEntry::Describe(Fields& f)
{
    MEMBERS(f, key, value);
    f("last_modified", last_modified);
}

// The result points into the entries vector, so it is valid only until that vector changes or is
// destroyed. It is null if the key isn't there.
const VXAppStateEntry* StoredEntries::Find(std::string_view key) const
{
    const auto entry = std::find_if(entries.begin(), entries.end(), [&](const auto& one) { return one.key == key; });
    return entry == entries.end() ? nullptr : &*entry;
}

// --- Common to users and groups

static Json ListOf(const std::vector<std::string>& texts) { return Json::Items(texts.begin(), texts.end()); }

// The function runs after its maker has returned, hence the captures by value; the shared pointer
// also keeps the owner alive until then. If the reply has no list of keys, the event gets an unset
// optional, which differs from an empty list.
template <class Owner> static auto KeysReader(std::shared_ptr<Owner> owner, const std::string& version)
{
    return [=](const Json& reply) {
        std::optional<std::vector<std::string>> keys;
        if (reply["keys"].IsList()) keys = Reply::As<std::vector<std::string>>(reply["keys"]);
        return std::tuple(owner, reply["version"].Text(version), keys);
    };
}

/// Keeps only the last entry of each key, since a reply may contain a key several times.
static void KeepLatestEntries(std::vector<VXAppStateEntry>& entries)
{
    // An entry keeps the place of its key's first appearance but takes the last content: a=1, b=2,
    // a=3 becomes a=3, b=2. The key is looked up before the entry is moved, because a moved-from
    // key could no longer be compared.
    std::vector<VXAppStateEntry> kept;
    for (VXAppStateEntry& entry : entries) {
        const auto known = std::ranges::find(kept, entry.key, &VXAppStateEntry::key);
        if (known == kept.end())
            kept.push_back(std::move(entry));
        else
            *known = std::move(entry);
    }
    entries = std::move(kept);
}

// The name of the list is captured as a bare pointer, so callers must pass text that outlives the
// request, such as a literal. The state takes its version from the reply, while the event also
// gets the version that was asked for.
template <class State, class Owner>
static auto StateReader(std::shared_ptr<Owner> owner, const std::string& version, const char* entries)
{
    return [=](const Json& reply) {
        State state{{reply["version"].Text("latest"), Reply::ListOf<VXAppStateEntry>(Reply::NeedList(reply, entries))},
                    owner};
        // several members may write a group's texts, so the reply may have a key more than once
        if constexpr (std::is_same_v<State, VXGroupState>) KeepLatestEntries(state.entries);
        // Deletions come last, so a key that is both listed and deleted ends up absent.
        for (const Json& key : reply["deleted_keys"].AllItems())
            std::erase_if(state.entries, [&](const VXAppStateEntry& entry) { return entry.key == key.Text(); });
        return std::tuple(owner, version, std::move(state));
    };
}

// The checksum is taken from the very text that is sent, after its conversion to ASCII. Writing
// the JSON a second time or changing the text afterwards could make the two disagree. One state
// a=1 is packed as a list holding one object with the members key and value.
VXManager::States VXManager::FieldsOf(const States& states, const std::string& version)
{
    Json::Items pairs;
    for (const auto& [key, value] : states) pairs.push_back(Json::Members{{"key", key}, {"value", value}});
    const std::string text = Reply::InAscii(Json(std::move(pairs)).Write());
    return {{"version", version},
            {"checksum_method", "sha1"},
            {"states", text},
            {"checksum", Encoding::ToHex(Digest::Sha1(text))}};
}

// --- Users

static std::vector<std::string> PathOf(const VXUser& user, const std::string& version)
{
    return {user.mode, user.id, version};
}

void VXManager::ListAppStateKeys(const std::shared_ptr<VXUser>& user, const std::string& version, const ReplyTag& tag)
{
    Request(Storage::listKeys, PathOf(*user, version), tag).Execute(KeysReader(user, version));
}

void VXManager::FetchAppState(const std::shared_ptr<VXUser>& user, const std::string& version, const Keys& keys,
                              const ReplyTag& tag)
{
    Request request(Storage::fetch, PathOf(*user, version), tag);
    // Unset keys leave the field out, whereas a set but empty list is still sent, as an empty JSON
    // list.
    if (keys) request.Add("keys", ListOf(*keys));
    request.Execute(StateReader<VXAppState>(user, version, "states"));
}

void VXManager::UpdateAppState(const std::shared_ptr<VXUser>& user, const States& states, const std::string& version,
                               const ReplyTag& tag, const SeenEntry& seen)
{
    Request request(Storage::update, PathOf(*user, version), tag);
    // Both fields depend on the stamp alone: without one, the key isn't sent either.
    if (!seen.stamp.empty()) request.Add("seen_key", seen.key).Add("seen", seen.stamp);
    request.Add(FieldsOf(states, version)).Execute(StateReader<VXAppState>(user, version, "updated_states"));
}

// --- Groups

void VXUserGroup::ListGroupStateKeys(const std::string& version, const ReplyTag& tag)
{
    Request(Groups::Storage::listKeys, {Kind(), id, version}, tag).Execute(KeysReader(shared_from_this(), version));
}

// The path names the group, so the user is added as separate fields. The group must already be
// owned by a shared pointer, or shared_from_this() fails.
void VXUserGroup::FetchGroupState(const VXUser& user, const std::string& version, const Keys& keys, const ReplyTag& tag)
{
    Request request(Groups::Storage::fetch, {Kind(), id, version}, tag);
    request.Add(user);
    if (keys) request.Add("keys", ListOf(*keys));
    request.Execute(StateReader<VXGroupState>(shared_from_this(), version, "states"));
}

void VXUserGroup::UpdateGroupState(const VXUser& user, const OrderedMap<std::string, std::string>& states,
                                   const std::string& version, const ReplyTag& tag)
{
    Request request(Groups::Storage::update, {Kind(), id, version}, tag);
    request.Add(user)
        .Add(VXManager::FieldsOf(states, version))
        .Execute(StateReader<VXGroupState>(shared_from_this(), version, "updated_states"));
}
