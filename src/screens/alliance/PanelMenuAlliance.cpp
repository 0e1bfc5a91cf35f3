#include "screens/alliance/PanelMenuAlliance.h"

#include "backend/async/QV_ServerLayer.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/kinds/eGameMode.h"
#include "online/AsyncGameManager.h"
#include "screens/alliance/AllianceAnswers.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuLocked.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuAlliance);

void PanelMenuAlliance::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, panelJoin, panelHome, panelPopupSearch, labelOffline);
    SKIPPED(f, _state);
}

void PanelMenuAlliance::InitializePanel()
{
    _instance = this;
    for (const Ref<PanelBase>& panel : {panelJoin, panelHome, panelPopupSearch}) panel->Initialize(false);
    const auto refresh = [this](const auto&...) {
        if (GetActive()) ChangeState(Face(), false);
    };
    untilDestroyed.Add(AllianceManager::OnJoinedClan, this, refresh);
    untilDestroyed.Add(AllianceManager::OnCreatedClan, this, refresh);
    untilDestroyed.Add(AllianceManager::OnAllianceLeave, this, refresh);
    const auto tell = [](const auto& answer) { AllianceAnswers::Tell(answer); };
    untilDestroyed.Add(AllianceManager::OnSucceeded, this, tell);
    untilDestroyed.Add(AllianceManager::OnFailed, this, tell);
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::ALLIANCE), this, &PanelMenuAlliance::OnAllianceBack);
}

eAllianceState PanelMenuAlliance::Face()
{
    const bool isOfAge = !NavigationBadges::IsLocked(NavigationState::ALLIANCE) || AllianceManager::HasViewedAlliance();
    if (!Player() || !isOfAge) return eAllianceState::LOCKED;
    return MyClan() ? eAllianceState::HOME : eAllianceState::JOIN;
}

void PanelMenuAlliance::PrepareEnablePanel(bool instant)
{
    UIManager::OnMenuSubstateChangeEvent(0);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    MenuManager::OnStageBackgroundEvent(eGameMode::ALLIANCE_EVENT);
    ChangeState(Face(), instant);
}

void PanelMenuAlliance::PrepareDisablePanel(bool instant)
{
    if (panelPopupSearch->GetActive()) panelPopupSearch->Disable(instant);
    ChangeState(eAllianceState::NONE, instant);
}

void PanelMenuAlliance::ChangeState(eAllianceState newState, bool instant)
{
    if (_state == eAllianceState::LOCKED) PanelMenuLocked::OnHideLockedEvent(instant);
    labelOffline->Object().SetActive(false);
    if (newState == eAllianceState::LOCKED) ShowLocked(instant);
    for (const auto& [panel, state] : {std::pair(panelJoin, eAllianceState::JOIN), {panelHome, eAllianceState::HOME}})
        if ((state == _state) != (state == newState))
            state == newState ? panel->Enable(instant) : panel->Disable(instant);
    _state = newState;
}

/// He is too new, or nobody the servers know, or there are none.
void PanelMenuAlliance::ShowLocked(bool instant)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    if (NavigationBadges::IsLocked(NavigationState::ALLIANCE) && !AllianceManager::HasViewedAlliance())
        return PanelMenuLocked::OnShowLockedEvent(NavigationState::ALLIANCE, instant);
    const bool isReachable = QV_ServerLayer::IsEnabled();
    if (isReachable && AsyncGameManager::IsGuest())
        return PanelMenuLocked::OnShowLoginEvent(NavigationState::ALLIANCE, instant, Bind(this, [this](bool isKnown) {
                                                     if (isKnown) ChangeState(Face(), false);
                                                 }));
    labelOffline->SetText(Texts::Get(isReachable ? "k_POP_NETWORK_NULL" : "k_ALLIANCE_OFFLINE"));
    labelOffline->Object().SetActive(true);
}

void PanelMenuAlliance::OnAllianceBack()
{
    if (GetInTransition()) return;
    panelPopupSearch->GetActive() ? panelPopupSearch->Disable(false) : UIManager::OnMenuQuitPopupEvent();
}
