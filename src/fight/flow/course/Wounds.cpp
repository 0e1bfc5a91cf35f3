// Fighters who go through several matches on a mode's map keep the health that each match leaves them.
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "roster/teams/Team.h"

#include <algorithm>

namespace {

constexpr float sparedPart = 0.1f;

/// The member's slot; -1 if the character fights for another team.
int SlotOf(Team& team, const std::string& characterKey)
{
    for (int i = 0; i < team.Count(); ++i)
        if (const CharacterDetails* character = team.GetCharacterForSlot(i);
            character && character->GetCharacterKey() == characterKey)
            return i;
    return -1;
}

}

/// Saves how much health each member of the team still has. A member who was beaten in the ring has none; but with
/// `sparesWinners`, the members of a team that has won keep at least a little.
void LevelManager::SavePlayerHealth(Team& team, bool sparesWinners) const
{
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && fight->m_fightType == eFightType::FIGHT_SURPRISE) return;
    const TagTeam& fighters = *TagManager::Current().m_playerTagTeam;
    for (const Ptr<TagPlayer>& member : fighters.m_playerList) {
        const HealthManager* health = member->HealthMgr();
        const int slot = SlotOf(team, member->m_charDetail->GetCharacterKey());
        if (!health || slot < 0) continue;
        float part = health->FactorHealth();
        if (playerWon && sparesWinners && part <= 0.0f) part = sparedPart;
        if (!playerWon && member == fighters.GetActiveTagPlayer()) part = 0.0f;
        CharacterDetails& character = *team.GetCharacterForSlot(slot);
        character.SetCurrentHealth(part * character.m_Health);
        team.SetHealthForSlot(character.m_CurrentHealth, slot);
    }
}

void LevelManager::SaveOpponentHealth(ModeProgression& mode)
{
    const auto& opponents = TagManager::Current().m_opponentTagTeam->m_playerList;
    for (size_t i = 0; i < opponents.size(); ++i)
        if (const HealthManager* health = opponents[i]->HealthMgr())
            mode.SetOpponentHealthAfterFight(static_cast<int>(i),
                                             health->FactorHealth() * opponents[i]->m_charDetail->m_Health);
}
