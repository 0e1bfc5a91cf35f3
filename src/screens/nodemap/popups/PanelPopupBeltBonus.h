// What the champion's belt does for the player, and for how long. It closes with the belt's time.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CountdownLabel;
class Label;
class Sprite;
struct BeltBonus;

class PanelPopupBeltBonus : public PopUpBase
{
public:
    Ref<Sprite> beltSprite;
    Ref<Label> multiplier, aboutBelt;
    Ref<CountdownLabel> timer;

    void Describe(Fields& f) override;
    void ShowPopup(const BeltBonus& bonus);
};
