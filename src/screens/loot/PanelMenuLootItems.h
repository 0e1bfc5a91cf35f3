// The lists of everything that the player owns besides wrestlers, and of the stash, which holds things for which there
// was no room. Both can be sorted and filtered. Things in the stash can be claimed when there is room, or sold.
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
    Ref<UIGridWrap> gridStash; // can hold any number of items
    Ref<Label> labelStash, labelEmpty, labelStashSell;
    Ref<SceneObject> objButtonStashAll; // chooses all items in the list; if they are chosen, none
    Ref<Label> labelStashAll;
    Ref<Label> labelPass;                 // says that a season pass gives more room
    Ref<SceneObject> objButtonStashSell;  // shown if a chosen item can be sold
    Ref<SceneObject> objButtonStashClaim; // shown if there is room for everything that is chosen
    Ref<Widget> objButtonStashClaimMax;   // dimmed if there is no room for any of the items

    void ShowInventory();
    void ShowStash();
    void Hide();
    /// Closes the filter. False if it wasn't open.
    bool CloseFilter();

    void OnButton_StashAll();
    void OnButton_StashSell();
    void OnButton_StashClaim();
    void OnButton_MaxClaim();

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    /// The order and the filter of a list: of the player's items, or of the stash.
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
    bool HasChosenAll() const { return stashSelected.size() == m_stashItems.size(); }

    List m_inventory, m_stash;
    bool m_isStash = false;
    // the items in the visible list, in the order that the player has chosen
    std::vector<std::shared_ptr<OwnedStack>> m_stashItems;
    // cells for the rows that fit into the window, and for one row more
    std::vector<Ref<PanelMenuLootStashObject>> stashObjects;
    std::vector<std::shared_ptr<OwnedStack>> stashSelected;
};
