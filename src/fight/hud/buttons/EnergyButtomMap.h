// A special of either side as a plain button with icon, name and price. The object's name is the special's place, such
// as "MOVE_1". At rest: a layout that shows specials as plain buttons; the present one uses PanelGameSpecialObject.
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
    Ref<Sprite> m_buttonImage; // the button's picture, which fills up as the side gains energy
    Ref<Sprite> m_baseImage;
    Ref<Sprite> m_normalImage;
    Ref<Label> m_nameText;
    Ref<Label> m_energyText;
    bool m_isPlayerButton = false; // whether the player can press it

    /// Shows the computer opponent's special for the place that the object's name tells, such as "MOVE_1".
    void RefreshSpecialDisplay_AI();
    /// Shows the card on the button; null if the special was used. `isReversal`: the card reverses the opponent's
    /// special.
    void SetButtonValue(const Card* card, bool isReversal);
    void SetButtonInteraction(bool isOn);
    /// Whether player 1 has more energy than the special costs, whichever side the button belongs to.
    bool HasEnoughEnergy() const;

    void Describe(Fields& f) override;

private:
    float m_energyValue = -1.0f; // energy that the special costs; -1 if there is no card
};
