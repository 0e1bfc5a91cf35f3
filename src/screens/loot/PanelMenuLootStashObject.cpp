/*
 * Shows one stack of the stash in a tile that can be filled again with another. EnableStash shares
 * ownership of the stack it shows, SelectStash merely paints the mark, and a tap goes to OnSelect,
 * so the choice itself is kept outside the tile.
 */
#include "screens/loot/PanelMenuLootStashObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/inventory/OwnedStack.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuLootStashObject);

void PanelMenuLootStashObject::Describe(Fields& f)
{
    MEMBERS(f, itemObject, spriteSelected, labelTime, &PanelMenuLootStashObject::OnButton_Select);
    SKIPPED(f, OnSelect, _stashItem);
}

void PanelMenuLootStashObject::EnableStash(const std::shared_ptr<OwnedStack>& item)
{
    _stashItem = item;
    ItemInfo info = item->InfoOfAll();
    // Changes a local copy, so the stack keeps its own values.
    info.QuantityMax = 0; // hides the item's limit, which doesn't apply to the stash
    itemObject->InitItem(false);
    itemObject->EnableItem(info, false);
    itemObject->ToggleInput(false);
    labelTime->Show(item->m_Timer.m_TimeInSeconds);
}

void PanelMenuLootStashObject::SelectStash(bool selected, bool isValid)
{
    constexpr Color noRoom{1.0f, 0.25f, 0.2f, 1.0f};
    spriteSelected->SetEnabled(selected);
    spriteSelected->SetColor(isValid ? Color() : noRoom);
}

void PanelMenuLootStashObject::OnButton_Select()
{
    // Calling an empty std::function would throw.
    if (OnSelect) OnSelect();
}
