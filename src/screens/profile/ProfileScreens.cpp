/*
 * Registers the listed components of the profile screens, then lists their popups, each with a
 * function that opens it with sample arguments.
 */
#include "backend/QV_Login.h"
#include "screens/MadeUpPlayer.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/profile/PanelPopupProfileIconSelect.h"
#include "screens/profile/PanelPopupProfileSelect.h"
#include "ui/framework/popups/Popups.h"

// These stay declared only: RegisterListed accepts them as incomplete types, so their headers
// aren't needed here.
class PanelPopUpTitleSystemObject;
class PanelPopupPlayerProfileStatObject;
class PanelPopupProfileIconSelectObject;
class PanelPopupProfileSelectObject;

void ProfileScreens()
{
    ComponentTypes::RegisterListed<PanelPopupPlayerProfileStatObject, PanelPopupProfileIconSelectObject,
                                   PanelPopUpTitleSystemObject, PanelPopupProfileSelectObject>();
    Popups::List<PanelPopupLogin>([] { Popups::Open<PanelPopupLogin>(); });
    Popups::List<PanelPopupPlayerProfile>([] {
        MadeUpPlayer();
        Popups::Open<PanelPopupPlayerProfile>();
    });
    Popups::List<PanelPopupProfileIconSelect>([] { Popups::Open<PanelPopupProfileIconSelect>(nullptr); });
    Popups::List<PanelPopupProfileSelect>([] {
        // The popup sets the account against the progress on this device, so a player has to exist
        // before it opens.
        MadeUpPlayer();
        QV_Login account;
        account.name = "Oak";
        account.customData = "12|3400|15|Titan^STAR_3|NONE|81|5|405|";
        Popups::Open<PanelPopupProfileSelect>(account);
    });
    Popups::List<PanelPopUpTitleSystem>([] { Popups::Open<PanelPopUpTitleSystem>(); });
}
