// A page of tasks at a partner's, who pays for them in his own currency: here it becomes gold. This device has none;
// whoever brings one uses it. Main thread only.
#pragma once

#include <functional>
#include <memory>
#include <optional>

class OfferWallVendor
{
public:
    virtual ~OfferWallVendor() = default;
    virtual void Show(std::function<void()> closed) = 0;
    /// Absent where he doesn't answer.
    virtual void GetCurrencyBalance(std::function<void(std::optional<int>)> answer) = 0;
    virtual void SpendCurrency(int amount, std::function<void(bool isBooked)> answer) = 0;
};

namespace OfferWall {

void Use(std::unique_ptr<OfferWallVendor> vendor);
bool IsThere();
/// What the player has earned is handed over, and kept, before the partner books it.
void Initialize(std::function<void(int amount)> credit);
void Show();
/// Whenever he comes back.
void GetPendingReward();

}
