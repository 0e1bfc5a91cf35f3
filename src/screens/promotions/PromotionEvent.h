// Shows promotions, which advertise events, offers, other games and new versions: one by itself when the player comes
// home, and all available ones when the player looks at them. Owned by the game manager.
#pragma once

#include "screens/promotions/Promotion.h"

class PromotionEvent
{
public:
    /// The running game's object. If no game is running, an object that shows nothing.
    static PromotionEvent& Current();

    /// Shows what is new in this version. False if there is nothing.
    bool ShowAvailableNewPromotion();
    /// Shows the most important event or offer that is due. False if there is none.
    bool ShowAvailablePriorityPromotion();

    /// Those events and offers from the remote variables' lists that the player can have now. The most important come
    /// first, up to the allowed number.
    static std::vector<Promotion> GetAvailablePromos();
    /// Shows the promotion at `index`, with arrows that lead to the others in a circle. False if there are none.
    bool ShowActivePromotion(std::vector<Promotion> promos, size_t index);
    void ShowNextPromoOffer() { ShowNextPromotion(1); }
    void ShowPrevPromoOffer() { ShowNextPromotion(-1); }
    size_t GetPromoItemCount() const { return activePromos.size(); }
    /// Whether the product is being shown as a promotion, and the player hasn't answered yet.
    bool Shows(const StoreDataItem& product) const;
    /// Called when the player has bought the product or closed its popup. Reports the answer if the product was shown
    /// as a promotion.
    void OnAnswered(const StoreDataItem& product, bool isBought);

    std::vector<std::shared_ptr<const Promotion::OtherGame>> m_moreGamesFeeds; // other games from the servers' news

private:
    void ShowNextPromotion(int direction);
    void Open(const Promotion& promotion);
    void ReportAction(const StoreDataItem& offer, const char* action, eCurrency currency) const;

    std::vector<StoreDataItem> m_offered; // offers that the player hasn't answered yet
    std::vector<Promotion> activePromos;
    size_t promoIndex = 0;
};
