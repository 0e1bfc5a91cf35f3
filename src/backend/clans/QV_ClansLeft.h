// When the player has last left each clan. For some time after that, the player can't return.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>

class QV_ClansLeft
{
public:
    // key of the list of clans that the player has left, in the player's stored data
    static constexpr const char* SaveKey = "QV_ClansLeft";

    /// Returns the clan's key: its id, or for a group of strangers its name, since another group with that name may be
    /// made in its place.
    static const std::string& KeyOf(const std::string& clan_id, const std::string& name);

    void Add(const std::string& clan_id, int64_t timestamp);
    /// Reads from the player's stored data when the player has left each clan, and adds this to what is known.
    void Load(const std::string& data);
    /// Writes into the player's stored data when the player has left the latest clans, at most five.
    void Update() const;
    /// Returns when the player has last left the clan; 0 if the player was never a member, or if the servers' clock was
    /// ahead then.
    int64_t ClanLeftTimestamp(const std::string& clan_id) const;
    /// Returns when the player has last left a real alliance; those that are made for events don't count.
    int64_t LatestTimestamp() const;
    // At rest: a screen that marks the player's former clans
    bool HasLeftClan(const std::string& clan_id) const { return clansData.contains(clan_id); }

private:
    // when the player has last left each clan, in seconds since 1970; the keys come from KeyOf
    OrderedMap<std::string, int64_t> clansData;
};
