// Lets the player choose one of several items from a loot case. The case is then used up, and the other items are lost.
#pragma once

#include "player/rewards/LootOpening.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class PanelMenuItemObject;

class PanelPopupSelectReward : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Grid> gridItems;
    Ref<SceneObject> buttonClaim; // shown once the player has chosen

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<Loot>& options);
    void OnButton_Claim();

private:
    void Select(size_t index);

    std::vector<Loot> m_options;
    std::vector<Ref<PanelMenuItemObject>> itemObjects;
    size_t m_selected = 0; // the chosen item, counted from 1; 0: none
};
