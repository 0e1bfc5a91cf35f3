// Special offers, and the player's reactions to them.
//
// At rest: a report of offers chosen for each player by an outside service. There is no such service.
#include "services/analytics/ReportCatalogue.h"

using namespace Reports;

void OfferReports()
{
    AddRows({
        {"OnOffer_Pop_Up", "Offer_Pop_Up", 26,
         "0 product:pack, 1 action, 2 place, 3 isByItself?AutoLaunch:Widget, 4 @place, 5 currency, 6 @level, "
         "7 isByItself?Cascade:Scroll"},
        {"OnHome_Offer", "Home_Offer", 26, "0 product:pack, 1 isBought?Buy:Cancel, 4 @place, 5 currency, 6 @level"},
        {"Widget_Promo", "Widget_Promo", 26, "0 product:pack, 6 @level"},
        {"OnBasketChoicePopup", "OnBasket_Popup", 26, "0 isOpen?Open:Close, 6 @level"},
    });
}
