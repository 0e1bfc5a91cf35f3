#include "fight/flow/LevelManager.h"

#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "determinism/services/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityOrder.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/input/PanelGameInput.h"
#include "roster/CharacterDetails.h"
#include "fight/presentation/ArenaManager.h"

#include <functional>
#include <numeric>
#include <utility>

namespace {

constexpr float countDownSeconds = 2.65f; // with the camera's way to the ring

}

Event<>& LevelManager::OnWrestlerWentIdle = *new Event<>;

PanelGameInput* LevelManager::InputHandler() { return _instance ? _instance->m_inputHandler.Get() : nullptr; }

float LevelManager::GetReversalCostMultiplier(eCardTier tier) const
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const float steps[] = {variables.ReversalEnergyCostMultiplier_1, variables.ReversalEnergyCostMultiplier_2,
                           variables.ReversalEnergyCostMultiplier_3, variables.ReversalEnergyCostMultiplier_4};
    const int count = m_reversalCount >= 0 && m_reversalCount < 4 ? m_reversalCount : 4;
    const float factor = std::accumulate(steps, steps + count, 1.0f, std::multiplies<float>());
    switch (tier) {
    case eCardTier::SP_SHARED:
        return factor * variables.SP1ReversalEnergyCostMultiplier;
    case eCardTier::SP_SIGNATURE:
        return factor * variables.SP2ReversalEnergyCostMultiplier;
    case eCardTier::SP_SUPER:
        return factor * variables.SP3ReversalEnergyCostMultiplier;
    default:
        return 1.0f;
    }
}

void LevelManager::OnCreated()
{
    _instance = this;
    m_roundBegins = KRN::OnRoundBegins.Connect([this](int) { OnRoundBegins(); });
}

void LevelManager::OnRoundBegins()
{
    AudioManager::Instance().PlayAudio(eAudioSource::AMBIENT, "Crowd", true);
    Det::Scheduler().Schedule(this, "CountDownEnds", {this, &LevelManager::CountDownEnds}, countDownSeconds);
}

void LevelManager::CountDownEnds()
{
    const Action begin{this, &LevelManager::FightBegins};
    if (!Det::Scheduler().TryDeferToFightLiveFrame("LevelManager.FightBegins", begin)) begin();
}

void LevelManager::FightBegins()
{
    DeterminismMode::SetFightIsLive(true);
    if (!DeterminismMode::IsResimulating()) AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Bell");
    for (EnergySystem* energy : {m_playerEnergySystem.Get(), m_opponentEnergySystem.Get()}) {
        if (!energy) continue;
        energy->m_isPlayer = m_playerEnergySystem.Get() == energy;
        energy->AssignEnergySystemMax();
        energy->Fight321Complete = true;
    }
    ControlsScript* first = KRN::p1ControlsScript.Get();
    ControlsScript* second = KRN::p2ControlsScript.Get();
    for (const ControlsScript* fighter : {first, second}) fighter->m_healthManager->RoundStart();
    if (!BeginsBefore(*first->m_CharacterDetailsRef, *second->m_CharacterDetailsRef)) std::swap(first, second);
    for (ControlsScript* fighter : {first, second}) fighter->checkAbilityStart(true, false);
}

void LevelManager::DeterminismFixedTick() { CountDown(Time::FixedDelta()); }

void LevelManager::OnFrame()
{
    if (!DeterminismMode::DrivesRenderTickers) CountDown(Time::Delta());
}

void LevelManager::CountDown(float seconds)
{
    if (lastSubmissionLoopPlayTime > 0.0f) lastSubmissionLoopPlayTime -= seconds;
    if (lastToeToToePlayTime > 0.0f) lastToeToToePlayTime -= seconds;
}

void LevelManager::Describe(Fields& f)
{
    MEMBERS(f, m_playerEnergySystem, m_opponentEnergySystem, m_inputHandler, m_arenaManager, m_fightQuit,
            TransitionToOutro, is1V1PVEFight, lastToeToToePlayTime, lastSubmissionLoopPlayTime, m_reversalCount);
    SKIPPED(f, m_roundBegins);
}
