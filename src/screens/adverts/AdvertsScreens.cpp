/*
 * Registers the home screen's advert widget and two popups, each with a function that opens it for
 * a look.
 */
#include "screens/MadeUpPlayer.h"
#include "screens/adverts/PanelPopupFreeReward.h"
#include "screens/adverts/PanelPopupHomeScreenAds.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuHomeWidgetAd;

void AdvertsScreens()
{
    ComponentTypes::RegisterListed<PanelMenuHomeWidgetAd>();
    Popups::List<PanelPopupFreeReward>([] { Popups::Open<PanelPopupFreeReward>(StoreDataItem()); });
    Popups::List<PanelPopupHomeScreenAds>([] {
        // The popup reads the current player while it opens.
        MadeUpPlayer();
        Popups::Open<PanelPopupHomeScreenAds>();
    });
}
