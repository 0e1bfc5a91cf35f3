// A faction: one of the few predefined groups of the backend, for any number of users.
// At rest: a server that has factions; the game's own servers only know clans.
#pragma once

#include "backend/client/ReplyTag.h"
#include "backend/client/VXActivityRecord.h"
#include "backend/client/groups/VXUserGroup.h"

class VXFaction : public VXUserGroup
{
public:
    explicit VXFaction(const std::string& faction_id = {}) : VXUserGroup(faction_id) {}
    static std::shared_ptr<VXFaction> Read(const Json& json);

    int64_t member_count = 0;
    bool geo_auto_allocate = false;

    const char* Kind() const override { return "faction"; }
    void Describe(Fields& f) override;

    static void ListFactions(const ReplyTag& tag);
    void GetFactionDetails(const ReplyTag& tag);
    void Join(const User& user, const ReplyTag& tag);
    void Leave(const User& user, const ReplyTag& tag);
    void FetchFactionActivities(int start, int limit, const ReplyTag& tag);
    void PostActivity(const User& user, const std::string& activity_type, const VXActivityRecord::Audience& scopes,
                      const Json& extra_data, const ReplyTag& tag);
    void PostMessage(const User& user, const Json& message, const ReplyTag& tag);

private:
    std::shared_ptr<VXFaction> Self() { return std::static_pointer_cast<VXFaction>(shared_from_this()); }
};
