#include "screens/alliance/SeasonPlace.h"

#include "backend/QV_GameScores.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "social/season/AllianceSeason.h"
#include "social/season/SeasonStanding.h"

#include <algorithm>

void SeasonPlace::Show(const Ref<Label>& label, const QV_Clan& clan)
{
    const std::shared_ptr<EventData> running = AllianceSeason::activeSeason(),
                                     season = running ? running : AllianceSeason::previousSeason();
    label->SetText("");
    if (!season) return;
    SeasonStanding::AskBoard(*season, "alliance", [label, id = clan.id](const QV_GameScores* board) {
        if (!board || !label.Get()) return;
        std::vector<QV_GameScore> alliances = board->global;
        if (board->you) alliances.push_back(*board->you);
        const auto place = std::ranges::find(alliances, id, &QV_GameScore::clanId);
        if (place == alliances.end() && board->totalEntries > std::ssize(board->global)) return; // behind those
        const bool hasPoints = place != alliances.end() && place->score > 0.0;
        label->SetText(hasPoints ? Texts::Format("k_ALLIANCE_SEASON_PLACE", Texts::Fill("{0:n0}", place->rank),
                                                 Texts::Fill("{0:n0}", place->score))
                                 : Texts::Get("k_ALLIANCE_SEASON_NO_PLACE"));
    });
}
