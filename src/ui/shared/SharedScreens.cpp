/*
 * Registers the types behind shared screens: one asset type, several groups of components, and two
 * popups with a callback that opens each of them. The component classes are only declared above
 * the function, since registering needs no more than their names here. Classes such as UserLine
 * and VideoButton carry the matching LISTED_COMPONENT line in their own source files.
 */
#include "engine/data/DataAsset.h"
#include "engine/data/Texts.h"
#include "items/kinds/GachaType.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CharacterSpriteConfig.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;
class DeviceWords;
class Duelist;
class EnergyTag;
class HoldToRepeat;
class LivingGuest;
class ManagerClassObject;
class ManagerRankObject;
class PanelMenuEdgeObject;
class PanelMenuFilterObject;
class PanelMenuFilterSortObject;
class PanelMenuFilterTypeObject;
class PanelMenuHomeCharacterObject;
class PanelMenuItemObject;
class PanelMenuMgrCardObject;
class PanelMenuMgrListObject;
class PanelMenuMgrObject;
class PanelMenuMgrWidgetCard;
class PanelMenuRewardObject;
class PanelMenuSquadCardObject;
class PanelMenuSquadListObject;
class PanelMenuSquadObject;
class ParticleSpawnner;
class PriceTag;
class StageTurner;
class StarBurst;
class Stranger;
class UserLine;
class VideoButton;

void SharedScreens()
{
    DataAsset::Register<CharacterSpriteConfig>();
    // A component has to stand both in one of these lists and among the declarations above. The
    // grouping into several calls follows the kinds of cards and widgets.
    ComponentTypes::RegisterListed<CountdownLabel, DeviceWords, EnergyTag, HoldToRepeat, LivingGuest,
                                   PanelMenuHomeCharacterObject, PanelMenuItemObject, PanelMenuRewardObject,
                                   ParticleSpawnner, PriceTag, StageTurner, StarBurst, UserLine, VideoButton>();
    ComponentTypes::RegisterListed<PanelMenuSquadObject, PanelMenuSquadListObject, PanelMenuSquadCardObject, Duelist,
                                   Stranger>();
    ComponentTypes::RegisterListed<PanelMenuMgrObject, PanelMenuMgrListObject, PanelMenuMgrCardObject,
                                   PanelMenuMgrWidgetCard, ManagerClassObject, ManagerRankObject>();
    ComponentTypes::RegisterListed<PanelMenuEdgeObject, PanelMenuFilterObject, PanelMenuFilterSortObject,
                                   PanelMenuFilterTypeObject>();
    // The title and the list of managers are fetched inside the callback, so they are looked up
    // when it runs and not during registration.
    Popups::List<PanelPopupInfoList>([] {
        Popups::Open<PanelPopupInfoList>(Texts::Get("k_POP_OBJ_MANAGER_TITLE"), PanelPopupInfoList::OfManagers());
    });
    // This popup needs an item to describe, so the callback builds one from a category, a type and
    // zeros.
    Popups::List<PanelPopupItemInfo>([] {
        Popups::Open<PanelPopupItemInfo>(
            ItemInfo(eItemCategory::GACHA, static_cast<int>(GachaType::MAIN_EVENT), 0, 0, 0));
    });
}
