// Puts promotions in front of the player: one by itself when he comes home, and all that are there for him one after
// another when he looks at them himself. The game manager owns it.
#pragma once

#include "screens/promotions/Promotion.h"

class PromotionEvent
{
public:
    /// Of the game that runs; without a game around, one that shows nothing.
    static PromotionEvent& Current();

    /// What is new in this version of the game. False where there is nothing.
    bool ShowAvailableNewPromotion();
    /// The most important event or offer that is due. False where there is none.
    bool ShowAvailablePriorityPromotion();

    /// Events and offers that are listed and that he can have now, the most important first, as many as he may look at.
    static std::vector<Promotion> GetAvailablePromos();
    /// With arrows to the others, around the end. False where there are none.
    bool ShowActivePromotion(std::vector<Promotion> promos, size_t index);
    void ShowNextPromoOffer() { Turn(1); }
    void ShowPrevPromoOffer() { Turn(-1); }
    size_t GetPromoItemCount() const { return activePromos.size(); }
    /// The player sees that product as a promotion, and hasn't answered yet.
    bool Shows(const StoreDataItem& product) const;
    /// The player has bought that, or closed it. Whoever makes the game hears of it if it was a promotion.
    void NoteAnswer(const StoreDataItem& product, bool isBought);

    std::vector<std::shared_ptr<const Promotion::OtherGame>> m_moreGamesFeeds; // of which the servers' news tell

private:
    void Turn(int direction);
    void Open(const Promotion& promotion);
    void Tell(const StoreDataItem& offer, const char* action, eCurrency currency) const;

    std::vector<StoreDataItem> m_offered; // he hasn't answered yet
    std::vector<Promotion> activePromos;
    size_t promoIndex = 0;
};
