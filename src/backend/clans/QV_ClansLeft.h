// When the player has last left each clan, since they can't return for some time.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>

class QV_ClansLeft
{
public:
    static constexpr const char* SaveKey = "QV_ClansLeft"; // key in the player's stored data

    /// Returns the clan's key: its id, or for a group of strangers its name, since another group with that name may be
    /// made in its place.
    static const std::string& KeyOf(const std::string& clan_id, const std::string& name);

    void Add(const std::string& clan_id, int64_t timestamp);
    /// Reads from the player's data when they have left which clan, and adds this to what is known.
    void Load(const std::string& data);
    /// Stores in the player's data when they have last left each clan.
    void Update() const;
    /// Returns when the player has last left the clan; 0 if they were never a member, or if the servers' clock was
    /// ahead then.
    int64_t ClanLeftTimestamp(const std::string& clan_id) const;
    /// Returns when the player has last left a real alliance; those that are made for events don't count.
    int64_t LatestTimestamp() const;
    bool HasLeftClan(const std::string& clan_id) const { return clansData.contains(clan_id); } // At rest: a caller

private:
    // when the player has last left each clan, in seconds since 1970; the keys come from KeyOf
    OrderedMap<std::string, int64_t> clansData;
};
