/*
 * Shows a tournament's standings together with the reward that belongs to each rank. ShowPopup
 * either starts a countdown, if the ranks are held back, or calls FetchLeaderboard, which asks the
 * server and waits for its answer through m_board. Both an answer and standings that are already
 * at hand lead to UpdateLeaderboard. This filters the scores, fills the list and the player's
 * separate row, and reports the player's result.
 */
#include "screens/boards/PanelPopupVexholdLeaderboard.h"

#include "backend/LeagueSource.h"
#include "backend/QV_GameScores.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "modes/versus/VexholdProgressionData.h"
#include "screens/boards/EventBoards.h"
#include "screens/boards/PanelPopupLeaderboard.h"
#include "screens/boards/PanelPopupVexholdLeaderboardObject.h"
#include "services/analytics/Reports.h"
#include "ui/shared/CountdownLabel.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupVexholdLeaderboard);

void PanelPopupVexholdLeaderboard::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, scrollGlobal, gridGlobal, objGlobalEmpty, objPleaseWait, userLBObjectParent,
            userLeaderboardObject, resultsPhaseLabelParent, resultsPhaseLabelTimer,
            &PanelPopupVexholdLeaderboard::OnButton_Info);
    SKIPPED(f, eventData, m_board);
}

void PanelPopupVexholdLeaderboard::ShowPopup(std::shared_ptr<EventData> event)
{
    eventData = std::move(event);
    labelTitle->SetText(eventData->league->name);
    // Every optional part is set or hidden here, since the countdown runs this method a second
    // time on the same popup.
    const bool isHeldBack = AreRanksHidden();
    resultsPhaseLabelParent->SetActive(isHeldBack);
    objGlobalEmpty->SetActive(false);
    userLBObjectParent->SetActive(false);
    objPleaseWait->Object().SetActive(false);
    // When the countdown ends, the popup is shown anew for the same event. Once the league's end
    // time has been reached, AreRanksHidden returns false, and the standings are fetched.
    if (isHeldBack)
        resultsPhaseLabelTimer->Show(eventData->league->EndTime(), [this] {
            AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
            ShowPopup(eventData);
        });
    else
        FetchLeaderboard();
}

void PanelPopupVexholdLeaderboard::FetchLeaderboard()
{
    LeagueSource& source = LeagueSource::Current();
    const std::string& board = EventBoards::BoardOf(*eventData);
    // Connected before the request, so that an answer given during the call to RefreshStandings
    // isn't missed. The lambda holds its own copy of the board's name, because it can run after
    // this method has returned.
    m_board = source.OnBoardEvent.Connect(Bind(this, [this, board](const std::string& told, bool hasCome) {
        // The event is raised for other boards too. The first answer for this one ends the
        // connection, whether the scores have come or not.
        if (told != board) return;
        m_board.Disconnect();
        if (hasCome) return UpdateLeaderboard();
        objPleaseWait->Object().SetActive(true);
        objPleaseWait->SetText(Texts::Get("k_VH_GLOBAL_LB_F"));
    }));
    constexpr int best = 20;
    const bool isAwaited = source.RefreshStandings(eventData->league->id, board, best);
    // There are three outcomes. If the answer is awaited, the waiting text appears and the handler
    // does the rest. If it isn't and m_board is still connected, the scores are already there and
    // are shown at once. If m_board is disconnected, the handler has already run, and going on
    // would overwrite what it has shown.
    if (!isAwaited && !m_board) return; // the request has failed at once, and the player has been told
    objPleaseWait->Object().SetActive(isAwaited);
    objPleaseWait->SetText(Texts::Get("k_BOARD_WAIT"));
    if (isAwaited) return;
    m_board.Disconnect();
    UpdateLeaderboard();
}

/// Whether the ranks stay hidden until the tournament has ended, as the game's settings may require.
bool PanelPopupVexholdLeaderboard::AreRanksHidden() const
{
    // All the conditions must hold: the tournament is in its results phase, its league hasn't
    // ended yet, and the remote switch doesn't allow the board during that phase. Without
    // progression data the ranks are visible.
    const std::shared_ptr<VexholdProgressionData> cage = VexholdProgressionData::Of(eventData);
    return cage && cage->CurrentPhase() == eVexholdPhases::Results &&
           eventData->league->EndTime() > GameManager::TimeInSeconds() && !RemoteSwitches::Get().IsVHLBEnabledInResults;
}

/// Fills the list. Players who haven't won a fight have no rank.
void PanelPopupVexholdLeaderboard::UpdateLeaderboard()
{
    objPleaseWait->Object().SetActive(false);
    const QV_GameScores* fetched = EventBoards::ScoresOf(*eventData);
    // A copy, so that the filter below doesn't remove entries from the scores that EventBoards
    // returns. If there are none, the list is empty and objGlobalEmpty appears.
    QV_GameScores scores = fetched ? *fetched : QV_GameScores();
    // A score of 0.5 is dropped, one of 1.0 stays. The filter leaves totalEntries as it was, so
    // the rewards are still looked up with the server's total.
    for (auto* list : {&scores.global, &scores.nearBy})
        std::erase_if(*list, [](const QV_GameScore& each) { return each.score < 1.0; });
    const std::vector<LeaderboardPlayer> players = LeaderboardPlayer::Of(scores);
    const auto rows = Templates::MakeMany<PanelPopupVexholdLeaderboardObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupVexholdLeaderboardObject", gridGlobal->Object(), players.size(),
        "LB_Entry_{0}");
    for (size_t i = 0; i < rows.size(); ++i) EnablePlayer(*rows[i], players[i], scores.totalEntries);
    gridGlobal->Reposition();
    objGlobalEmpty->SetActive(players.empty());
    const auto you = std::ranges::find(players, true, &LeaderboardPlayer::Player);
    userLBObjectParent->SetActive(you != players.end());
    // Filled by the same method as the row in the list, so both show the same rank and reward.
    if (you != players.end()) EnablePlayer(*userLeaderboardObject, *you, scores.totalEntries);
    const std::shared_ptr<VexholdProgressionData> cage = VexholdProgressionData::Of(eventData);
    // Uses the player's entry as received, which the filter above doesn't touch.
    if (cage && scores.you)
        Reports::Record("VHLeaderBoard", {{"cage", *cage}, {"score", scores.you->score}, {"rank", scores.you->rank}});
    scrollGlobal->InvalidateBounds();
    scrollGlobal->ResetPosition();
}

void PanelPopupVexholdLeaderboard::EnablePlayer(PanelPopupVexholdLeaderboardObject& row,
                                                const LeaderboardPlayer& player, int64_t totalEntries) const
{
    row.EnablePlayer(player);
    // The total is passed along with rank and points so that a reward can depend on the size of
    // the field. If none matches, the result is null and the row gets an empty list.
    const RwdData* reward = eventData->FindEarnedReward(
        eventData->rankRewards,
        {.rank = static_cast<double>(player.Rank), .score = player.Points, .totalEntries = totalEntries});
    row.LoadRewards(reward ? reward->rewards : std::vector<RewardItem>());
}

void PanelPopupVexholdLeaderboard::OnButton_Info()
{
    // The event is handed on first, while this popup is still open.
    EventBoards::ShowRewards(eventData);
    ClosePopup(true);
}
