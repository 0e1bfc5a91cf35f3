#include "fight/hud/results/ResultsScreen.h"
#include "items/ItemInfo.h"
#include "player/PlayerData.h"
#include "screens/MadeUpPlayer.h"
#include "screens/frame/PanelPopupCurrency.h"
#include "screens/frame/PanelPopupCurrencyInfo.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "screens/frame/PanelPopupModeUnlocked.h"
#include "screens/frame/PanelPopupOverdriveReward.h"
#include "screens/frame/PanelPopupRewardReasons.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuBackground;
class PanelMenuLocked;
class PanelMenuNavigation;
class PanelMenuNavigationObject;
class PanelMenuPlayer;
class PanelPopupCurrencyInfoObject;
class VipStageBar;

static void ShowItemRewards()
{
    std::vector<ItemInfo> items{{eItemCategory::CURRENCY, 0, 0, 250, 0}, {eItemCategory::HEAL_REVIVE_KIT, 1, 0, 50, 0}};
    for (ItemInfo& item : items) item.Quantity = 1;
    Popups::Open<PanelPopupItemReward>("Rewards", "", items);
}

static void ShowRewardReasons()
{
    using enum eItemCategory;
    Popups::Open<PanelPopupRewardReasons>(std::vector<PanelPopupRewardReasons::Reason>{
        {"First steps", {"Win 2 matches", "Use a special"}, {{CURRENCY, 0, 0, 250, 0}, {GACHA, 5, 0, 0, 1}}},
        {"Tasks", {"Reverse a special", "Win a match", "Land 15 strikes"}, {{CURRENCY, 1, 0, 500, 0}}},
        {"Kravix season", {"Win a match"}, {{CHAR_LEVELUP_MATERIAL, 1, 0, 0, 3}}},
        {"Collections", {"Learn the ropes", "In the gym"}, {{CURRENCY, 0, 0, 5, 0}, {CURRENCY, 1, 0, 120, 0}}},
        {"Achievements", {"Talent scout 1: Own 3 wrestlers with 1 star"}, {{CURRENCY, 0, 0, 1, 0}}},
        {"Daily rewards", {}, {{HEAL_REVIVE_KIT, 1, 0, 0, 2}}}});
}

static void ShowNewLevel()
{
    XpLevels& levels = MadeUpPlayer().m_XpLevels;
    levels.AddXp(static_cast<int>(levels.GetNextXpLevel()));
    PanelPopupLevelUp::ShowLevelUp({});
}

static void ShowCopies()
{
    constexpr auto who = eCharacterNames::Titan;
    constexpr auto stars = eRarity::STAR_3;
    MadeUpPlayer().AddedCharactersToOwnedList(who, stars, 1, "");
    Popups::Open<PanelPopupOverdriveReward>(
        RewardAnalyser::OverdriveInfo{who, stars, 1},
        std::vector<RewardItem>{{eItemCategory::CURRENCY, 1, 0, 400}, {eItemCategory::CHAR_LEVELUP_MATERIAL, 1, 0, 3}});
}

static void ShowEnergy()
{
    MadeUpPlayer().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT).m_EnergyLevel = 6;
    Popups::Open<PanelPopupEnergyInfo>();
}

static void ShowLowCurrency()
{
    MadeUpPlayer();
    Popups::Open<PanelPopupCurrency>(eCurrency::Cash, 700, 350, [](bool) {});
}
static void ShowWallet()
{
    MadeUpPlayer();
    Popups::Open<PanelPopupCurrencyInfo>();
}

static void ShowNewMode() { Popups::Open<PanelPopupModeUnlocked>(eGameMode::PVP_EVENT); }

void FrameScreens()
{
    ResultsScreen::ShowNewLevel = [] { PanelPopupLevelUp::ShowLevelUp({}, true); };
    ComponentTypes::RegisterListed<PanelMenuBackground, PanelMenuNavigation, PanelMenuNavigationObject, PanelMenuPlayer,
                                   PanelPopupCurrencyInfoObject, PanelPopupRewardReasonsObject, VipStageBar>();
    MenuScreens::List<PanelMenuLocked>({.isMadeWithMenu = true});
    Popups::List<PanelPopupCurrency>(ShowLowCurrency);
    Popups::List<PanelPopupCurrencyInfo>(ShowWallet);
    Popups::List<PanelPopupEnergyInfo>(ShowEnergy);
    Popups::List<PanelPopupItemReward>(ShowItemRewards);
    Popups::List<PanelPopupLevelUp>(ShowNewLevel);
    Popups::List<PanelPopupModeUnlocked>(ShowNewMode);
    Popups::List<PanelPopupOverdriveReward>(ShowCopies);
    Popups::List<PanelPopupRewardReasons>(ShowRewardReasons);
}
