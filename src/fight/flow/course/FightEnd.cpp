// The consequences of a match: its mode gets the result, and the player's progress is saved.
#include "engine/scene/Time.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GameplayDebugLogger.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/course/ScoreInMatch.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/Reports.h"

#include <cmath>

/// Takes the result only once. If a player leaves before having learned to fight, the match doesn't count.
void LevelManager::AcceptResult(const KRNCharacterInfo* winner)
{
    if (std::exchange(m_isResultTaken, true)) return;
    GameManager* game = GameManager::m_instance;
    playerWon = winner == KRN::GetPlayer(KRN::localPlayer).get();
    ScoreInMatch::state = ScoreInMatch::State::Told; // nothing is to be sent, until the mode says otherwise
    if (!game || m_isForShow) return;
    if (game->m_episodeNode) game->m_episodeNode->HasWonFight = playerWon;
    game->m_fightTime = static_cast<float>(GetFightSeconds());
    if (!m_fightQuit || TutorialProgressionData::IsComplete(eTutorial::GAMEPLAY_2)) LeaveMatch();
}

bool LevelManager::CheckIfHasDoneMove(const EpisodeNode& node)
{
    if (!node.m_exitEligibility.HasExitEligibility()) return true;
    const Ptr<TagTeam>& team = TagManager::Current().m_playerTagTeam;
    const ControlsScript* fighter = team ? team->GetActivePlayer() : nullptr;
    if (!fighter) return false;
    const auto& [moves, buttons] = node.m_exitEligibility;
    return (moves.empty() || fighter->LastSpecial() == moves.front()) &&
           (buttons.empty() || fighter->lastPerformedButton == buttons.front());
}

double LevelManager::GetFightSeconds() const { return m_fightBeganAt ? Time::Now() - *m_fightBeganAt : 0.0; }

/// Writes the fighters to the log, for developers.
static void LogFighters()
{
    const auto roundedUp = [](float value) { return static_cast<int>(std::ceil(value)); };
    std::vector<GameplayDebugLogger::FightEndLogEntry> entries;
    for (const int player : {1, 2})
        for (const Ptr<TagPlayer>& member : TagManager::Current().TeamOf(player)->m_playerList) {
            const HealthManager& health = *member->HealthMgr();
            entries.push_back({player, EnumText(member->m_charDetail->m_eNames), roundedUp(health.m_FullHealth),
                               roundedUp(health.m_DamageInFight), health.m_totalNoOfCrits,
                               roundedUp(health.m_totalCritDamage)});
        }
    GameplayDebugLogger::SetFightEndLog(entries);
}

void LevelManager::LeaveMatch()
{
    GameManager& game = *GameManager::m_instance;
    const bool isDrill = game.m_gameMode == eGameMode::TRAINING; // drills don't count
    const bool isShared = FightPause::IsShared();
    // If the fight has ended before its start was reported, reports the start first. That resets the counted actions;
    // otherwise, those of the last match would count again.
    if (!m_fightBeganAt && !isDrill) ReportStart();
    if (!isShared && !isDrill) OnMatchEnded(game.m_fightTime, playerWon);
    if (isShared && !m_fightQuit) OnSharedMatchEnded(playerWon);
    if (GameplayDebugLogger::isOn) LogFighters();
    MatchOutcome& outcome = ModeProgression::outcome = {};
    if (const std::shared_ptr<ModeProgression> mode = ModeProgression::current) {
        if (Team* team = mode->GetWoundedTeam()) SavePlayerHealth(*team, mode->SparesWinners());
        SaveOpponentHealth(*mode);
        outcome = playerWon ? mode->HandleWin() : mode->HandleLoss();
    }
    if (auto* save = GameManager::Manager<PlayerSaveData>()) save->Save(true, outcome.isUrgent, !outcome.isUrgent);
    Reports::Record("UpdateMatchCountStats", {{"isWon", playerWon}});
}
