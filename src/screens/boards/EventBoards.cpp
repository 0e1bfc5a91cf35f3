#include "screens/boards/EventBoards.h"

#include "backend/LeagueSource.h"
#include "game/GameManager.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/boards/PanelPopupLeaderboard.h"
#include "ui/framework/popups/Popups.h"

const QV_GameScores* EventBoards::ScoresOf(const EventData& event)
{
    return LeagueSource::Current().FetchScores(event.league->id, event.progress_lb_id, GameManager::TimeInSeconds());
}

void EventBoards::ShowRewards(const std::shared_ptr<EventData>& event)
{
    EventStanding standing;
    const QV_GameScores* scores = event->bIsSelected ? ScoresOf(*event) : nullptr;
    if (scores && scores->you)
        standing = {.rank = static_cast<double>(scores->you->rank), .totalEntries = scores->totalEntries};
    Popups::Open<PanelPopupEventRewards>(event, standing);
}

void EventBoards::ShowLeaderboard(const EventData& event)
{
    const QV_GameScores* scores = ScoresOf(event);
    Popups::Open<PanelPopupLeaderboard>(event.league->name,
                                        scores ? LeaderboardPlayer::Of(*scores) : std::vector<LeaderboardPlayer>());
}
