// Shows which class is strong against which.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class Sprite;

class PanelPopupClassAdvantage : public PopUpBase
{
public:
    Ref<Grid> gridClasses;

    void Describe(Fields& f) override;
    void ShowPopup();
};

/// A class, and the class against which it is strong.
class PanelPopupClassAdvantageObject : public Component
{
public:
    Ref<Sprite> spriteClass, spriteBeaten;
    Ref<Label> labelClass, labelBeaten;

    void Describe(Fields& f) override;
};
