// One currency in the player's wallet. A tap explains its use.
#pragma once

#include "engine/scene/Component.h"
#include "items/kinds/eCurrency.h"

class Label;
class Sprite;

class PanelPopupCurrencyInfoObject : public Component
{
public:
    Ref<Sprite> spriteCurrency;
    Ref<Label> labelName, labelAmount;

    void Describe(Fields& f) override;
    void EnableItem(eCurrency currency);
    void OnButton_Select();

private:
    eCurrency m_currency = eCurrency::Gold;
};
