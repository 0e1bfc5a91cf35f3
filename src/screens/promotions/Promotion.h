// Something that the game's makers want players to see: an event, an offer, another game of theirs, or what a new
// version has brought. Remote variables list them, each with how often it may come up by itself, how many hours apart
// and between which times:
//
//     "EVENT_PROMO_PAYLOAD": "1;ThreeTowns;2;72;-1;-1;k_POP_NEWS_EV_INFO_1;0~2;..."
//
// How often the player has seen them is kept on his device.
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
    std::string PromoID;        // under which it is remembered; empty for what nobody has listed
    std::string Subject;        // an event of the calendar, a product, news of a game, or a version; none: its own
    int AppearingCount = 0;     // at most
    int AppearingInterval = -1; // hours
    int64_t AppearingTimeRangeMin = -1, AppearingTimeRangeMax = -1; // seconds since 1970; both -1: always
    std::string DescriptionStr;                                     // a key; of another game, that of its button
    int Priority = 0;                                               // lower ones come first
    std::string ImageURL;                                           // of news

    int AppearedCount = 0;
    int64_t AppearedLastTime = -1;
    bool IsActionTapped = false; // he has gone to that game: it never comes up by itself again

    // What it is about, where the player can have it now

    std::shared_ptr<EventData> m_EventData;
    std::vector<StoreDataItem> m_StoreDataItems; // one, or several of which he takes one
    struct OtherGame
    {
        int feedId = 0; // of the servers' news that tells of it
        std::string url, banner, thumbnail;
    };
    std::shared_ptr<const OtherGame> m_Game;

    /// As they are listed now, whatever the time.
    static std::vector<Promotion> Load(ePromotionType type);
    bool IsInRange(int64_t now) const;
    /// The promotion may come up by itself.
    bool IsDue(int64_t now) const;
    /// The promotion comes up just now.
    void CountAppearance() const;
    /// The player has followed the promotion.
    void NoteAction() const;
};
