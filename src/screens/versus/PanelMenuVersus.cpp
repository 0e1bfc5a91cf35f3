#include "screens/versus/PanelMenuVersus.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/versus/PanelMenuMultiplayerModeObject.h"
#include "screens/versus/PanelMenuVersusModeObject.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuEdgeObject.h"

LISTED_COMPONENT(PanelMenuVersus);

void PanelMenuVersus::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelModes, panelModesScroll, objModes);
    SKIPPED(f, m_state, m_modeObjects, m_multiplayerObject, m_edge);
}

void PanelMenuVersus::InitializePanel()
{
    m_edge = PanelMenuEdgeObject::Make(Object());
    m_multiplayerObject = Templates::Make<PanelMenuMultiplayerModeObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuMultiplayerModeObject", *objModes);
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::VERSUS), this, &PanelMenuVersus::OnVersusBack);
    untilDestroyed.Add(OnVersusModeSelectEvent, this, &PanelMenuVersus::OnVersusModeSelect);
    untilDestroyed.Add(PanelMenuMultiplayerModeObject::OnMultiplayerModeSelectEvent, this,
                       &PanelMenuVersus::OnMultiplayerCardSelect);
}

/// Whoever has been here once may always come back.
static bool IsUnlocked()
{
    const std::string mode = Text::Format(";{0};", static_cast<int>(eGameMode::PVP_EVENT));
    return PlayerData::Level() >= GameVariables::Instance().VersusUnlockLevel ||
           Text::Contains(GameManager::m_instance->ModesUnlocked, mode);
}

void PanelMenuVersus::PrepareEnablePanel(bool instant)
{
    using enum eVersusState;
    if (!GameManager::m_instance) return;            // nobody plays
    if (GameManager::Mode() == eGameMode::VEXHOLD) { // At rest: cage tournaments.
        AttemptChangeState(LOCKED, instant);
        return PanelMenuLocked::OnShowLockedEvent(NavigationState::VEXHOLD, instant);
    }
    const bool isUnlocked = IsUnlocked();
    if (!isUnlocked || !GameManager::IsOnline()) {
        AttemptChangeState(LOCKED, instant);
        if (!isUnlocked) return PanelMenuLocked::OnShowLockedEvent(NavigationState::VERSUS, instant);
        return PanelMenuLocked::OnShowLoginEvent(NavigationState::VERSUS, instant, Bind(this, [this](bool isKnown) {
                                                     if (!isKnown) return;
                                                     PanelMenuLocked::OnHideLockedEvent(false);
                                                     AttemptChangeState(MODES, false);
                                                 }));
    }
    if (m_state == NONE || m_state == LOCKED)
        AttemptChangeState(MODES, instant);
    else
        Enter(m_state, instant);
}

void PanelMenuVersus::PrepareDisablePanel(bool instant)
{
    StopAllRoutines();
    Leave(m_state, instant);
}

// --- From state to state

void PanelMenuVersus::AttemptChangeState(eVersusState state, bool instant)
{
    if (state == eVersusState::NONE) return;
    Leave(m_state, instant);
    m_state = state;
    Enter(state, instant);
}

void PanelMenuVersus::Enter(eVersusState state, bool instant)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    MenuManager::OnStageBackgroundEvent(eGameMode::PVP_EVENT);
    UIManager::OnMenuSubstateChangeEvent(state <= eVersusState::MODES ? 0 : 1);
    UIManager::GetInstance()->ToggleBackground(true, state <= eVersusState::MODES);
    if (state != eVersusState::MODES) return;
    PanelMenuEdgeObject::Slide(m_edge, true, instant ? 0.0f : delayOn);
    panelModes->SetActive(true);
    LoadEvents();
}

void PanelMenuVersus::Leave(eVersusState state, bool instant)
{
    if (state == eVersusState::LOCKED) PanelMenuLocked::OnHideLockedEvent(instant);
    if (state != eVersusState::MODES) return;
    PanelMenuEdgeObject::Slide(m_edge, false, instant ? 0.0f : delayOff);
    panelModes->SetActive(false);
}

void PanelMenuVersus::OnVersusBack()
{
    if (!GetInTransition()) UIManager::OnMenuQuitPopupEvent();
}
