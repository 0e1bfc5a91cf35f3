#include "screens/frame/PanelMenuBackground.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Picture.h"
#include "game/RemoteSwitches.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "ui/shared/MenuManager.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuBackground);

void PanelMenuBackground::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, textureHall, textureSection, objShade, specialMenuObject);
    SKIPPED(f, m_isHallSeen);
}

void PanelMenuBackground::InitializePanel()
{
    specialMenuObject->SetActive(RemoteSwitches::Get().IsSpecialThemeEnabled);
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuBackground::FitWindow);
    ShowSection();
    untilDestroyed.Add(PanelMenuNavigation::OnLookChangedEvent, this, &PanelMenuBackground::ShowSection);
    untilDestroyed.Add(OnHallSeenEvent, this, [this](bool isSeen) {
        m_isHallSeen = isSeen;
        ShowSection();
        if (GetActive()) CoverStage();
    });
}

/// Shows the picture of the current place. Places without a picture show the changing room, and so do all places while
/// the special theme is switched on.
void PanelMenuBackground::ShowSection()
{
    const std::string look = PanelMenuNavigation::Look();
    const bool hasOwn = !look.empty() && !RemoteSwitches::Get().IsSpecialThemeEnabled;
    if (hasOwn) textureSection->SetTexture(Resources::Load<Texture>("03_UI_Assets/Textures/Menu/Backdrop" + look));
    textureSection->Object().SetActive(hasOwn && !m_isHallSeen);
    textureHall->Object().SetActive(!hasOwn && !m_isHallSeen);
    objShade->SetActive(m_isHallSeen);
}

/// Enlarges the picture until it fills the window's width.
void PanelMenuBackground::FitWindow()
{
    const float larger = std::max(1.0f, UiRoot::Width() / static_cast<float>(textureHall->Width()));
    for (Picture* picture : {textureHall.Get(), textureSection.Get()}) picture->Object().SetLocalScale(Vec3(larger));
}

void PanelMenuBackground::CoverStage() { MenuManager::OnStageCoveredEvent(m_isHallSeen ? 0.0f : 1.0f); }
void PanelMenuBackground::CompleteEnablePanel() { CoverStage(); }
void PanelMenuBackground::PrepareDisablePanel(bool) { MenuManager::OnStageCoveredEvent(0.0f); }
