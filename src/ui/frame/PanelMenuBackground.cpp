/*
 * Reports the stage as covered when the panel has been enabled, and as uncovered when its
 * disabling begins.
 */
#include "ui/frame/PanelMenuBackground.h"

#include "engine/scene/ListedComponent.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuBackground);

void PanelMenuBackground::CompleteEnablePanel() { MenuManager::OnStageCoveredEvent(true); }
void PanelMenuBackground::PrepareDisablePanel(bool) { MenuManager::OnStageCoveredEvent(false); }
