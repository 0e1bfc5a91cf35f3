// A page with tasks of a partner, who pays players in the partner's own currency, which the game converts into gold.
// This device has none; a platform with one registers it. Main thread only.
#pragma once

#include <functional>
#include <memory>
#include <optional>

class OfferWallVendor
{
public:
    virtual ~OfferWallVendor() = default;
    virtual void Show(std::function<void()> closed) = 0;
    /// Asks how much of the partner's currency the player has; absent if the partner doesn't answer.
    virtual void GetCurrencyBalance(std::function<void(std::optional<int>)> answer) = 0;
    virtual void SpendCurrency(int amount, std::function<void(bool isBooked)> answer) = 0;
};

namespace OfferWall {

void SetVendor(std::unique_ptr<OfferWallVendor> vendor);
bool IsAvailable();
/// Sets the function that gives the player what the advertising partner's tasks have earned, and saves it. Only after
/// that is the partner told to deduct the amount from what it owes the player.
void Initialize(std::function<void(int amount)> credit);
void Show();
/// Gives the player what the partner's tasks have earned since the last call. Called whenever the player returns to the
/// game.
void CollectReward();
}
