#include "screens/MadeUpPlayer.h"
#include "screens/home/PanelPopupEula.h"
#include "screens/home/PanelPopupMatch.h"
#include "screens/home/UIFeed.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class HomeGreetings;
class PanelMenuDownloadAddressable;
class PanelMenuEula;
class PanelMenuHome;
class PanelMenuHomeDailyQuest;
class PanelMenuHomeDailyReward;
class PanelMenuHomeNearest;
class PanelMenuHomeNewsFeed;
class PanelMenuHomeNewsObject;
class PanelMenuHomeObjectives;
class PanelMenuHomeTimedGacha;
class PanelMenuHomeWidgetOffer;
class PanelMenuHomeWidgetVIP;
class PanelMenuIntro;
class UIFeedController;

void HomeScreens()
{
    using enum UIManager::MenuState;
    DataAsset::Register<HomeFeed>();
    ComponentTypes::RegisterListed<HomeGreetings, PanelMenuDownloadAddressable, PanelMenuEula, PanelMenuHomeDailyQuest,
                                   PanelMenuHomeDailyReward, PanelMenuHomeNearest, PanelMenuHomeNewsFeed,
                                   PanelMenuHomeNewsObject, PanelMenuHomeObjectives, PanelMenuHomeTimedGacha,
                                   PanelMenuHomeWidgetOffer, PanelMenuHomeWidgetVIP, UIFeedController>();
    MenuScreens::List<PanelMenuIntro>({.state = INTRO_TOUCH});
    MenuScreens::List<PanelMenuHome>({.state = HOME, .isMadeWithMenu = true, .freeBelowBar = 0.0f});
    Popups::List<PanelPopupEula>([] { Popups::Open<PanelPopupEula>(); });
    Popups::List<PanelPopupMatch>([] {
        MadeUpPlayer();
        PanelPopupMatch::Open();
    });
}
