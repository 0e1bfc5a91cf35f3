#include "screens/alliance/PanelMenuAlliance.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuLocked.h"

LISTED_COMPONENT(PanelMenuAlliance);

void PanelMenuAlliance::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, panelJoin, panelHome);
    SKIPPED(f, _state);
}

void PanelMenuAlliance::InitializePanel()
{
    _instance = this;
    for (const Ref<PanelBase>& panel : {panelJoin, panelHome})
        if (panel) panel->Initialize(false);
    const auto refresh = [this](const auto&...) {
        if (GetActive()) ChangeState(Face(), false);
    };
    untilDestroyed.Add(AllianceManager::OnJoinedClan, this, refresh);
    untilDestroyed.Add(AllianceManager::OnCreatedClan, this, refresh);
    untilDestroyed.Add(AllianceManager::OnAllianceLeave, this, refresh);
}

eAllianceState PanelMenuAlliance::Face()
{
    const bool isOfAge =
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel >= GameVariables::Instance().AllianceUnlockLevel;
    if (!Player() || !(isOfAge || AllianceManager::HasViewedAlliance())) return eAllianceState::LOCKED;
    return MyClan() ? eAllianceState::HOME : eAllianceState::JOIN;
}

void PanelMenuAlliance::PrepareEnablePanel(bool instant) { ChangeState(Face(), instant); }
void PanelMenuAlliance::PrepareDisablePanel(bool instant) { ChangeState(eAllianceState::NONE, instant); }

void PanelMenuAlliance::ChangeState(eAllianceState newState, bool instant)
{
    if (_state == eAllianceState::LOCKED) PanelMenuLocked::OnHideLockedEvent(instant);
    if (newState == eAllianceState::LOCKED) PanelMenuLocked::OnShowLockedEvent(NavigationState::ALLIANCE, instant);
    for (const auto& [panel, state] : {std::pair(panelJoin, eAllianceState::JOIN), {panelHome, eAllianceState::HOME}})
        if (panel && (state == _state) != (state == newState))
            state == newState ? panel->Enable(instant) : panel->Disable(instant);
    _state = newState;
}
