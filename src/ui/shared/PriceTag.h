// What something costs: an amount beside the picture of its currency, red where the player can't afford it.
#pragma once

#include "engine/scene/Component.h"
#include "items/kinds/eCurrency.h"

#include <string>

class Label;
class Sprite;

class PriceTag : public Component
{
public:
    Ref<Sprite> spriteCurrency;
    Ref<Label> labelPrice;

    void Describe(Fields& f) override;
    void Show(eCurrency currency, int64_t amount);
    /// In real money, as the store writes it.
    void Show(const std::string& price);
};
