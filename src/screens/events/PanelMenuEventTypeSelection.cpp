#include "screens/events/PanelMenuEventTypeSelection.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/events/PanelMenuCampaignEvents.h"
#include "screens/events/PanelMenuRTGEvents.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuLocked.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/RemotePicture.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuEventTypeSelection);

void PanelMenuEventTypeSelection::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelMain, objEvents, objButtonEvent, objButtonCampaign, objButtonRTG, textureEvent, textureCampaign,
            textureRTG, &PanelMenuEventTypeSelection::OnEventButton_Select,
            &PanelMenuEventTypeSelection::OnCampaignButton_Select,
            &PanelMenuEventTypeSelection::OnRoadToGloryButton_Select);
    SKIPPED(f, m_kind, m_left, m_leftInside, m_screen);
}

static bool HasRoadToGlory()
{
    return !EventManager::Current().GetEvents(eGameMode::ROAD_TO_GLORY, QV_LeagueStatus::Started).empty();
}

bool PanelMenuEventTypeSelection::HasChoice() { return RemoteSwitches::Get().EnableCampaignEvent || HasRoadToGlory(); }

void PanelMenuEventTypeSelection::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::EVENTS), this,
                       &PanelMenuEventTypeSelection::OnEventsBack);
    untilDestroyed.Add(OnShowTypesEvent, this, &PanelMenuEventTypeSelection::ShowTypes);
    RemotePicture::Show(*textureEvent, PluginsManager::GetVariableValue("EVENT_STANDARD_IMAGE_URL"));
    RemotePicture::Show(*textureCampaign, PluginsManager::GetVariableValue("EVENT_CAMPAIGN_IMAGE_URL"));
    RemotePicture::Show(*textureRTG, PluginsManager::GetVariableValue("EVENT_RTG_IMAGE_URL"));
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuEventTypeSelection::FitWindow);
}

/// Returns in which kind of events the player has begun an event and not finished it; NONE if there is none. If there
/// are several, prefers the kind that the player played last.
eGameMode PanelMenuEventTypeSelection::KindOfBegunEvent()
{
    const auto isOnTheWay = [](eGameMode kind) {
        const auto way = PvEProgressionData::Of(EventManager::EventBeingPlayed(kind));
        return way && (way->nodeProgress || !way->GetWoundedTeam()->m_bTeamEditOptionEnabled);
    };
    const auto kinds = {eGameMode::PVE_EVENT, eGameMode::CAMPAIGN_EVENT, eGameMode::ROAD_TO_GLORY};
    if (std::ranges::count(kinds, GameManager::Mode()) > 0 && isOnTheWay(GameManager::Mode()))
        return GameManager::Mode();
    const auto* kind = std::ranges::find_if(kinds, isOnTheWay);
    return kind == kinds.end() ? eGameMode::NONE : *kind;
}

std::shared_ptr<EventData> PanelMenuEventTypeSelection::Wanted()
{
    for (const eGameMode kind : {eGameMode::PVE_EVENT, eGameMode::CAMPAIGN_EVENT, eGameMode::ROAD_TO_GLORY})
        for (const auto& event : EventManager::Current().GetEvents(kind, QV_LeagueStatus::None))
            if (const std::string& id = event->league->id;
                !m_wanted->empty() &&
                (id == *m_wanted || (id.starts_with(*m_wanted + "_") && event->Status() == QV_LeagueStatus::Started)))
                return event;
    return nullptr;
}

void PanelMenuEventTypeSelection::PrepareEnablePanel(bool instant)
{
    PanelMenuSubNavigation::ShowNoTabs();
    panelMain->SetActive(false);
    const auto follow = [this](auto&&...) {
        if (panelMain->IsSetActive()) ShowCards();
    };
    sinceFilled.Add(EventManager::OnEventStatusChanged, this, follow);
    sinceFilled.Add(EventManager::OnEventsAdded, this, follow);
    // without a running game, as in tests of single screens, no level is required
    if (!GameManager::m_instance) return ShowTypes();
    const eGameMode wantedKind = std::exchange(m_wantedKind, eGameMode::NONE);
    if (NavigationBadges::IsLocked(NavigationState::EVENTS)) {
        UIManager::OnMenuSubstateChangeEvent(0);
        UIManager::GetInstance()->ToggleBackground(true, true);
        return PanelMenuLocked::OnShowLockedEvent(NavigationState::EVENTS, instant);
    }
    const auto wanted = Wanted();
    const bool goesBack = std::exchange(m_leftInside, false) || UIManager::IsGoingBack();
    const eGameMode kind = wanted                          ? wanted->mode
                           : wantedKind != eGameMode::NONE ? wantedKind
                           : goesBack                      ? m_left
                                                           : KindOfBegunEvent();
    if (kind != eGameMode::NONE || !HasChoice())
        ShowKind(kind == eGameMode::NONE ? eGameMode::PVE_EVENT : kind);
    else
        ShowTypes();
}

