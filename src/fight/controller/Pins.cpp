// How difficult it is to pin a fighter.
#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/VoiceLines.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/PinCalls.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

constexpr float pinLineSeconds = 3.5f;

bool IsTitleFight()
{
    const FightBase* fight = GameManager::CurrentFight();
    return fight && FightBase::GetFightTitle(fight->m_fightType);
}

/// Draws whether the computer's wrestler has a last chance to get out of a pin; never before the player is experienced
/// enough.
bool HasLuckyLastChance()
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    return PlayerData::Level() >= variables.lastChanceXPStart &&
           Det::Rng().Range(0.0f, 1.0f) < variables.lastChancePercent;
}

/// Decides by chance whether the computer's wrestler can still get out of a pin in a versus event. Wrestlers in teams
/// of three never can.
bool DrawVersusChance()
{
    const float luck = Det::Rng().Range(0.0f, 1.0f);
    const FightBase* fight = GameManager::CurrentFight();
    return fight && !FightBase::GetFightTag3v3(fight->m_fightType) &&
           luck < GameVariables::Instance().StoryModeConfig.AIConfig.VersusLastChancePercent;
}

/// Whether this is the last node of the map, where the strongest opponent waits.
bool IsAtLastNode()
{
    const GameManager* game = GameManager::m_instance;
    const eGameMode mode = GameManager::Mode();
    const bool hasEnd = mode == eGameMode::STORY_MODE || mode == eGameMode::PVE_EVENT;
    if (!hasEnd || !ModeProgression::current || !game->m_currentEpisode) return false;
    const ModeProgression::Place place = ModeProgression::current->GetPlace();
    const EpisodeDifficulty* way = game->m_currentEpisode->GetDifficulty(place.difficulty);
    return way && way->IsLastNode(place.node, false);
}

bool IsSurprise()
{
    const FightBase* fight = GameManager::CurrentFight();
    return fight && fight->m_fightType == eFightType::FIGHT_SURPRISE && GameManager::Mode() == eGameMode::STORY_MODE;
}

bool HasOpponentLastChance()
{
    if (TutorialManager::IsFirstFight()) return false; // a player couldn't learn to pin an opponent who always gets up
    if (IsTitleFight()) return true;
    if (GameManager::Mode() == eGameMode::PVP_EVENT) return DrawVersusChance();
    return !IsSurprise() && (IsAtLastNode() || HasLuckyLastChance());
}

}

void ControlsScript::setPinVariables()
{
    pins = {.lastChanceNum = KRN::IsPerson(playerNum) ? FightBase::HasLastChances(GameManager::CurrentFight())
                                                      : HasOpponentLastChance()};
}

bool ControlsScript::CanBePinned() const
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const float limit = variables.PIN_HEALTH_QTE * opControlsScript->pins.pinAdjustMultiplier;
    return m_healthManager->FactorHealth() <= std::max(limit, variables.PIN_HEALTH_WIN);
}

static bool IsWithoutHealth(const ControlsScript& fighter)
{
    return fighter.m_healthManager->FactorHealth() <= GameVariables::Instance().GameplayVariables.PIN_HEALTH_WIN;
}

bool ControlsScript::HasLastChance() const { return IsWithoutHealth(*this) && pins.lastChanceNum >= 1; }

bool ControlsScript::IsNearlyOut() const
{
    return IsWithoutHealth(*this) && pins.lastChanceNum < 1 &&
           !FindRunning(*m_CharacterDetailsRef, eAbilityCategoryType::PIN_CHANCE) &&
           // not in the lesson that teaches the player to pin with the meter
           TutorialManager::Tutorial() != eTutorial::GAMEPLAY_2;
}

void ControlsScript::SayPinInit()
{
    if (playerNum == 2)
        Det::Scheduler().Schedule(this, "SayPinInitLate", {this, &ControlsScript::SayPinInitLate}, pinLineSeconds);
    else
        VoiceLines::Say(*this, "Pin Init");
}

static bool IsHolding(const Ptr<MoveInfo>& pin)
{
    return pin && pin->m_isPinType && pin->m_reversalType != eReversalResult::COUNTER;
}

bool ControlsScript::IsPinned() const { return IsHolding(opControlsScript->currentMove); }

static bool IsBeingCounted(const Ptr<MoveInfo>& pin)
{
    return IsHolding(pin) && pin->m_reversalType != eReversalResult::SUCCESS;
}

void ControlsScript::SayPinInitLate()
{
    const float number = Det::Rng().Range(0.0f, 100.0f);
    if (!IsBeingCounted(currentMove) || isReplaying || !DeterminismMode::ShowsNow("Pin Init", playerNum)) return;
    const std::string speaker = m_CharacterDetailsRef->m_IsMale ? "M_" : "F_";
    PinCalls::Comment(number < 10.0f    ? "G_Pin Init 01"
                      : number <= 20.0f ? speaker + "Pin Init 01"
                      : number < 30.0f  ? "G_Pin Init 02"
                      : number <= 40.0f ? speaker + "Pin Init 02"
                                        : "Pin Get Up");
}
