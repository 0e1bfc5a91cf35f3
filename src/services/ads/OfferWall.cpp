#include "services/ads/OfferWall.h"

#include "services/analytics/Consent.h"
#include "services/utilities/PlayerPrefsManager.h"

namespace OfferWall {
namespace {

// The preference that contains the gold that the game has already given to the player, but that the advertising partner
// hasn't deducted from the player's balance there yet.
constexpr const char* unbooked = "OfferWallUnbooked";

struct Wall
{
    std::unique_ptr<OfferWallVendor> vendor;
    std::function<void(int amount)> credit;
    bool isAsking = false;
};

Wall& Current()
{
    static auto& wall = *new Wall;
    return wall;
}

void CreditNewAmount(int balance)
{
    const int known = PlayerPrefsManager::GetInt(unbooked);
    // The part of the balance that the player hasn't got yet. The game has already paid out `known`. If the balance is
    // smaller than that, the advertising partner has deducted `known` in the meantime, and the whole balance is new.
    const int fresh = balance < known ? balance : balance - known;
    PlayerPrefsManager::SetInt(unbooked, balance);
    if (fresh > 0) Current().credit(fresh);
    Current().vendor->SpendCurrency(balance, [](bool isBooked) {
        if (isBooked) PlayerPrefsManager::SetInt(unbooked, 0);
        Current().isAsking = false;
    });
}

}

void SetVendor(std::unique_ptr<OfferWallVendor> vendor)
{
    if (vendor) Consent::isNeeded = true;
    Current().vendor = std::move(vendor);
    Current().isAsking = false;
}
bool IsAvailable() { return Current().vendor && Consent::IsGiven(); }
void Initialize(std::function<void(int amount)> credit) { Current().credit = std::move(credit); }

void Show()
{
    if (IsAvailable()) Current().vendor->Show(CollectReward);
}

void CollectReward()
{
    if (!IsAvailable() || !Current().credit || std::exchange(Current().isAsking, true)) return;
    Current().vendor->GetCurrencyBalance([](std::optional<int> balance) {
        if (balance && *balance > 0)
            CreditNewAmount(*balance);
        else
            Current().isAsking = false;
        if (balance == 0) PlayerPrefsManager::SetInt(unbooked, 0);
    });
}

}
