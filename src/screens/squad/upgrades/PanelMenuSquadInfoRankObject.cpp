#include "screens/squad/upgrades/PanelMenuSquadInfoRankObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuSquadInfoRankObject);

void PanelMenuSquadInfoRankObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, objItem, labelName, labelAmount, objValid, objInvalid);
}

void PanelMenuSquadInfoRankObject::EnableRank(const ItemInfo& needed)
{
    const int owned = PlayerData::Current().m_inventory->m_ItemsInventory.Count(needed.Id());
    const bool isEnough = owned >= needed.Quantity;
    objItem->InitItem(false);
    objItem->EnableItem(ItemInfo::Of(needed.Item, needed.Subtype1, needed.Subtype2, 1), false);
    labelName->SetText(PanelMenuItemObject::GetTitle(needed));
    labelAmount->SetText(
        Text::Format(isEnough ? "[6BE38A]{0}[-] / {1}" : "[FF9C8C]{0}[-] / {1}", owned, needed.Quantity));
    objValid->SetActive(isEnough);
    objInvalid->SetActive(!isEnough);
}
