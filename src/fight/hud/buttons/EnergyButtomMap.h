// A special of either side as a plain button: its icon, its name and its price. The object is named after the place of
// the special, such as "MOVE_1".
// At rest: a layout with one; specials have cards.
#pragma once

#include "engine/scene/Component.h"

class Button;
class Card;
class Label;
class Sprite;

class EnergyButtomMap : public Component
{
public:
    Ref<Button> m_button;
    Ref<Sprite> m_buttonImage; // fills up
    Ref<Sprite> m_baseImage;
    Ref<Sprite> m_normalImage;
    Ref<Label> m_nameText;
    Ref<Label> m_energyText;
    bool m_isPlayerButton = false; // he may press it

    /// What the computer opponent has in that place.
    void RefreshSpecialDisplay_AI();
    /// Null: it was used. A reversal says so.
    void SetButtonValue(const Card* card, bool isReversal);
    void SetButtonInteraction(bool isOn);
    /// More than it costs.
    bool HasEnoughEnergy() const;

    void Describe(Fields& f) override;

private:
    float m_energyValue = -1.0f; // -1 without a card
};
