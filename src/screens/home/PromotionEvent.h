// What the game's makers want players to see when they come home: an event, an offer, or what a new version has
// brought. Remote variables list them, each with how often it may appear, how many hours apart and between which times:
//
//     "EVENT_PROMO_PAYLOAD": "1;ThreeTowns;2;72;-1;-1;k_POP_NEWS_EV_INFO_1;0~2;..."
//
// How often the player has seen them is kept on his device.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

enum class ePromotionType : int
{
    WHATS_NEW,
    EVENT,
    OFFER
};

struct Promotion
{
    ePromotionType PromoType = ePromotionType::EVENT;
    std::string PromoID;        // under which it is remembered
    std::string Subject;        // an event of the calendar, a product, or a version of the game
    int AppearingCount = 0;     // at most
    int AppearingInterval = -1; // hours
    int64_t AppearingTimeRangeMin = -1, AppearingTimeRangeMax = -1; // seconds since 1970; both -1: always
    std::string DescriptionStr;                                     // a key
    int Priority = 0;                                               // lower ones come first
    std::string ImageURL;                                           // of news

    int AppearedCount = 0;
    int64_t AppearedLastTime = -1;

    bool IsDue(int64_t now) const;
};

// At rest: other games, and arrows between promotions that the player opens himself.
namespace PromotionEvent {

/// As they are listed now, whether or not they are due.
std::vector<Promotion> Load(ePromotionType type);
/// It has just been shown.
void Remember(const Promotion& shown);

/// Events and offers that are due and there, the most important one. False where there is none.
bool ShowAvailablePriorityPromotion();

}
