// The player's progress apart from characters: purchases, subscriptions and offers. The game manager owns it; the save
// keeps it. The story, events and quests have their own records in src/modes.
#pragma once

#include "player/progress/EventCommonData.h"
#include "player/progress/OfferSaveData.h"
#include "player/progress/PvPProgressionData.h"
#include "player/progress/StoreDataProgression.h"
#include "player/progress/StoreSubscriptionSaveData.h"
#include "player/progress/UnFinishedFightData.h"

class PlayerProgressionData
{
public:
    /// Returns the running game's data; without a game, empty data.
    static PlayerProgressionData& Current();
    /// The player's subscription to this product; null if there is none.
    static const SavedSubscription* Subscription(const std::string& productId)
    {
        return Current().m_SubscriptionData.GetSubscription(productId);
    }

    StoreDataProgression m_StoreData;
    StoreSubscriptionSaveData m_SubscriptionData;
    OfferSaveData m_OfferData;
    // how many fights in a row the player has won and lost in all events, including those of alliances
    EventCommonData m_pveCommonData;
    EventCommonData m_allianceEventCommonData; // unused; kept only for the save
    UnFinishedFightData m_unFinishedFightData;
    PvPProgressionData m_PvPProgressionData;
};
