#include "screens/boards/EventBoards.h"

#include "backend/LeagueSource.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "modes/events/AllianceEvents.h"
#include "screens/boards/PanelPopupEventSponsorRewards.h"
#include "screens/boards/PanelPopupLeaderboard.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

const std::string& EventBoards::BoardOf(const EventData& event)
{
    return event.ranked_lb_id.empty() ? event.progress_lb_id : event.ranked_lb_id;
}

const QV_GameScores* EventBoards::ScoresOf(const EventData& event)
{
    return LeagueSource::Current().FetchScores(event.league->id, BoardOf(event), GameManager::TimeInSeconds());
}

static void ShowFailure()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_POP_ERROR_HEADER"), Texts::Get("k_POP_ERROR_MISC"), false);
}

/// Calls `then` when the event's leaderboard has arrived. If that fails, the player is told. A later request for
/// another event replaces this one, and nothing happens if the player has left the screen.
static void CallWhenLoaded(const EventData& event, const std::function<void()>& then)
{
    static Connection& waiting = *new Connection;
    PanelBase* screen = UIManager::GetInstance()->GetMenuScreen();
    if (!screen) return; // no screen is open, since the player is leaving
    const auto tell = [isHere = screen->StillOpen(), then](bool hasCome) {
        if (isHere()) hasCome ? then() : ShowFailure();
    };
    LeagueSource& source = LeagueSource::Current();
    const std::string& board = EventBoards::BoardOf(event);
    waiting = source.OnBoardEvent.Connect(
        [board, answer = PanelConnecting::WithOverlay(tell)](const std::string& told, bool hasCome) {
            if (told != board) return;
            waiting.Disconnect();
            answer(hasCome);
        });
    if (source.RefreshStandings(event.league->id, board)) return;
    if (!waiting) return; // the request has failed at once, and the player has been told
    waiting.Disconnect();
    then();
}

void EventBoards::ShowRewards(const std::shared_ptr<EventData>& event)
{
    // the rank of the player's alliance is known, since the callers have asked for it
    if (AllianceEvents::IsAllianceEvent(*event))
        return void(Popups::Open<PanelPopupEventRewards>(event, EventStanding{.rank = event->rank}));
    const auto show = [event] {
        EventStanding standing;
        const QV_GameScores* scores = event->bIsSelected ? ScoresOf(*event) : nullptr;
        if (scores && scores->you)
            standing = {.rank = static_cast<double>(scores->you->rank), .totalEntries = scores->totalEntries};
        if (event->m_bSponsored)
            Popups::Open<PanelPopupEventSponsorRewards>(event, standing);
        else
            Popups::Open<PanelPopupEventRewards>(event, standing);
    };
    event->bIsSelected ? CallWhenLoaded(*event, show) : show();
}

void EventBoards::ShowLeaderboard(const std::shared_ptr<EventData>& event)
{
    CallWhenLoaded(*event, [event] {
        const QV_GameScores* scores = ScoresOf(*event);
        const bool isVersus = event->mode == eGameMode::PVP_EVENT || event->mode == eGameMode::PVP_SEASONS;
        Popups::Open<PanelPopupLeaderboard>(event->league->name, scores ? LeaderboardPlayer::Of(*scores, isVersus)
                                                                        : std::vector<LeaderboardPlayer>());
    });
}
