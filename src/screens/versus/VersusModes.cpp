// The strip of cards: what can be played, and where each card leads.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/UiBounds.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "localmp/match/LocalMpCardSwitches.h"
#include "modes/events/EventManager.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/boards/EventBoards.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/versus/PanelMenuMultiplayerModeObject.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusEventObject.h"
#include "screens/versus/PanelMenuVersusModeObject.h"
#include "screens/versus/PanelMenuVersusSeasonObject.h"
#include "screens/versus/PanelPopupSponsorDetails.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/PluginsManager.h"
#include "shop/offers/IngameOffer.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

static constexpr float WIDTH_MODE = 400.0f, WIDTH_EVENT = 664.0f;

// --- The cards

template <class Card>
static Card& CardAt(std::vector<Ref<Card>>& cards, size_t index, const char* layout, SceneObject& in)
{
    while (cards.size() <= index)
        cards.push_back(Templates::Make<Card>(std::string("03_UI_Assets/Prefabs/Menu/") + layout, in));
    return *cards[index];
}

PanelMenuVersusModeObject* PanelMenuVersus::GetModeObject(size_t index) const
{
    return index < m_modeObjects.size() ? m_modeObjects[index].Get() : nullptr;
}
PanelMenuVersusEventObject* PanelMenuVersus::GetEventObject(size_t index) const
{
    return index < m_eventObjects.size() ? m_eventObjects[index].Get() : nullptr;
}
PanelMenuVersusModeObject& PanelMenuVersus::ModeCard(size_t index)
{
    return CardAt(m_modeObjects, index, "PanelMenuVersusModeObject", *objModes);
}
PanelMenuVersusEventObject& PanelMenuVersus::EventCard(size_t index)
{
    return CardAt(m_eventObjects, index, "PanelMenuVersusEventObject", *objModes);
}

/// Returns the events that are over but still shown for some hours, the latest first.
static EventManager::Events CompletedEvents()
{
    constexpr int64_t hour = 3600;
    const int hours = std::max(PluginsManager::GetVariableValue<int>("FINISHED_PVP_EVENT_DISPLAY_DURATION_HRS"), 1);
    EventManager::Events events = EventManager::Current().GetEvents(eGameMode::PVP_EVENT, QV_LeagueStatus::Completed);
    std::erase_if(events, [&](const auto& event) {
        return event->league->endTimeStamp + hours * hour < GameManager::TimeInSeconds() ||
               !event->IsPlayerLevelEligible() || !event->modeData.IsShown();
    });
    std::ranges::stable_sort(events, std::greater(), [](const auto& event) { return event->league->endTimeStamp; });
    return events;
}

/// Returns the events in the order of their cards: first those that can be played now, then those that open soon.
static EventManager::Events RunningEvents()
{
    EventManager::Events events = EventManager::Current().GetEvents(eGameMode::PVP_EVENT, QV_LeagueStatus::None);
    std::erase_if(events, [](const auto& event) {
        return event->Status() == QV_LeagueStatus::Completed || !event->modeData.IsShown();
    });
    std::ranges::stable_partition(events,
                                  [](const auto& event) { return event->Status() == QV_LeagueStatus::Started; });
    return events;
}

/// Returns the short notice on the rivals' card: that a revenge is possible, or that income can be collected. Empty if
/// there is neither.
static std::string RivalsTag()
{
    using Backend = QV_AsyncMultiplayer;
    const bool canTakeRevenge =
        Backend::IsInitialized() &&
        !Backend::Instance()->player->sessions.GetOpenRevenges(EnumText(eVersusMode::RIVALS)).empty();
    if (canTakeRevenge) return Texts::Get("k_VS_REVENGE_ACTIVE");
    const bool canClaim = PvPRivalProgressionData::Current()->Income().State() == SquadIncome::eState::CLAIM;
    return canClaim ? Texts::Get("k_VS_INCOME_READY") : "";
}

