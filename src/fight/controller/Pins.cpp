// How hard a fighter is to pin.
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/VoiceLines.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/HealthEvents.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

namespace {

constexpr float pinLineSeconds = 3.5f;

/// Some matches know no escape at the last moment.
bool HasLastChances()
{
    const FightBase* fight = GameManager::CurrentFight();
    const eMatchType type = fight ? fight->m_matchType : eMatchType::STANDARD;
    return type != eMatchType::EVENT_A && type != eMatchType::LADDER && type != eMatchType::EVENT_B &&
           type != eMatchType::EVENT_C;
}

bool IsTitleFight()
{
    const FightBase* fight = GameManager::CurrentFight();
    return fight && FightBase::GetFightTitle(fight->m_fightType);
}

/// The computer's wrestler has one now and then, once the player knows how to win.
bool IsLastChanceDrawn()
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    return PlayerData::Level() >= variables.lastChanceXPStart &&
           Det::Rng().Range(0.0f, 1.0f) < variables.lastChancePercent;
}

}

void ControlsScript::setPinVariables()
{
    lastChanceNum = KRN::IsPerson(playerNum) ? HasLastChances() : IsTitleFight() || IsLastChanceDrawn();
    isEarlyPinActive = false;
    pinAdjustMultiplier = 1.0f;
    HealthEvents::OnPinAdjustMultiplier(playerNum == 1, pinAdjustMultiplier);
}

void ControlsScript::SayPinInit()
{
    if (playerNum == 2)
        Det::Scheduler().Schedule(this, "SayPinInitLate", {this, &ControlsScript::SayPinInitLate}, pinLineSeconds);
    else
        VoiceLines::Say(*this, "Pin Init");
}

void ControlsScript::SayPinInitLate()
{
    const float number = Det::Rng().Range(0.0f, 100.0f);
    if (isReplaying) return;
    const std::string speaker = m_CharacterDetailsRef->m_IsMale ? "M_" : "F_";
    AudioManager::Instance().PlayVO(number < 10.0f    ? "G_Pin Init 01"
                                    : number <= 20.0f ? speaker + "Pin Init 01"
                                    : number < 30.0f  ? "G_Pin Init 02"
                                    : number <= 40.0f ? speaker + "Pin Init 02"
                                                      : "Pin Get Up");
}
