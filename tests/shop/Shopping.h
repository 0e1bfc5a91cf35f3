// A player in a store with the packaged prices.
#pragma once

#include "player/OnePlayer.h"
#include "services/pricing/PricingPlugin.h"
#include "shop/PlatformStore.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "support/servers/RemoteDataServer.h"

/// Loads the packaged prices.
inline void LoadPrices()
{
    StartServices("");
    PricingPlugin::RefreshPricingItems({}, 1);
    EXPECT_TRUE(RunFramesUntil(PricingPlugin::IsInitialized));
}

class Shopping : public OnePlayer
{
protected:
    Shopping() { LoadPrices(); }

    static const StoreDataItem& Product(const std::string& key)
    {
        const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix." + key);
        if (!product) throw std::runtime_error("The store doesn't have " + key);
        return *product;
    }
    /// Buys the product, and waits for the answer: purchases with real money take some frames.
    static bool Buys(const StoreDataItem& product, int count = 1)
    {
        std::optional<bool> answer;
        Till::Buy(product, count, [&](bool isBought) { answer = isBought; });
        EXPECT_TRUE(RunFramesUntil([&] { return answer.has_value(); }));
        return answer.value_or(false);
    }
    void Earn(eCurrency currency, int amount) { Player().m_wallet.AttemptCredit(currency, amount, ""); }
};

/// A platform's store in which every purchase succeeds.
class GenerousStore : public PlatformStore
{
public:
    explicit GenerousStore(int64_t subscriptionEnds) : m_ends(subscriptionEnds) {}
    void Purchase(const StoreDataItem&, int, Answer answer) override
    {
        answer(Receipt{.paid = 5.0, .subscriptionEnds = m_ends});
    }

private:
    int64_t m_ends;
};
