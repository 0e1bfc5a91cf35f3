/*
 * Carries out the ability of a team manager, made up of a kind and a strength. PowerOf takes both
 * from the manager, ToCode and FromCode pack them into one number and back, IsOfUse tells whether
 * the ability would change anything now, and Apply carries it out. Player 1 is the side that
 * benefits; the drain and the sneak attack hit player 2. ManagerInFight chooses the manager whose
 * ability counts.
 */
#include "fight/teams/ManagerPower.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Color.h"
#include "fight/camera/CameraFade.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <cmath>

// steps into which the strength is divided when the ability is stored as a number
static constexpr int codeSteps = 10'000;
static constexpr float flashSeconds = 0.75f;

ManagerPower ManagerPower::PowerOf(const TeamManager& manager)
{
    return {manager.MgrStatsType, manager.m_activeStats * powerStatsCheatValue};
}

ManagerPower ManagerPower::FromCode(int code)
{
    // The kind is in the multiples of 10,000 and the strength in the rest: 22,500 gives kind 2 and
    // strength 0.25.
    return {static_cast<eMgrStatsType>(code / codeSteps),
            static_cast<float>(code % codeSteps) / static_cast<float>(codeSteps)};
}

int ManagerPower::ToCode() const
{
    const float part = std::clamp(strength, 0.0f, 1.0f) * static_cast<float>(codeSteps);
    // A full strength is stored as 9,999 steps, because 10,000 would spill into the next kind:
    // kind 2 at 1.0 gives 29,999, while 30,000 would be read as kind 3 with no strength. It
    // therefore comes back as 0.9999.
    return static_cast<int>(kind) * codeSteps + std::min(static_cast<int>(std::lround(part)), codeSteps - 1);
}

bool ManagerPower::IsOfUse() const
{
    const LevelManager* match = LevelManager::_instance.Get();
    if (!match || !KRN::p1ControlsScript) return false;
    const EnergySystem* energy = match->m_playerEnergySystem.Get();
    const EnergySystem* others = match->m_opponentEnergySystem.Get();
    switch (kind) {
    case eMgrStatsType::SPECIAL_BOOST:
        // A full store of energy has nothing to gain; likewise, a drain needs energy on the other
        // side and healing needs lost health.
        return energy && energy->m_energy < energy->m_maxEnergy;
    case eMgrStatsType::SPECIAL_DRAIN:
        return others && others->m_energy > 0.0f;
    case eMgrStatsType::INSTANT_HEAL:
        return KRN::p1ControlsScript->m_healthManager->FactorHealth() < 1.0f;
    default:
        return true;
    }
}

void ManagerPower::Apply() const
{
    const LevelManager* match = LevelManager::_instance.Get();
    // Checked before anything happens, so that without a match or one of the fighters there is
    // neither a flash nor a call of OnApplied.
    if (!match || !KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    OnApplied();
    CameraFade::StartAlphaFade(Color(1.0f, 1.0f, 1.0f, 1.0f), flashSeconds);
    EnergySystem* energy = match->m_playerEnergySystem.Get();
    EnergySystem* others = match->m_opponentEnergySystem.Get();
    HealthManager& health = *KRN::p1ControlsScript->m_healthManager;
    HealthManager& struck = *KRN::p2ControlsScript->m_healthManager;
    switch (kind) {
    case eMgrStatsType::SPECIAL_BOOST:
        // The strength is a share of the maximum, not of the present energy: 0.25 of a maximum of
        // 200 adds 50.
        if (energy) energy->IncrementEnergyInstantly(energy->m_maxEnergy * strength);
        break;
    case eMgrStatsType::SPECIAL_DRAIN:
        if (others) others->DecrementEnergyInstantly(others->m_maxEnergy * strength);
        break;
    case eMgrStatsType::INSTANT_HEAL:
        return health.IncrementHealthInstantly(health.m_FullHealth * strength);
    case eMgrStatsType::SNEAK_ATTACK: // the displayed percentage refers to the full health
        return struck.DecrementHealthInstantly(struck.m_FullHealth * strength);
    case eMgrStatsType::NONE:
        break;
    }
}

TeamManager* ManagerInFight()
{
    const PlayerData& player = PlayerData::Current();
    const FightBase* fight = GameManager::CurrentFight();
    const bool isSurprise = fight && fight->m_fightType == eFightType::FIGHT_SURPRISE;
    // Surprise fights and linked matches have no manager, so callers must expect null.
    if (isSurprise || DeterminismMode::InLinkedMatch()) return nullptr;
    // A team for the current mode decides alone; the search below is only for modes without one.
    if (const Team* team = player.m_teamSystem->GetTeam(GameManager::Mode())) return team->GetTeamManager().get();
    TeamManager* best = nullptr;
    // Picks the highest rating among the owned managers. On a tie the first one met stays: of 70,
    // 85 and 85 it is the second. With none owned, the result is null.
    for (const auto& [name, owned] : player.m_ownedTeamManagers.m_ownedTeamManagers)
        if (!best || owned->m_TeamManager->m_ManagerRating > best->m_ManagerRating) best = owned->m_TeamManager.get();
    return best;
}
