// The platform's store, in which players pay real money. This default has no store behind it, so nothing that costs
// money can be bought; a platform with a store installs its own.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

class StoreDataItem;

// At rest: a store that takes money.
class PlatformStore
{
public:
    struct Receipt
    {
        double paid = 0.0; // what the player has paid, in the currency that the store has told
        // when the subscription ends, in seconds since 1970; 0 for products that aren't subscriptions
        int64_t subscriptionEnds = 0;
    };
    using Answer = std::function<void(const std::optional<Receipt>& receipt)>;

    static PlatformStore& Current();
    /// Installs the platform's store. Null restores the default.
    static void SetStore(std::unique_ptr<PlatformStore> store);

    virtual ~PlatformStore() = default;
    virtual bool IsAvailable() const { return false; }
    /// Lets the player pay for the product. `answer` is always called, in a later frame; without a receipt, nothing was
    /// paid.
    virtual void Purchase(const StoreDataItem& product, int count, Answer answer);
    /// Asks what has become of a subscription whose time is over. An answer without a receipt means that it has ended.
    virtual void AskForRenewal(const std::string& productId, Answer answer);
};
