// What an item is, what it is good for and where it comes from; of a wrestler, his card and his numbers. Every item
// tile opens it.
#pragma once

#include "ui/framework/PopUpBase.h"

class CharacterDetails;
class ItemInfo;
class Label;
class PanelMenuItemObject;
class PanelMenuSquadObject;

// At rest: what is in loot cases and bundles, and the chances of it.
class PanelPopupItemInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<SceneObject> objInfo; // of all but wrestlers
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelInfo, labelSource;
    Ref<SceneObject> objCharacter;
    Ref<PanelMenuSquadObject> objCard;
    Ref<Label> labelClass, labelHealth, labelPower;

    void Describe(Fields& f) override;
    void ShowPopup(const ItemInfo& info);

private:
    void LoadCharacter(const CharacterDetails& details);
    void LoadDefault(const ItemInfo& info);
};