void PanelMenuVersus::LoadEvents()
{
    const EventManager::Events completed = CompletedEvents();
    if (completed.empty()) m_showsCompleted = false;
    const PanelMenuSubNavigation::Labels tabs{Texts::Get("k_VS_RUNNING"), Texts::Get("k_VS_COMPLETED")};
    if (completed.empty())
        PanelMenuSubNavigation::ShowNoTabs();
    else
        PanelMenuSubNavigation::OnSubNavigationNavEvent(m_showsCompleted ? 1 : 0, tabs, [this](int tab) {
            m_showsCompleted = tab == 1;
            m_modesWidth = 0.0f;
            LoadEvents();
            return true;
        });

    const bool hasModes = !m_showsCompleted;
    const bool hasDevices = MenuScreens::Of(UIManager::MenuState::LOCAL_MULTIPLAYER) && LocalMpCardSwitches::AnyShown();
    float x = 0.0f;
    for (size_t i = 0; i < 2; ++i) ModeCard(i).DisableEvent();
    m_multiplayerObject->DisableEvent();
    if (hasModes) {
        ModeCard(0).EnableEvent(eVersusMode::SINGLE, x);
        x += WIDTH_MODE;
        ModeCard(1).EnableEvent(eVersusMode::RIVALS, x);
        ModeCard(1).EnableTag(RivalsTag());
        x += WIDTH_MODE;
    }
    if (hasModes && hasDevices) {
        m_multiplayerObject->EnableEvent(x);
        x += WIDTH_MODE;
    }
    size_t count = 0;
    const PanelMenuVersusEventObject* wanted = nullptr;
    for (const EventPtr& event : m_showsCompleted ? completed : RunningEvents()) {
        if (event->league->id == m_wanted) wanted = &EventCard(count);
        EventCard(count++).EnableEvent(event, x + (WIDTH_EVENT - WIDTH_MODE) / 2.0f);
        x += WIDTH_EVENT;
    }
    for (size_t i = count; i < m_eventObjects.size(); ++i) m_eventObjects[i]->DisableEvent();
    LayoutModes(x);
    if (wanted) Reveal(*wanted);
    objSeason->EnableSeason(VersusMode::Season());
}

void PanelMenuVersus::LayoutModes(float width)
{
    panelModesScroll->InvalidateBounds();
    // the strip only moves if its width has changed; otherwise it stays where the player has scrolled it
    if (std::exchange(m_modesWidth, width) != width) panelModesScroll->ResetPosition();
}

/// Scrolls to a card that may lie beyond the window's edge.
void PanelMenuVersus::Reveal(const PanelMenuVersusEventObject& card)
{
    m_wanted.clear();
    panelModesScroll->Reveal(UiBounds::InParent(card.Object()) * objModes->LocalScale().x);
}

void PanelMenuVersus::OnMultiplayerCardSelect()
{
    if (!GetInTransition() && m_state == eVersusState::MODES)
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOCAL_MULTIPLAYER);
}

// --- The chosen mode or event

void PanelMenuVersus::OnVersusModeSelect(eVersusMode mode)
{
    if (GetInTransition() || m_state != eVersusState::MODES) return;
    if (mode == eVersusMode::RIVALS) return UIManager::OnMenuUITransitionEvent(UIManager::MenuState::RIVALS);
    SelectMode(mode);
    Reports::Record("OnPVP1_Enter");
    BeginTeam();
}

/// Opens the choice of a team. An opponent who still waits in another mode or event is given up, and the player gets
/// back the price.
void PanelMenuVersus::BeginTeam()
{
    FoundOpponents::Current().PayBack();
    AttemptChangeState(eVersusState::SELECT_TEAM, false);
}

/// Returns the fee for entering an event. There is none if the player has entered it already.
Currency PanelMenuVersus::EntryFee(const EventData& event)
{
    const ModeData& rules = event.modeData;
    return event.bIsSelected ? Currency() : Currency{rules.costType, static_cast<float>(rules.Cost())};
}

void PanelMenuVersus::OnVersusEventSelect(const EventPtr& event)
{
    if (GetInTransition() || m_state != eVersusState::MODES || event->Status() != QV_LeagueStatus::Started) return;
    if (!event->modeData.CanEnter())
        return PanelPopupEntryCriteria::Refuse(*event, eIngameOfferPlacement::PVP_CHARACTER_UPSALE);
    if (event->m_bSponsored && !event->bIsSelected) {
        Popups::Open<PanelPopupSponsorDetails>(event, Bind(this, [this, event] { EnterEvent(event); }));
        return;
    }
    const Currency fee = EntryFee(*event);
    if (!fee.Valid()) return EnterEvent(event);
    // selects the event before checking the team: its rules say how long wrestlers rest, and so who can fight
    SelectEvent(event);
    if (const int places = VersusMode::Current().ModeSlots; !VersusMode::HasTeamFor(places, event->modeData)) {
        Popups::Open<PanelPopupOk>(Texts::Get("k_VS_NO_TEAM_TITLE"), Texts::Format("k_VS_NO_TEAM_DESC", places), false);
        return;
    }
    const auto canEnter = [event, isOpen = StillOpen()] {
        return isOpen() && event->Status() == QV_LeagueStatus::Started;
    };
    const auto onPaid = [this, event, fee](bool isPaid) {
        if (!isPaid) return;
        Reports::Record("OnPVP_Toll", {{"event", *event}, {"currency", fee.Type}, {"amount", fee.Amount}});
        EnterEvent(event);
    };
    PanelPopupEntryCriteria::AskForFee(fee, canEnter, Bind(this, [this, fee, onPaid, canEnter] {
                                           PlayerData::Current().m_wallet.AttemptDebit(
                                               fee.Type, static_cast<int>(fee.Amount), "PaidPVPEvent",
                                               Bind(this, onPaid), canEnter);
                                       }));
}

