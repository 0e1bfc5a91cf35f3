#include "player/save/GameSettingsData.h"

#include "game/GameManager.h"
#include "services/utilities/PlayerPrefsManager.h"

void GameSettingsData::Load()
{
    batterySaverOn = PlayerPrefsManager::GetInt("IsBatterySaverOn") != 0;
    graphicsLevel = PlayerPrefsManager::GetInt("graphicsLevel", -1);
    resolutionFactor = PlayerPrefsManager::GetFloat("resolutionFactor", -1.0f);
    if (GameManager* game = GameManager::m_instance) {
        game->m_enableReplay = PlayerPrefsManager::GetBool("enableReplay", true);
        game->m_enableHaptic = PlayerPrefsManager::GetBool("enableHaptic", true);
    }
}

void GameSettingsData::Save()
{
    PlayerPrefsManager::SetBool("IsBatterySaverOn", batterySaverOn);
    PlayerPrefsManager::SetInt("graphicsLevel", graphicsLevel);
    PlayerPrefsManager::SetFloat("resolutionFactor", resolutionFactor);
    if (const GameManager* game = GameManager::m_instance) {
        PlayerPrefsManager::SetBool("enableReplay", game->m_enableReplay);
        PlayerPrefsManager::SetBool("enableHaptic", game->m_enableHaptic);
    }
    PlayerPrefsManager::Save();
}

void GameSettingsData::ResetData()
{
    for (const char* key : {"IsBatterySaverOn", "graphicsLevel", "resolutionFactor", "enableReplay", "enableHaptic"})
        PlayerPrefsManager::DeleteKey(key);
    Load();
}
