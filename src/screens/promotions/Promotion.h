// Something that the game's makers want to show to players: an event, an offer, another game, or news of a version.
// Remote variables list the promotions. Among other values, each has the number of times that it may open by itself
// (2), the hours between (72), and its first and last day (-1: none):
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
    // the period in which the promotion may appear, in seconds since 1970; both -1: always
    int64_t AppearingTimeRangeMin = -1, AppearingTimeRangeMax = -1;
    // key of the promotion's text; if another game is promoted, key of the button's text
    std::string DescriptionStr;
    int Priority = 0;     // promotions with a lower number come first
    std::string ImageURL; // address of the picture in the servers' news

    int AppearedCount = 0;
    int64_t AppearedLastTime = -1;
    // whether the player has followed the promotion to the other game, so that it never opens by itself again
    bool IsActionTapped = false;

    // What is promoted, if the player can have it now: an event, products or a game. The members for the other two are
    // empty.

    std::shared_ptr<EventData> m_EventData;
    std::vector<StoreDataItem> m_StoreDataItems; // one product, or several from which the player can choose one
    struct OtherGame
    {
        int feedId = 0; // the id of the servers' news about the game
        std::string url, banner, thumbnail;
    };
    std::shared_ptr<const OtherGame> m_Game;

    /// Reads all promotions of this type from the remote variable, including those that may not open by themselves now.
    static std::vector<Promotion> Load(ePromotionType type);
    bool IsInRange(int64_t now) const;
    /// Whether the promotion may open by itself now.
    bool IsDue(int64_t now) const;
    /// Stores that the promotion has appeared once more.
    void CountAppearance() const;
    /// Stores that the player has opened what the promotion shows, such as another game's page.
    void StoreVisit() const;
};