void PanelMenuVersus::EnterEvent(const EventPtr& event)
{
    if (!EventManager::Current().SelectEvent(event)) return;
    SelectEvent(event);
    Reports::Record("OnPVP_Enter", {{"event", *event}});
    BeginTeam();
}

void PanelMenuVersus::SelectEvent(const EventPtr& event)
{
    const TagEvent rules(*event);
    VersusMode::Current().SelectMode(eVersusMode::TAG, event, rules.Slots);
    m_matchCost = rules.FindCost;
    m_rematchCost = rules.RematchCost;
    m_episode = EpisodeData::LoadFromFile("PvP_1v1");
}

void PanelMenuVersus::SelectAgain()
{
    const VersusMode& played = VersusMode::Current();
    if (played.Mode == eVersusMode::RIVALS) return; // nothing to select: rivals have a screen of their own
    played.ModeEvent ? SelectEvent(played.ModeEvent) : SelectMode(played.Mode);
}

// --- An event's rewards and leaderboard

void PanelMenuVersus::OnVersusEventRewards(const EventPtr& event)
{
    if (!GetInTransition()) EventBoards::ShowRewards(event);
}

void PanelMenuVersus::OnVersusEventLeaderboard(const EventPtr& event)
{
    if (!GetInTransition()) EventBoards::ShowLeaderboard(event);
}

// --- Events that begin or end while the screen is shown

void PanelMenuVersus::ListenToEvents()
{
    sinceFilled.Add(EventManager::OnEventsAdded, this, &PanelMenuVersus::OnVersusEventRefresh);
    sinceFilled.Add(EventManager::OnEventStatusChanged, this,
                    [this](const EventPtr&, QV_LeagueStatus) { OnVersusEventRefresh(); });
    if (!QV_AsyncMultiplayer::IsInitialized()) return;
    constexpr int enough = 50;
    sinceFilled.Add(QV_AsyncMultiplayer::OnGetSessionsSuccessEvent, this, [this](auto&&...) {
        if (m_state == eVersusState::MODES) ModeCard(1).EnableTag(RivalsTag());
    });
    // asks the server whether somebody has beaten the player's defenders, which the rivals' card then tells
    QV_AsyncMultiplayer::Instance()->GetSessions(enough, {});
}

/// Updates the hub after events have begun or ended. The opponent who was found may belong to an event that has ended.
void PanelMenuVersus::OnVersusEventRefresh()
{
    const bool areModesShown = m_state == eVersusState::MODES;
    if (areModesShown) ShowFoundOpponentAgain();
    if (LeaveEndedEvent() || !areModesShown) return;
    if (m_state == eVersusState::MODES) return LoadEvents();
    Leave(eVersusState::MODES, false);
    ShowState(m_state, false);
}

bool PanelMenuVersus::IsChoosingTeamOrFighter() const
{
    using enum eVersusState;
    return m_state == SELECT_TEAM || m_state == MATCH || m_state == SELECT_SQUAD;
}

/// If the player's event has ended before the fight has begun, closes its screens and tells the player. False if it
/// hasn't ended.
bool PanelMenuVersus::LeaveEndedEvent()
{
    const EventPtr event = VersusMode::Current().ModeEvent;
    if (!event || !IsChoosingTeamOrFighter() || event->Status() == QV_LeagueStatus::Started) return false;
    m_search.Cancel();
    FoundOpponents::Current().PayBack();
    AttemptChangeState(eVersusState::MODES, false);
    Popups::Open<PanelPopupOk>(Texts::Get("k_EVENT_ENDED"), Texts::Get("k_EVENT_ENDED_DESC"), false);
    return true;
}
