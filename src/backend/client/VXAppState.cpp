#include "backend/client/VXAppState.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "engine/data/Digest.h"
#include "engine/data/Encoding.h"

using Vantorix::Events::Storage;

void VXAppStateEntry::Describe(Fields& f)
{
    MEMBERS(f, key, value);
    f("last_modified", last_modified);
}

const VXAppStateEntry* VXAppState::Find(std::string_view key) const
{
    const auto entry = std::find_if(entries.begin(), entries.end(), [&](const auto& one) { return one.key == key; });
    return entry == entries.end() ? nullptr : &*entry;
}

static std::vector<std::string> PathOf(const VXUser& user, const std::string& version)
{
    return {user.mode, user.id, version};
}

static VXAppState StateOf(const std::shared_ptr<VXUser>& user, const Json& reply, std::string_view entries)
{
    return {user, Reply::Need(reply, "version").Text(),
            Reply::ListOf<VXAppStateEntry>(Reply::NeedList(reply, entries))};
}

static Json ListOf(const std::vector<std::string>& texts) { return Json::Items(texts.begin(), texts.end()); }

void VXManager::ListAppStateKeys(const std::shared_ptr<VXUser>& user, const std::string& version,
                                 const std::string& tag)
{
    Request(Storage::listKeys, PathOf(*user, version), tag).Execute([=](const Json& reply) {
        Keys keys;
        if (reply["keys"].IsList()) keys = Reply::As<std::vector<std::string>>(reply["keys"]);
        return std::tuple(user, reply["version"].Text(version), keys);
    });
}

void VXManager::FetchAppState(const std::shared_ptr<VXUser>& user, const std::string& version, const Keys& keys,
                              const std::string& tag)
{
    Request request(Storage::fetch, PathOf(*user, version), tag);
    if (keys) request.Add("keys", ListOf(*keys));
    request.Execute([=](const Json& reply) { return std::tuple(user, version, StateOf(user, reply, "states")); });
}

void VXManager::UpdateAppState(const std::shared_ptr<VXUser>& user, const States& states, const std::string& version,
                               const std::string& tag)
{
    Json::Items pairs;
    for (const auto& [key, value] : states) pairs.push_back(Json::Members{{"key", key}, {"value", value}});
    const std::string text = Reply::InAscii(Json(std::move(pairs)).Write());
    Request(Storage::update, PathOf(*user, version), tag)
        .Add("version", version)
        .Add("checksum_method", "sha1")
        .Add("states", text)
        .Add("checksum", Encoding::ToHex(Digest::Sha1(text)))
        .Execute([=](const Json& reply) { return std::tuple(user, version, StateOf(user, reply, "updated_states")); });
}
