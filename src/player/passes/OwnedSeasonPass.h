// The pass of a season that the player has, and until when his subscription lasts. The inventory owns it and follows
// what becomes of it.
#pragma once

#include "items/kinds/ePasses.h"

#include <cstdint>
#include <string>

class PackedText;
class SeasonPass;

struct OwnedSeasonPass
{
    eSeasonPassType m_eSeasonPassType = eSeasonPassType::NONE;
    int64_t m_StartTime = -1;
    int64_t m_EndTime = -1;
    std::string m_NameKey;
    int m_PassUniqueID = 0;
    int64_t m_SubscriptionEndTime = -1; // -1: none

    /// Also while the store still confirms it, whatever the time says.
    bool IsSubscriptionSeasonPassActive(int64_t now) const;
    /// Of whichever lasts longer; 0 without one.
    int64_t LastsUntil() const;
    void Take(const SeasonPass& pass);

    std::string Pack() const;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

    /// The pass that runs now; null without one, and below the level that opens events.
    static const SeasonPass* GetActiveSeasonPass();
    /// At any level: what belongs to it may be used at once.
    static const SeasonPass* Running();
    /// Whether it is on offer, for players who may have it.
    static bool GetSubscriptionKravixPassActive(eSubscriptionKravixPassType pass);
};
