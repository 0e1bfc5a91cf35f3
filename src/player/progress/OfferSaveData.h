// The offers that the game has made to the player: which ones are running, and how often each has run. Their numbers
// refer to the shop's tables.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>

class PackedText;

struct ActiveIngameOfferItem
{
    int offerId = -1;
    int64_t triggeredTimeInSecs = 0;
    int treggeredSessionNo = 0; // the first session in which the offer may be shown
    int triggerCount = 0;       // how often the offer was shown since it last began
    bool isPuchased = false;
    bool isOfferActive = false;
    int lifeTimeCounter = 0; // how often the offer has begun
    int lifeTimeFrequecyCount = 0;
    int64_t triggeredBefore = -1; // the offer's start before the clock was corrected, see QVAsyncTimer::CorrectExpiry

    void Pack(PackedText& f);
};

class OfferSaveData
{
public:
    // Returns what the save contains about the offer; null if the offer was never made.
    ActiveIngameOfferItem* Get(int offerId);
    ActiveIngameOfferItem& Add(int offerId)
    {
        return m_ActiveIngameOffers.try_emplace(offerId).first->second = {offerId};
    }

    std::string Pack() const;
    /// Reads the saved offers. Returns false if some of the text was invalid.
    bool Load(const std::string& text);

    OrderedMap<int, ActiveIngameOfferItem> m_ActiveIngameOffers;
    std::string m_dailyOfferPurchaseDate; // start of the day of the last purchase, in seconds since 1970
};
