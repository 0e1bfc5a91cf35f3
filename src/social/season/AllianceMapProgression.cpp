/*
 * Extends the usual handling of a won fight by the points that it brings the alliance. HandleWin
 * lets the base class advance the map and learns through `m_isThrough`, which FinishDifficulty
 * sets, whether the win has completed the difficulty. The points then go to the display, to the
 * season and to the quests, and a completed difficulty also raises the player's bonus.
 */
#include "social/season/AllianceMapProgression.h"

#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "player/profile/PlayerProfileData.h"
#include "roster/Happening.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceBoostManager.h"
#include "social/season/AllianceProgressDisplay.h"
#include "social/season/AllianceSeason.h"

float AllianceMapProgression::GetOpponentMultiplier(int difficulty) const
{
    return m_event.EnableDifficultyScaling ? AllianceSeason::Current().CalculateOpponentMultiplier(difficulty) : 1.0f;
}

void AllianceMapProgression::FinishDifficulty(MapPayments& payments)
{
    // Read by HandleWin after the base class has returned.
    m_isThrough = true;
    PvEProgressionData::FinishDifficulty(payments);
}

/// Stores the points of a won fight. The screen of the alliance's events then shows how they are added up.
static void Show(const AllianceSeason::FightPoints& points, int difficulty)
{
    // Replaces the result of an earlier fight. The season is used here without a check, so the
    // caller must make sure that one is active.
    AllianceProgressDisplay& earned = AllianceProgressDisplay::earned->emplace();
    earned.InitProgress(AllianceSeason::activeSeason().get());
    earned.PointsBase = points.base;
    earned.PointsBonus = points.player;
    earned.PointsSuperstar = points.superstar;
    earned.PointsManagerBonus = points.manager;
    earned.PointsComplete = points.completion;
    earned.PointsMultiplier = static_cast<float>(AllianceBoostManager::AllianceMultiplier());
    earned.DifficultyIndex = difficulty;
}

/// Handles a won fight. Its points are calculated first, since they depend on the node, which the player leaves here.
MatchOutcome AllianceMapProgression::HandleWin()
{
    // The points are calculated as if this win completed the map, because that isn't known yet.
    // The completion points are taken out again below if it didn't.
    constexpr bool isLast = true;
    AllianceSeason& season = AllianceSeason::Current();
    // Copied now, so that the display and the bonus refer to the difficulty of this fight whatever
    // the base class changes.
    const int difficulty = m_currentDifficultyIndex;
    AllianceSeason::FightPoints points = season.PointsOf(m_event.shared_from_this(), isLast);
    // Must be reset before the base class runs, or an earlier completion would count again.
    m_isThrough = false;
    MatchOutcome outcome = PvEProgressionData::HandleWin();
    const bool isOfAlliance = m_event.mode == eGameMode::ALLIANCE_EVENT && AllianceManager::MyClan();
    // The base class has handled the win by now; only the alliance's part is left out.
    if (hasMissedMove || !isOfAlliance) return outcome;
    // Counted before the check for a season, so completed events count without an active one too.
    if (auto* profile = GameManager::Manager<PlayerProfileData>(); profile && m_isThrough)
        ++profile->AllianceNormalEventsComplete;
    if (!AllianceSeason::activeSeason()) return outcome;
    // Has to come before the points are shown, sent and reported, so that all three agree.
    if (!m_isThrough) points.completion = 0;
    Show(points, difficulty);
    season.UpdateSeasonsEvent(points.Total());
    Happening::OnDone({.type = eQuestTaskTypes::EVENT_POINTS,
                       .amount = static_cast<double>(points.Total()),
                       .mode = m_event.mode,
                       .event = &m_event});
    // Comes last, so the raised bonus applies to later fights and not to the points of this one.
    if (m_isThrough) season.IncreasePlayerBonus(difficulty);
    return outcome;
}
