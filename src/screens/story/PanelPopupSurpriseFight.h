// Somebody steps in for the player's team: the next fight is his.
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
