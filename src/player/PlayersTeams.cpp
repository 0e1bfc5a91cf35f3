// The functions of PlayerData that the player's teams need.
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/managers/TeamManager.h"
#include "roster/synergies/SynergyCollection.h"
#include "roster/teams/TeamSystem.h"

std::shared_ptr<CharacterDetails> PlayerData::FindCharacter(const std::string& key) const
{
    const auto owned = m_ownedCharacters.find(key);
    return owned == m_ownedCharacters.end() ? nullptr : owned->second->m_character;
}

std::shared_ptr<TeamManager> PlayerData::FindManager(const std::string& key) const
{
    const auto& managers = m_ownedTeamManagers.m_ownedTeamManagers;
    const auto owned = managers.find(key);
    return owned == managers.end() ? nullptr : owned->second->m_TeamManager;
}

/// Whether the character has to rest. In events where all teams are equally strong, nobody has to.
bool PlayerData::IsResting(const CharacterDetails& character) const
{
    if (SynergyCollection::AreOff()) return false;
    const OwnedCharacter owned = GetOwnedCharacter(character.m_eNames, character.m_characterRarity);
    return owned && owned->IsRestingFor(eGameMode::PVP_EVENT);
}
