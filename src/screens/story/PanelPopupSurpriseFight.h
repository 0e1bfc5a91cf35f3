// Introduces the wrestler who replaces the player's team in a surprise fight.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Label;
class PanelMenuSquadObject;

class PanelPopupSurpriseFight : public PopUpBase
{
public:
    Ref<PanelMenuSquadObject> objCharacter;
    Ref<Label> labelDesc;

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details);
};
