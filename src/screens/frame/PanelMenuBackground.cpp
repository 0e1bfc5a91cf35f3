#include "screens/frame/PanelMenuBackground.h"

#include "engine/scene/ListedComponent.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuBackground);

void PanelMenuBackground::CompleteEnablePanel() { MenuManager::OnStageCoveredEvent(1.0f); }
void PanelMenuBackground::PrepareDisablePanel(bool) { MenuManager::OnStageCoveredEvent(0.0f); }
