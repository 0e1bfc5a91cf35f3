#include "modes/events/EventData.h"
#include "screens/versus/PanelPopupSponsorDetails.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuMultiplayerModeObject;
class PanelMenuVersus;
class PanelMenuVersusEventObject;
class PanelMenuVersusMatch;
class PanelMenuVersusMatchObject;
class PanelMenuVersusModeObject;
class PanelMenuVersusProgress;
class PanelMenuVersusRevengeObject;
class PanelMenuVersusRivals;
class PanelMenuVersusSeasonMilestoneObject;
class PanelMenuVersusSeasonObject;
class PanelMenuVersusStatObject;
class PanelMenuVexhold;
class PanelMenuVexholdObject;
class VexholdPhaseChangeAnimator;

void VersusScreens()
{
    ComponentTypes::RegisterListed<PanelMenuMultiplayerModeObject, PanelMenuVersusEventObject, PanelMenuVersusMatch,
                                   PanelMenuVersusMatchObject, PanelMenuVersusModeObject, PanelMenuVersusProgress,
                                   PanelMenuVersusRevengeObject, PanelMenuVersusSeasonMilestoneObject,
                                   PanelMenuVersusSeasonObject, PanelMenuVersusStatObject, PanelMenuVexholdObject,
                                   VexholdPhaseChangeAnimator>();
    Popups::List<PanelPopupSponsorDetails>([] {
        auto event = std::make_shared<EventData>();
        event->league = std::make_shared<QV_League>();
        Popups::Open<PanelPopupSponsorDetails>(event, [] {});
    });
    MenuScreens::List<PanelMenuVersus>({.state = UIManager::MenuState::VERSUS});
    MenuScreens::List<PanelMenuVexhold>({.state = UIManager::MenuState::VEXHOLD});
    MenuScreens::List<PanelMenuVersusRivals>({.state = UIManager::MenuState::RIVALS});
}
