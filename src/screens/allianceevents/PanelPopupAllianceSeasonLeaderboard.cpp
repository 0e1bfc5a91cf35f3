/*
 * Presents the result of the previous alliance season once it has ended and no new one is running.
 * `AttemptShowResult` checks the local conditions, requests the board, and opens the popup from
 * the answer. The id of the season shown last is kept in the player's preferences, which prevents
 * a second showing.
 */
#include "screens/allianceevents/PanelPopupAllianceSeasonLeaderboard.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "game/RemoteSwitches.h"
#include "modes/events/EventData.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/allianceevents/PanelMenuAllianceSeasonPodium.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "social/season/AllianceSeason.h"
#include "social/season/SeasonStanding.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupAllianceSeasonLeaderboard);

void PanelPopupAllianceSeasonLeaderboard::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, objSeasonComplete, &PanelPopupAllianceSeasonLeaderboard::OnButton_Navigate);
}

void PanelPopupAllianceSeasonLeaderboard::ShowPopup(const std::string& season, const QV_GameScores& board)
{
    objSeasonComplete->ShowSeason(season, board);
}

void PanelPopupAllianceSeasonLeaderboard::AttemptShowResult()
{
    constexpr const char* seen = "SEASON_RESULT_ID";
    const std::shared_ptr<EventData> season = AllianceSeason::previousSeason();
    // Reads through `season`, so it may be called only after the null check; the order of the
    // conditions in the next statement ensures that.
    const auto hasSeen = [season] { return PlayerPrefsManager::GetString(seen) == season->league->id; };
    if (!season || AllianceSeason::activeSeason() || RemoteSwitches::Get().HideAllianceResultPopup || hasSeen()) return;
    // The callback holds its own reference to the season, because the answer may arrive after this
    // method has returned.
    SeasonStanding::RequestBoard(*season, "alliance", [season, hasSeen](const QV_GameScores* board) {
        // does nothing if the player has left the home screen, or seen the result, before the servers have answered
        if (!board || UIManager::GetStateMenu() != UIManager::MenuState::HOME || hasSeen()) return;
        // Stored before the popup opens, so a second request still under way finds the result
        // already seen.
        PlayerPrefsManager::SetString(seen, season->league->id);
        Popups::Open<PanelPopupAllianceSeasonLeaderboard>(season->league->name, *board);
    });
}

void PanelPopupAllianceSeasonLeaderboard::OnButton_Navigate()
{
    ClosePopup(true);
    PanelMenuAllianceHome::Show(eAllianceHomeState::EVENTS);
    // Looked up again, since time has passed since the popup opened. Without a previous season,
    // the player just lands on the events page.
    if (const std::shared_ptr<EventData> season = AllianceSeason::previousSeason())
        Popups::Open<PanelPopupAllianceLeaderboard>(season);
}
