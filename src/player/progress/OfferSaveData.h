// The offers that the game has made to the player: which run, and how often each has run. Their numbers lead to the
// tables of the shop.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>

class PackedText;

struct ActiveIngameOfferItem
{
    int offerId = -1;
    int64_t triggeredTimeInSecs = 0;
    int treggeredSessionNo = 0; // from that session on it may be shown
    int triggerCount = 0;       // how often it was shown in this run
    bool isPuchased = false;
    bool isOfferActive = false;
    int lifeTimeCounter = 0; // how often it has run
    int lifeTimeFrequecyCount = 0;
    int64_t triggeredBefore = -1; // see QVAsyncTimer::Follow

    void Pack(PackedText& f);
};

class OfferSaveData
{
public:
    ActiveIngameOfferItem* Get(int offerId); // null for one that was never made
    ActiveIngameOfferItem& Add(int offerId)
    {
        return m_ActiveIngameOffers.try_emplace(offerId).first->second = {offerId};
    }

    std::string Pack() const;
    /// False where some of it made no sense.
    bool Load(const std::string& text);

    OrderedMap<int, ActiveIngameOfferItem> m_ActiveIngameOffers;
    std::string m_dailyOfferPurchaseDate; // the beginning of that day, in seconds since 1970
};
