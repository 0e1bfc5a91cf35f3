#include "screens/frame/PanelMenuBackground.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "game/RemoteSwitches.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuBackground);

void PanelMenuBackground::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, specialMenuObject);
}

void PanelMenuBackground::InitializePanel()
{
    specialMenuObject->SetActive(RemoteSwitches::Get().IsSpecialThemeEnabled);
}

void PanelMenuBackground::CompleteEnablePanel() { MenuManager::OnStageCoveredEvent(1.0f); }
void PanelMenuBackground::PrepareDisablePanel(bool) { MenuManager::OnStageCoveredEvent(0.0f); }
