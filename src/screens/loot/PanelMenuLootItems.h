// In the vault, everything that the player owns besides wrestlers, or what he had no room for. He puts it in order and
// narrows it. From the stash he takes what has room by now, and sells what he doesn't need.
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/filter/FilterChoice.h"

#include <memory>
#include <vector>

class Grid;
class Label;
class OwnedStack;
class PanelMenuFilterObject;
class PanelMenuLootStashObject;
class ScrollView;
class UIGridWrap;
class Widget;

class PanelMenuLootItems : public Component
{
public:
    Ref<ScrollView> scrollItems;
    Ref<Grid> gridInventory, gridButtons;
    Ref<UIGridWrap> gridStash; // which may hold any number of things
    Ref<Label> labelStash, labelEmpty, labelStashSell;
    Ref<Label> labelPass;                 // that there is more room with it
    Ref<SceneObject> objButtonStashSell;  // something chosen is worth money
    Ref<SceneObject> objButtonStashClaim; // all that is chosen has room
    Ref<Widget> objButtonStashClaimMax;   // dimmed where nothing has

    void ShowInventory();
    void ShowStash();
    void Hide();
    /// False where no filter was open.
    bool CloseFilter();

    void OnButton_StashSell();
    void OnButton_StashClaim();
    void OnButton_MaxClaim();

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    /// What the player has chosen for one of the two lists.
    struct List
    {
        Ref<PanelMenuFilterObject> panel;
        FilterSortMap sort;
        FilterTypeMap types;
    };
    void InitFilter(List& list);
    void Show(bool isStash);
    void FitColumns(bool isFilterOpen);
    void LoadInventory();
    void LoadStash();
    void MakeStashCells();
    void ShowStashItem(size_t cell, size_t item);
    void OnLootStashSelect(const std::shared_ptr<OwnedStack>& item);
    std::vector<size_t> SelectedPlaces() const;
    void ShowSelection();

    List m_inventory, m_stash;
    bool m_isStash = false;
    std::vector<std::shared_ptr<OwnedStack>> m_stashItems;   // in the chosen order
    std::vector<Ref<PanelMenuLootStashObject>> stashObjects; // as many as can be seen
    std::vector<std::shared_ptr<OwnedStack>> stashSelected;
};
