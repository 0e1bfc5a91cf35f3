// The strip of cards: what can be played, and where each card leads.
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "screens/versus/PanelMenuMultiplayerModeObject.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusModeObject.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/UIManager.h"

static constexpr float WIDTH_MODE = 472.0f;

PanelMenuVersusModeObject* PanelMenuVersus::GetModeObject(size_t index) const
{
    return index < m_modeObjects.size() ? m_modeObjects[index].Get() : nullptr;
}

PanelMenuVersusModeObject& PanelMenuVersus::ModeCard(size_t index)
{
    while (m_modeObjects.size() <= index)
        m_modeObjects.push_back(Templates::Make<PanelMenuVersusModeObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuVersusModeObject", *objModes));
    return *m_modeObjects[index];
}

void PanelMenuVersus::LoadEvents()
{
    float x = 0.0f;
    ModeCard(0).EnableEvent(eVersusMode::SINGLE, x);
    x += WIDTH_MODE;
    if (MenuScreens::Of(UIManager::MenuState::LOCAL_MULTIPLAYER)) {
        m_multiplayerObject->EnableEvent(x);
        x += WIDTH_MODE;
    } else
        m_multiplayerObject->DisableEvent();
    LayoutModes(x);
}

void PanelMenuVersus::LayoutModes(float width)
{
    const bool fits = width <= UIManager::GetRelativeSize().x;
    panelModesScroll->contentPivot = fits ? Pivot::Center : Pivot::Left;
    panelModesScroll->InvalidateBounds();
    panelModesScroll->ResetPosition();
}

void PanelMenuVersus::OnVersusModeSelect(eVersusMode mode)
{
    if (GetInTransition() || m_state != eVersusState::MODES) return;
    SelectMode(mode);
    AttemptChangeState(eVersusState::SELECT_TEAM, false);
}

void PanelMenuVersus::OnMultiplayerCardSelect()
{
    if (!GetInTransition() && m_state == eVersusState::MODES)
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOCAL_MULTIPLAYER);
}
