#include "fight/flow/course/LadderMeter.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "game/GameManager.h"

#include <algorithm>

namespace {

/// The sum of the damage, as parts of each fighter's full health. Hits that left a fighter without health count twice.
float AllDamage()
{
    float damage = 0.0f;
    for (const Ptr<TagTeam>& team : {TagManager::Current().m_playerTagTeam, TagManager::Current().m_opponentTagTeam})
        for (const Ptr<TagPlayer>& member : team->m_playerList)
            if (const HealthManager* health = member->HealthMgr())
                damage += (health->m_DamageInFight + health->m_DamageWhenDown) / std::max(health->m_FullHealth, 1.0f);
    return damage;
}

bool IsFree(const ControlsScript& fighter)
{
    return fighter.currentState == PossibleStates::Stand && fighter.currentSubState == SubStates::Resting &&
           fighter.IsActive();
}

}

float LadderMeter::FilledPart()
{
    const float full = GameVariables::Instance().GameplayVariables.FIGHT_TIMER_LADDER;
    return std::clamp((AllDamage() - s_damageBefore) / full, 0.0f, 1.0f);
}

bool LadderMeter::LetsClimb(const ControlsScript& fighter)
{
    const FightBase* fight = GameManager::CurrentFight();
    if (!fight || !FightBase::GetFightLadder(fight->m_matchType) || KRN::IsInSpecial() || KRN::config->lockInputs ||
        fighter.currentMove || !IsFree(fighter) || !IsFree(*fighter.opControlsScript) || FilledPart() < 1.0f)
        return false;
    const float mine = fighter.m_healthManager->FactorHealth();
    const float theirs = fighter.opControlsScript->m_healthManager->FactorHealth();
    return mine > theirs || (mine == theirs && fighter.playerNum == 2);
}

void LadderMeter::Empty() { s_damageBefore = AllDamage(); }

void LadderMeter::StartMatch()
{
    s_damageBefore = 0.0f;
    s_turnsLeft = 0;
}

void LadderMeter::DescribeStatics(Fields& f) { MEMBERS(f, s_damageBefore, s_turnsLeft); }
