// Something that the game's makers want to show to players: an event, an offer, another game, or news of a version.
// Remote variables list the promotions, with the number of times that each may open by itself, the hours between, and
// the period:
//
//     "EVENT_PROMO_PAYLOAD": "1;ThreeTowns;2;72;-1;-1;k_POP_NEWS_EV_INFO_1;0~2;..."
//
// The device stores how often the player has seen them.
#pragma once

#include "shop/StoreDataItem.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class EventData;

enum class ePromotionType : int
{
    NONE = -1,
    WHATS_NEW,
    EVENT,
    OFFER,
    MORE_GAMES
};

struct Promotion
{
    ePromotionType PromoType = ePromotionType::NONE;
    // identifies the promotion in the stored data; empty for promotions that aren't from a list
    std::string PromoID;
    // the league of an event, a product, the id of a game's news, or a version; empty: this version
    std::string Subject;
    int AppearingCount = 0;     // how often the promotion may open by itself
    int AppearingInterval = -1; // hours between two appearances
    int64_t AppearingTimeRangeMin = -1, AppearingTimeRangeMax = -1; // seconds since 1970; both -1: always
    // key of the text; for another game, of its button's text
    std::string DescriptionStr;
    int Priority = 0;                                               // lower ones come first
    std::string ImageURL;                                           // the picture of the news

    int AppearedCount = 0;
    int64_t AppearedLastTime = -1;
    bool IsActionTapped = false; // the player has gone to that game, so that the promotion never opens by itself again

    // The content of the promotion, if it is available to the player now

    std::shared_ptr<EventData> m_EventData;
    std::vector<StoreDataItem> m_StoreDataItems; // one product, or several from which the player can choose one
    struct OtherGame
    {
        int feedId = 0; // the id of the servers' news about the game
        std::string url, banner, thumbnail;
    };
    std::shared_ptr<const OtherGame> m_Game;

    /// Reads the present list of promotions, including those that aren't due.
    static std::vector<Promotion> Load(ePromotionType type);
    bool IsInRange(int64_t now) const;
    /// Whether the promotion may open by itself now.
    bool IsDue(int64_t now) const;
    /// Notes that the promotion is being shown.
    void CountAppearance() const;
    /// Notes that the player has followed the promotion.
    void NoteAction() const;
};
