#include "screens/events/PanelMenuEventTypeSelection.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/events/PanelMenuCampaignEvents.h"
#include "screens/frame/PanelMenuLocked.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuEventTypeSelection);

void PanelMenuEventTypeSelection::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelMain, objEvents, objButtonEvent, objButtonCampaign,
            &PanelMenuEventTypeSelection::OnEventButton_Select, &PanelMenuEventTypeSelection::OnCampaignButton_Select);
    SKIPPED(f, m_isLocked, m_kind, m_screen);
}

bool PanelMenuEventTypeSelection::HasChoice() { return RemoteSwitches::Get().EnableCampaignEvent; }

void PanelMenuEventTypeSelection::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::EVENTS), this,
                       &PanelMenuEventTypeSelection::OnEventsBack);
    untilDestroyed.Add(OnShowTypesEvent, this, &PanelMenuEventTypeSelection::ShowTypes);
}

/// Whoever has been here once may always come back.
static bool IsUnlocked()
{
    const std::string mode = Text::Format(";{0};", static_cast<int>(eGameMode::PVE_EVENT));
    return PlayerData::Level() >= GameVariables::Instance().PvEEventUnlockLevel ||
           Text::Contains(GameManager::m_instance->ModesUnlocked, mode);
}

/// The last one first. None: he isn't on his way through any.
eGameMode PanelMenuEventTypeSelection::KindOnTheWay()
{
    const auto isOnTheWay = [](eGameMode kind) {
        const auto way = PvEProgressionData::Of(EventManager::OnTheWay(kind));
        return way && (way->nodeProgress || !way->GetWoundedTeam()->m_bTeamEditOptionEnabled);
    };
    for (const eGameMode kind : {GameManager::Mode(), eGameMode::PVE_EVENT, eGameMode::CAMPAIGN_EVENT})
        if ((kind == eGameMode::PVE_EVENT || kind == eGameMode::CAMPAIGN_EVENT) && isOnTheWay(kind)) return kind;
    return eGameMode::NONE;
}

std::shared_ptr<EventData> PanelMenuEventTypeSelection::Wanted()
{
    for (const eGameMode kind : {eGameMode::PVE_EVENT, eGameMode::CAMPAIGN_EVENT})
        for (const auto& event : EventManager::Current().GetEvents(kind, QV_LeagueStatus::None))
            if (const std::string& id = event->league->id;
                !m_wanted.empty() &&
                (id == m_wanted || (id.starts_with(m_wanted + "_") && event->Status() == QV_LeagueStatus::Started)))
                return event;
    return nullptr;
}

void PanelMenuEventTypeSelection::PrepareEnablePanel(bool instant)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    panelMain->SetActive(false);
    if (!GameManager::m_instance) return ShowTypes(); // nobody plays
    m_isLocked = !IsUnlocked();
    if (m_isLocked) {
        UIManager::OnMenuSubstateChangeEvent(0);
        UIManager::GetInstance()->ToggleBackground(true, true);
        return PanelMenuLocked::OnShowLockedEvent(NavigationState::EVENTS, instant);
    }
    const auto wanted = Wanted();
    const eGameMode kind = wanted ? wanted->mode : KindOnTheWay();
    if (kind != eGameMode::NONE || !HasChoice())
        ShowKind(kind == eGameMode::NONE ? eGameMode::PVE_EVENT : kind);
    else
        ShowTypes();
}

void PanelMenuEventTypeSelection::PrepareDisablePanel(bool instant)
{
    if (m_isLocked) PanelMenuLocked::OnHideLockedEvent(instant);
    m_isLocked = false;
    HideKind();
}

void PanelMenuEventTypeSelection::ShowTypes()
{
    HideKind();
    UIManager::OnMenuSubstateChangeEvent(0);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    MenuManager::OnStageBackgroundEvent(eGameMode::PVE_EVENT);
    panelMain->SetActive(true);
    objButtonCampaign->SetActive(HasChoice());
    objEvents->Reposition();
}

// --- The screens of each kind

void PanelMenuEventTypeSelection::HideKind()
{
    if (m_screen && m_kind != eGameMode::NONE) m_screen->Disable(false);
    m_kind = eGameMode::NONE;
    m_screen = nullptr;
}

/// The first time it takes a moment, in which the player may go elsewhere.
void PanelMenuEventTypeSelection::ShowKind(eGameMode kind)
{
    const auto show = [self = Ref(this), kind](PanelMenuEvents& screen) {
        if (!self || self->m_kind != kind) return;
        self->m_screen = &screen;
        screen.Enable(false);
        const auto wanted = Wanted();
        m_wanted.clear();
        if (wanted && wanted->mode == kind) screen.ShowEvent(wanted);
    };
    panelMain->SetActive(false);
    m_kind = kind;
    if (kind == eGameMode::CAMPAIGN_EVENT)
        MenuScreens::Use<PanelMenuCampaignEvents>(show);
    else
        MenuScreens::Use<PanelMenuEvents>(show);
}

void PanelMenuEventTypeSelection::OnEventButton_Select()
{
    if (!GetInTransition()) ShowKind(eGameMode::PVE_EVENT);
}
void PanelMenuEventTypeSelection::OnCampaignButton_Select()
{
    if (!GetInTransition()) ShowKind(eGameMode::CAMPAIGN_EVENT);
}

void PanelMenuEventTypeSelection::OnEventsBack()
{
    if (GetInTransition()) return;
    if (m_screen)
        m_screen->OnEventsBack();
    else
        UIManager::OnMenuQuitPopupEvent();
}

void PanelMenuEventTypeSelection::ShowEvent(const std::string& league)
{
    m_wanted = league;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::EVENTS);
}
