// How far the player has come outside his characters: what he has bought and subscribed to, and the offers that he was
// made. The game manager owns it; the save keeps it. The story, events and quests keep their own records, in src/modes.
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
    /// Of the game that runs; an empty one without a game around.
    static PlayerProgressionData& Current();
    /// Null without one.
    static const SavedSubscription* Subscription(const std::string& productId)
    {
        return Current().m_SubscriptionData.GetSubscription(productId);
    }

    StoreDataProgression m_StoreData;
    StoreSubscriptionSaveData m_SubscriptionData;
    OfferSaveData m_OfferData;
    EventCommonData m_pveCommonData;           // of all events, those of alliances too
    EventCommonData m_allianceEventCommonData; // nothing counts there: only saves have it
    UnFinishedFightData m_unFinishedFightData;
    PvPProgressionData m_PvPProgressionData;
};