/// Notes which kind of events was open. A player who was choosing a team for it comes back to it, even if an event of
/// another kind has begun.
void PanelMenuEventTypeSelection::PrepareDisablePanel(bool)
{
    m_left = m_kind;
    m_leftInside = m_screen && m_screen->State() > eMapStep::OVERVIEW;
    HideKind();
}

void PanelMenuEventTypeSelection::ShowTypes()
{
    HideKind();
    UIManager::OnMenuSubstateChangeEvent(0);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    MenuManager::OnStageBackgroundEvent(eGameMode::PVE_EVENT);
    panelMain->SetActive(true);
    ShowCards();
}

/// Updates the cards, since events of a kind may begin or end at any time.
void PanelMenuEventTypeSelection::ShowCards()
{
    objButtonCampaign->SetActive(RemoteSwitches::Get().EnableCampaignEvent);
    objButtonRTG->SetActive(HasRoadToGlory());
    FitWindow();
}

/// Shows the middle of a picture that is too wide for its card.
static void ShowMiddle(Picture& picture)
{
    if (!picture.GetTexture()) return;
    picture.UpdateAnchors();
    const Vec2 size(picture.Width(), picture.Height()),
        whole(picture.GetTexture()->Width(), picture.GetTexture()->Height());
    const float half = std::min(size.x * whole.y / (size.y * whole.x), 1.0f) * 0.5f;
    picture.SetTextureRect({0.5f - half, 0.0f, 0.5f + half, 1.0f});
}

/// Makes the cards narrower if there are three of them, without changing their height.
void PanelMenuEventTypeSelection::FitWindow()
{
    constexpr float widest = 900.0f, atEdges = 40.0f;
    constexpr int gap = 28;
    const std::array cards{&*objButtonEvent, &*objButtonCampaign, &*objButtonRTG};
    const auto count = static_cast<float>(std::ranges::count_if(cards, &SceneObject::IsSetActive));
    objEvents->cellWidth = std::min((UIManager::GetRelativeSize().x - atEdges) / count, widest);
    for (SceneObject* card : cards) card->Get<Widget>()->SetWidth(ToInt(objEvents->cellWidth) - gap);
    for (const Ref<Picture>& picture : {textureEvent, textureCampaign, textureRTG}) ShowMiddle(*picture);
    objEvents->Reposition();
}

// --- The screens of each kind

void PanelMenuEventTypeSelection::HideKind()
{
    if (UIManager* manager = UIManager::GetInstance()) manager->CloseOver(*this);
    m_kind = eGameMode::NONE;
    m_screen = nullptr;
}

/// Shows the screen of a kind. Loading it may take a moment, in which the player may choose another kind.
void PanelMenuEventTypeSelection::ShowKind(eGameMode kind)
{
    const auto show = [this, kind](PanelMenuEvents& screen) {
        if (m_kind != kind) return;
        m_screen = &screen;
        screen.Enable(false);
        const auto wanted = Wanted();
        m_wanted->clear();
        if (wanted && wanted->mode == kind) screen.ShowEvent(wanted);
    };
    panelMain->SetActive(false);
    m_kind = kind;
    if (kind == eGameMode::CAMPAIGN_EVENT)
        MenuScreens::OpenOver<PanelMenuCampaignEvents>(*this, show);
    else if (kind == eGameMode::ROAD_TO_GLORY)
        MenuScreens::OpenOver<PanelMenuRTGEvents>(*this, show);
    else
        MenuScreens::OpenOver<PanelMenuEvents>(*this, show);
}

void PanelMenuEventTypeSelection::OnEventButton_Select()
{
    if (!GetInTransition()) ShowKind(eGameMode::PVE_EVENT);
}
void PanelMenuEventTypeSelection::OnCampaignButton_Select()
{
    if (!GetInTransition()) ShowKind(eGameMode::CAMPAIGN_EVENT);
}

void PanelMenuEventTypeSelection::OnRoadToGloryButton_Select()
{
    if (!GetInTransition()) ShowKind(eGameMode::ROAD_TO_GLORY);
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
    *m_wanted = league;
    OpenAnew();
}

void PanelMenuEventTypeSelection::ShowEvents(eGameMode kind)
{
    m_wantedKind = kind;
    OpenAnew();
}

/// Opens the screen of events again from its beginning, even if the player is there already.
void PanelMenuEventTypeSelection::OpenAnew()
{
    MenuScreens::Use<PanelMenuEventTypeSelection>([](PanelMenuEventTypeSelection& screen) {
        if (!screen.IsOpen()) return UIManager::OnMenuUITransitionEvent(UIManager::MenuState::EVENTS);
        screen.HideKind();
        screen.Enable(true);
    });
}
