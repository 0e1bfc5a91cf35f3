// When the player last left each clan: for a while, he can't come back.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>

class QV_ClansLeft
{
public:
    static constexpr const char* SaveKey = "QV_ClansLeft"; // among what the backend stores for him

    void Add(const std::string& clan_id, int64_t timestamp);
    /// What was stored, beside what is known already.
    void Load(const std::string& data);
    /// Stores the latest ones.
    void Update() const;
    /// 0 for one that he was never in, or that he left while the servers' clock was ahead.
    int64_t ClanLeftTimestamp(const std::string& clan_id) const;
    int64_t LatestTimestamp() const; // whichever it was
    bool HasLeftClan(const std::string& clan_id) const { return clansData.contains(clan_id); }

private:
    OrderedMap<std::string, int64_t> clansData; // seconds since 1970, by the ids of the clans
};
