#include "screens/frame/PanelMenuBackground.h"

#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Picture.h"
#include "game/RemoteSwitches.h"
#include "ui/shared/MenuManager.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuBackground);

void PanelMenuBackground::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, textureHall, specialMenuObject);
}

void PanelMenuBackground::InitializePanel()
{
    specialMenuObject->SetActive(RemoteSwitches::Get().IsSpecialThemeEnabled);
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuBackground::FitWindow);
}

/// Enlarges the picture until it fills the window's width.
void PanelMenuBackground::FitWindow()
{
    const float larger = std::max(1.0f, UiRoot::Width() / static_cast<float>(textureHall->Width()));
    textureHall->Object().SetLocalScale(Vec3(larger));
}

void PanelMenuBackground::CompleteEnablePanel() { MenuManager::OnStageCoveredEvent(1.0f); }
void PanelMenuBackground::PrepareDisablePanel(bool) { MenuManager::OnStageCoveredEvent(0.0f); }
