/*
 * Compares what the player owns with what a promotion needs, for one item or for the cash price.
 * Both public methods only collect the item and the two amounts and leave the display to
 * ShowNeeded. The amounts are read when the row is filled, so it has to be filled again after a
 * purchase.
 */
#include "screens/squad/upgrades/PanelMenuSquadInfoRankObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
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
    // The tile gets a quantity of 1, as the needed number stands in the label.
    ShowNeeded(ItemInfo::Of(needed.Item, needed.Subtype1, needed.Subtype2, 1), needed.Quantity,
               PlayerData::Current().m_inventory->m_ItemsInventory.Count(needed.Id()));
}

void PanelMenuSquadInfoRankObject::ShowPrice(int cash)
{
    ShowNeeded(ItemInfo(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Cash), -1, cash, 0), cash,
               PlayerData::Current().m_wallet.Cash());
    objItem->ShowWithoutBonus();
}

void PanelMenuSquadInfoRankObject::ShowNeeded(const ItemInfo& item, int needed, int64_t owned)
{
    // Owning exactly the needed number is enough. With 5 needed, 7 owned gives a green "7 / 5", as
    // the surplus isn't cut off, and 3 gives a red "3 / 5".
    const bool isEnough = owned >= needed;
    objItem->InitItem(false);
    objItem->EnableItem(item, false);
    labelName->SetText(PanelMenuItemObject::GetTitle(item));
    labelAmount->SetText(
        Texts::Fill(isEnough ? "[6BE38A]{0:n0}[-] / {1:n0}" : "[FF9C8C]{0:n0}[-] / {1:n0}", owned, needed));
    objValid->SetActive(isEnough);
    objInvalid->SetActive(!isEnough);
}
