// Things out of a loot case, of which the player takes one. The case is used up with that, and the rest is gone.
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
    Ref<SceneObject> buttonClaim; // once he has chosen

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<Loot>& options);
    void OnButton_Claim();

private:
    void Select(size_t index);

    std::vector<Loot> m_options;
    std::vector<Ref<PanelMenuItemObject>> itemObjects;
    size_t m_selected = 0; // from 1 on; 0: none
};
