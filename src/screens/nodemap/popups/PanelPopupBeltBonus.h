// Tells which bonus the champion's belt gives, and for how long. The popup closes when the belt's time ends.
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
