#include "screens/team/popups/PanelPopupManagerInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "roster/managers/TeamManager.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/squad/managers/PanelPopUpManagerAbility.h"
#include "screens/squad/managers/PanelPopUpManagerActionInfo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuMgrListObject.h"

LISTED_COMPONENT(PanelPopupManagerInfo);
LISTED_COMPONENT(PanelPopupManagerStats);

void PanelPopupManagerInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, card, labelBoostName, labelStats, labelStatsDescription, gridButtons, buttonSwap,
            buttonAbilities, buttonActions, buttonDetails, &PanelPopupManagerInfo::OnButton_Stats,
            &PanelPopupManagerInfo::OnButton_Abilities, &PanelPopupManagerInfo::OnButton_Actions,
            &PanelPopupManagerInfo::OnButton_Details);
    SKIPPED(f, m_manager);
}

static std::string Percent(float part) { return Texts::Fill("{0:0.##}%", part * 100.0f); }

static void ShowManager(PanelMenuMgrListObject& card, const TeamManager& manager)
{
    card.InitSquad(manager.m_eNames, false);
    card.EnableSquad(eMgrState::ALL, manager);
}

void PanelPopupManagerInfo::ShowPopup(const TeamManager& manager, bool teamSelect)
{
    m_manager = std::make_shared<TeamManager>(manager);
    ShowManager(*card, manager);
    labelTitle->SetText(Text::ToUpper(manager.GetNameDisplay()));
    labelBoostName->SetText(manager.GetManagerStatsName());
    labelStats->SetText(Percent(manager.m_activeStats));
    labelStatsDescription->SetText(manager.GetManagerStatsDescription());
    const bool isMatch = GameManager::m_state == eGameState::GAME;
    buttonSwap->SetActive(teamSelect);
    buttonAbilities->SetActive(manager.m_teamManagerAbilities.GetValid());
    buttonActions->SetActive(isMatch);
    buttonDetails->SetActive(!isMatch);
    gridButtons->Reposition();
}

void PanelPopupManagerInfo::OnButton_Stats() { Popups::Open<PanelPopupManagerStats>(*m_manager); }
void PanelPopupManagerInfo::OnButton_Abilities() { Popups::Open<PanelPopUpManagerAbility>(*m_manager); }
void PanelPopupManagerInfo::OnButton_Actions() { Popups::Open<PanelPopUpManagerActionInfo>(*m_manager); }

void PanelPopupManagerInfo::OnButton_Details()
{
    const eTeamManagerName name = m_manager->m_eNames;
    ClosePopup(true);
    PanelMenuSquadInfo::ShowManager(name);
}

void PanelPopupManagerStats::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, card, labelStatsTitle, labelStatsManager, labelPowerStatsValue, labelPowerStatsMax);
}

void PanelPopupManagerStats::ShowPopup(const TeamManager& manager)
{
    ShowManager(*card, manager);
    labelTitle->SetText(Texts::Get("k_MGR_STATS"));
    labelStatsTitle->SetText(Text::ToUpper(manager.GetManagerStatsName()));
    labelStatsManager->SetText(manager.GetManagerStatsDescription());
    labelPowerStatsValue->SetText(Percent(manager.m_activeStats));
    labelPowerStatsMax->SetText(Percent(manager.GetManagerMaxStats()));
}
