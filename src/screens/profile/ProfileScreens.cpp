#include "screens/MadeUpPlayer.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/profile/PanelPopupProfileIconSelect.h"
#include "ui/framework/Popups.h"

class PanelPopUpTitleSystemObject;
class PanelPopupProfileIconSelectObject;

void ProfileScreens()
{
    ComponentTypes::RegisterListed<PanelPopupProfileIconSelectObject, PanelPopUpTitleSystemObject>();
    Popups::List<PanelPopupLogin>([] { Popups::Open<PanelPopupLogin>(); });
    Popups::List<PanelPopupPlayerProfile>([] {
        MadeUpPlayer();
        Popups::Open<PanelPopupPlayerProfile>();
    });
    Popups::List<PanelPopupProfileIconSelect>([] { Popups::Open<PanelPopupProfileIconSelect>(nullptr); });
    Popups::List<PanelPopUpTitleSystem>([] { Popups::Open<PanelPopUpTitleSystem>(); });
}
