// A price: the amount beside the picture of its currency, red if the player can't afford it.
#pragma once

#include "engine/base/Event.h"
#include "items/kinds/eCurrency.h"
#include "ui/framework/input/Cost.h"

#include <string>

class Label;
class Sprite;

class PriceTag : public Cost
{
public:
    Ref<Sprite> spriteCurrency;
    Ref<Label> labelPrice;

    void Describe(Fields& f) override;
    bool IsDue() const override { return m_isDue; }
    std::string Text() const override;
    void Show(eCurrency currency, int64_t amount);
    /// Shows a price. `balance` is what can be spent: the player's own money, or that of an alliance.
    void Show(eCurrency currency, int64_t amount, int64_t balance);
    /// Shows a price in real money, as the platform's store writes it.
    void Show(const std::string& price);

private:
    void ShowCoin(bool isShown);
    void ShowWhetherPaid(bool isEnough);

    bool m_isDue = false;
    eCurrency m_currency = eCurrency::None; // None for real money
    Connection m_wallet;                    // to changes of the player's money
};
