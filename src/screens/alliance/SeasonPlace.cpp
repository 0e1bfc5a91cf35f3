/*
 * Picks a season, asks for its board of alliances and writes one of three texts to the label: the
 * rank with its score, a hint on how to win points, or a text for having no place. The work after
 * the request happens in a callback. The label stays empty if there is no season, no board or no
 * certain rank.
 */
#include "screens/alliance/SeasonPlace.h"

#include "backend/QV_GameScores.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceMapProgression.h"
#include "social/season/AllianceSeason.h"
#include "social/season/SeasonStanding.h"

#include <algorithm>

/// Tells how to win points: names a running event that brings them, since not all of an alliance's events do.
static std::string HowToWinPoints()
{
    // The first started event whose progression is an AllianceMapProgression gives its league's
    // name to the hint; without one, the text for having no place is used.
    for (const auto& event : EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started))
        if (std::dynamic_pointer_cast<AllianceMapProgression>(PvEProgressionData::Of(event)))
            return Texts::Format("k_ALLIANCE_SEASON_HOW", event->league->name);
    return Texts::Get("k_ALLIANCE_SEASON_NO_PLACE");
}

void SeasonPlace::Show(const Ref<Label>& label, const QV_Clan& clan)
{
    const std::shared_ptr<EventData> running = AllianceSeason::activeSeason(),
                                     season = running ? running : AllianceSeason::previousSeason();
    label->SetText("");
    if (!season) return;
    // The id is copied, because the clan is only a reference and may be gone when the answer
    // comes.
    SeasonStanding::RequestBoard(*season, "alliance", [label, id = clan.id](const QV_GameScores* board) {
        if (!board || !label.Get()) return;
        std::vector<QV_GameScore> alliances = board->global;
        if (board->you) alliances.push_back(*board->you);
        // If the player's entry is also in the list, the listed one is found first, so the
        // duplicate does no harm. With 100 of 250 entries listed, a missing alliance leaves the
        // label empty; with 80 of 80 listed, it surely has no place.
        const auto place = std::ranges::find(alliances, id, &QV_GameScore::clanId);
        // the board lists only the best alliances, and this one isn't among them: its rank isn't known
        if (place == alliances.end() && board->totalEntries > std::ssize(board->global)) return;
        const bool isOwn = AllianceManager::MyClan() && AllianceManager::MyClan()->id == id;
        const bool hasPoints = place != alliances.end() && place->score > 0.0;
        label->SetText(hasPoints ? Texts::Format("k_ALLIANCE_SEASON_PLACE", place->rank, place->score)
                       : isOwn   ? HowToWinPoints()
                                 : Texts::Get("k_ALLIANCE_SEASON_NO_PLACE"));
    });
}
