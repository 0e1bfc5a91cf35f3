/*
 * Registers two components by type, and lists one promotion popup with a callback that opens it
 * when called.
 */
#include "screens/promotions/ButtonMoreGames.h"
#include "screens/promotions/PanelPopupMoreGamesPromo.h"
#include "screens/promotions/PanelPromotionPopUpHandler.h"
#include "ui/framework/popups/Popups.h"

void PromotionsScreens()
{
    ComponentTypes::RegisterListed<ButtonMoreGames, PanelPromotionPopUpHandler>();
    Popups::List<PanelPopupMoreGamesPromo>([] { Popups::Open<PanelPopupMoreGamesPromo>("", ""); });
}
