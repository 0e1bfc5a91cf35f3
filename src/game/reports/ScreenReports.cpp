// Where the player is and where he came from: "@screen".
#include "services/analytics/ReportCatalogue.h"
#include "ui/framework/UIManager.h"

using namespace Reports;

// At rest: the place within a screen, and the screen before it.
static std::string CurrentScreen()
{
    return UIManager::GetState() == UIManager::UIState::GAME ? EnumText(UIManager::GetStateGame())
                                                             : EnumText(UIManager::GetStateMenu());
}

void ScreenReports() { AddValue("screen", CurrentScreen); }
