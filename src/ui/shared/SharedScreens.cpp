#include "engine/data/DataAsset.h"
#include "items/kinds/GachaType.h"
#include "ui/framework/Popups.h"
#include "ui/shared/CharacterSpriteConfig.h"
#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;
class PanelMenuHomeCharacterObject;
class PanelMenuItemObject;
class PanelMenuRewardObject;
class PanelMenuSquadObject;
class PriceTag;
class StageTurner;
class StarBurst;

void SharedScreens()
{
    DataAsset::Register<CharacterSpriteConfig>();
    ComponentTypes::RegisterListed<CountdownLabel, PanelMenuHomeCharacterObject, PanelMenuItemObject,
                                   PanelMenuRewardObject, PanelMenuSquadObject, PriceTag, StageTurner, StarBurst>();
    Popups::List<PanelPopupItemInfo>([] {
        Popups::Open<PanelPopupItemInfo>(
            ItemInfo(eItemCategory::GACHA, static_cast<int>(GachaType::MAIN_EVENT), 0, 0, 0));
    });
}
