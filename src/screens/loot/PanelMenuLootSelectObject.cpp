/*
 * Opens a case by tap or by drag; both end in the same event of MenuManager. OnPress notes where
 * the finger went down, OnDragStart judges the direction from that, OnDrag moves the case and
 * tracks whether it is before the door, and OnDragEnd opens it or puts it back.
 */
#include "screens/loot/PanelMenuLootSelectObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "items/tables/ItemTables.h"
#include "player/inventory/LootCases.h"
#include "screens/loot/PanelMenuLootGachaObject.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuLootSelectObject);

void PanelMenuLootSelectObject::Describe(Fields& f)
{
    MEMBERS(f, objPlace, labelName, objCount, labelCount, spriteCount, spriteVipPass,
            &PanelMenuLootSelectObject::OnButton_Select);
    SKIPPED(f, _id, m_home, mDragStart, _drag, _world);
}

void PanelMenuLootSelectObject::EnableLoot(const LootSelectData& data)
{
    constexpr float margin = 28.0f;
    _id = data.Type;
    _drag = _world = false;
    // Recorded once, while the vector is still zero, because on later calls objPlace may stand
    // where a drag left it.
    if (m_home == Vec3(0.0f)) m_home = objPlace->LocalPosition();
    objPlace->SetLocalPosition(m_home);
    labelName->SetText(PanelMenuItemObject::GetTitle(eItemCategory::GACHA, static_cast<int>(_id), 0));
    if (const Gacha* gacha = ItemTables::Current().GetGacha(_id))
        PanelMenuLootGachaObject::ShowVipPass(*spriteVipPass, *gacha);
    objCount->SetActive(data.Count > 1);
    labelCount->SetText("x" + std::to_string(data.Count));
    spriteCount->SetWidth(labelCount->Width() + margin);
}

void PanelMenuLootSelectObject::OnButton_Select() { MenuManager::OnLootOpenEvent({_id}, false); }

void PanelMenuLootSelectObject::OnPress(bool isPressed)
{
    if (isPressed) mDragStart = UiPointer::Position();
}

/// Begins to drag the case if the finger moves sideways. Up and down, it scrolls the column.
void PanelMenuLootSelectObject::OnDragStart()
{
    const Vec2 way = UiPointer::Position() - mDragStart;
    // A move of 30 sideways and 40 up ends here: _drag stays false, so OnDrag and OnDragEnd do
    // nothing. A tie counts as sideways.
    if (std::abs(way.x) < std::abs(way.y)) return;
    UiPointer::KeepDrag();
    _drag = true;
}

void PanelMenuLootSelectObject::OnDrag(Vec2)
{
    // distance from the case's row to where the vault's door begins, in units of the layout
    constexpr float doorBegins = 300.0f;
    if (!_drag) return;
    objPlace->SetPosition(UiPointer::WorldPosition());
    // The position is set in world space but read back in local space, since doorBegins is given
    // in units of the layout.
    SetBeforeDoor(objPlace->LocalPosition().x > doorBegins);
}

void PanelMenuLootSelectObject::SetBeforeDoor(bool isBefore)
{
    // Stores the new state and compares it with the old one, so the event goes out when the case
    // crosses the threshold and not on every move.
    if (isBefore != std::exchange(_world, isBefore)) MenuManager::OnLootDragEvent(isBefore);
}

void PanelMenuLootSelectObject::OnDragEnd(bool isLost)
{
    if (!std::exchange(_drag, false)) return;
    // A lost drag first leaves the door, which also tells the listeners. The test below then finds
    // _world false and sends the case home instead of opening it.
    if (isLost) SetBeforeDoor(false);
    // If the case opens, objPlace stays where it was dropped until EnableLoot puts it back.
    if (std::exchange(_world, false))
        MenuManager::OnLootOpenEvent({_id}, false);
    else
        objPlace->SetLocalPosition(m_home);
}
