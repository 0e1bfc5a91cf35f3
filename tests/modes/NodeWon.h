// A player who wins along a map, without the fights.
#pragma once

#include "fight/episodes/EpisodeNode.h"
#include "game/GameManager.h"
#include "modes/story/MapProgression.h"
#include "player/PlayerData.h"

/// Passes a node as the game does after a won match, or at a node without a fight. Returns false if the player can't
/// enter it.
inline bool WinNode(MapProgression& way, int node)
{
    PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(way.Mode()).m_EnergyLevel = 100;
    if (!way.EnterNode(node)) return false;
    const std::shared_ptr<EpisodeNode> entered = way.PrepareNode(node);
    if (!entered->HasFight()) {
        way.PassNode();
        return true;
    }
    GameManager& game = *GameManager::m_instance;
    game.m_currentFightIndex = 0;
    game.m_currentFight = entered->m_nodeFightList.front().m_fight;
    way.HandleWin();
    return true;
}
