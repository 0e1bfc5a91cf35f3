#include "screens/UiFramework.h"

#include "core/audio/AudioManager.h"
#include "core/components/CoreComponents.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Scenes.h"
#include "screens/home/UIFeed.h"
#include "screens/popups/PopupTypes.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/PopupManager.h"
#include "ui/framework/UIGridWrap.h"
#include "ui/framework/UIListWrap.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIScrollBarWrap.h"
#include "ui/framework/UITheme.h"
#include "ui/framework/input/VirtualCursorController.h"
#include "ui/shared/CharacterSpriteConfig.h"

class ControllerSettingsRow;
class ControllerSettingsTab;
class CountdownLabel;
class HomeGreetings;
class PanelDailyRewardTab;
class PanelMenuBackground;
class PanelMenuDailyRewardObject;
class PanelMenuEula;
class PanelMenuHome;
class PanelMenuHomeCharacterObject;
class PanelMenuHomeDailyReward;
class PanelMenuHomeNewsFeed;
class PanelMenuHomeNewsObject;
class PanelMenuHomeTimedGacha;
class PanelMenuHomeWidgetOffer;
class PanelMenuIntro;
class PanelMenuItemObject;
class PanelMenuLoot;
class PanelMenuLootObject;
class PanelMenuNavigation;
class PanelMenuNavigationObject;
class PanelMenuPlain;
class PanelMenuPlayer;
class PanelMenuRewardObject;
class PanelMenuSettingMultipleToggleObject;
class PanelMenuSettings;
class PanelMenuSettingsToggleObject;
class PanelMenuSquadInfo;
class PanelMenuSquadListObject;
class PanelMenuSquadObject;
class PanelMenuStore;
class PanelMenuStoreItem;
class PanelNotification;
class PanelPopUpAbility;
class PanelPopupAbilityObject;
class PanelPopupDailyRewards;
class PanelPopupDailyRewardsClaim;
class PanelPopupDailyRewardsClaimObject;
class PanelPopupItemInfo;
class PanelPopupItemReward;
class PanelPopupLevelUp;
class PanelPopupMatch;
class PanelPopupOwnedItem;
class PanelPopupStashedItem;
class PanelPopupStoreItemInfo;
class PanelPopupYesNo;
class PanelPopupYesNoMaybe;
class PanelTooltip;
class PriceTag;
class ShadowSettings;
class SquadStrengths;
class StageTurner;
class StarBurst;
class VipStageBar;

/// Active at once, while a scene is still being built.
static SceneObject& MakeLasting(const char* name)
{
    SceneObject& object = SceneObject::Create(name);
    Scenes::KeepAcrossLoads(object);
    return object;
}

void UiFramework::Start()
{
    RegisterCoreComponents();
    ComponentTypes::Register<PopupManager, UIManager>();
    ComponentTypes::Register<PanelBase, PanelBlocker, PanelConnecting, PanelLoading, PanelMenuSubNavigation,
                             PanelMenuSubNavigationObject>();
    ComponentTypes::Register<PanelNotificationText, PanelPopupOk>();
    ComponentTypes::Register<UIGridWrap, UIListWrap, UIScrollBarWrap, UIThemeColor>();
    DataAsset::Register<CharacterSpriteConfig, HomeFeed, LoadingTipScript, UIConfig>();
    RegisterPopupTypes();
    ComponentTypes::RegisterListed<PanelNotification, PanelPopupYesNo, PanelPopupYesNoMaybe, PanelTooltip,
                                   ShadowSettings>();
    ComponentTypes::RegisterListed<CountdownLabel, PanelMenuHomeCharacterObject, PanelMenuItemObject,
                                   PanelMenuRewardObject, PanelMenuSquadObject, PanelPopupItemInfo, PriceTag,
                                   StageTurner, StarBurst>();
    ComponentTypes::RegisterListed<PanelMenuBackground, PanelMenuNavigation, PanelMenuNavigationObject, PanelMenuPlain,
                                   PanelMenuPlayer, PanelPopupItemReward, PanelPopupLevelUp, VipStageBar>();
    ComponentTypes::RegisterListed<
        PanelMenuEula, PanelMenuHome, PanelMenuHomeNewsFeed, PanelMenuHomeNewsObject, PanelMenuIntro, PanelMenuLoot,
        PanelMenuLootObject, PanelMenuSquadInfo, PanelMenuSquadListObject, SquadStrengths, PanelPopupMatch,
        PanelMenuStore, PanelMenuStoreItem, PanelPopupOwnedItem, PanelPopupStashedItem, PanelPopupStoreItemInfo>();
    ComponentTypes::RegisterListed<HomeGreetings, PanelMenuHomeDailyReward, PanelMenuHomeTimedGacha,
                                   PanelMenuHomeWidgetOffer>();
    ComponentTypes::RegisterListed<PanelPopUpAbility, PanelPopupAbilityObject>();
    ComponentTypes::RegisterListed<PanelDailyRewardTab, PanelMenuDailyRewardObject, PanelPopupDailyRewards,
                                   PanelPopupDailyRewardsClaim, PanelPopupDailyRewardsClaimObject>();
    ComponentTypes::RegisterListed<ControllerSettingsRow, ControllerSettingsTab, PanelMenuSettingMultipleToggleObject,
                                   PanelMenuSettings, PanelMenuSettingsToggleObject>();
    if (PopupManager::GetInstance()) return;
    AudioManager::Instance().LoadAudioGroups("Audio_UI");
    MakeLasting("PopupManager").Add<PopupManager>();
    MakeLasting("VirtualCursor").Add<VirtualCursorController>();
    MakeLasting(StringIdentifier::UIManagerObject).Add<UIManager>();
}
