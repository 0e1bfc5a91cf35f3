// When the player last left each clan: for a while, he can't come back.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>

class QV_ClansLeft
{
public:
    static constexpr const char* SaveKey = "QV_ClansLeft"; // among what the backend stores for him

    /// A group of strangers goes by its name: another may be made in its place.
    static const std::string& KeyOf(const std::string& clan_id, const std::string& name);

    void Add(const std::string& clan_id, int64_t timestamp);
    /// What was stored, beside what is known already.
    void Load(const std::string& data);
    /// Stores the latest ones.
    void Update() const;
    /// 0 for one that he was never in, or that he left while the servers' clock was ahead.
    int64_t ClanLeftTimestamp(const std::string& clan_id) const;
    /// Of whichever alliance it was. Events send him away from strangers, too.
    int64_t LatestTimestamp() const;
    bool HasLeftClan(const std::string& clan_id) const { return clansData.contains(clan_id); }

private:
    OrderedMap<std::string, int64_t> clansData; // seconds since 1970, by KeyOf the clans
};
