// The season pass that the player has, and the end of the player's subscription. The inventory owns it and reacts to
// changes.
#pragma once

#include "core/data/PackedRecord.h"
#include "items/kinds/ePasses.h"

#include <cstdint>
#include <string>

class PackedText;
class SeasonPass;

struct OwnedSeasonPass : PackedRecord
{
    eSeasonPassType m_eSeasonPassType = eSeasonPassType::NONE;
    int64_t m_StartTime = -1;
    int64_t m_EndTime = -1;
    std::string m_NameKey;
    int m_PassUniqueID = 0;
    int64_t m_SubscriptionEndTime = -1; // when the subscription ends, in seconds since 1970; -1: there is none

    /// Whether the subscription is active. After its end, it stays active for as long as the store calls it valid.
    bool IsSubscriptionSeasonPassActive(int64_t now) const;
    /// Returns the later end of the pass and the subscription; 0 if the player has neither.
    int64_t LastsUntil() const;
    void Take(const SeasonPass& pass);

    std::string Pack() const;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

    /// Returns the current season's pass; null if there is none, or if the player's level is too low for events.
    static const SeasonPass* GetActiveSeasonPass();
    /// Returns the current season's pass, whatever the player's level is. Items of a pass can be used at any level.
    static const SeasonPass* Running();
    /// Whether this player can buy the subscription now.
    static bool GetSubscriptionKravixPassActive(eSubscriptionKravixPassType pass);
};
