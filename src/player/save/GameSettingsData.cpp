#include "player/save/GameSettingsData.h"

#include "core/audio/AudioMutes.h"
#include "core/graphics/QualityCheck.h"
#include "core/input/ControllerSettings.h"
#include "game/GameManager.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <utility>

using AudioMutes::Kind;

static constexpr std::pair<const char*, Kind> mutes[] = {
    {"muteMusic", Kind::Music}, {"muteSFX", Kind::Effects}, {"muteCommentary", Kind::Commentary}};

GameSettingsData& GameSettingsData::Current()
{
    static GameSettingsData nobodys;
    auto* settings = GameManager::Manager<GameSettingsData>();
    return settings ? *settings : nobodys = {};
}

void GameSettingsData::Load()
{
    batterySaverOn = PlayerPrefsManager::GetInt("IsBatterySaverOn") != 0;
    graphicsLevel = PlayerPrefsManager::GetInt("graphicsLevel", -1);
    resolutionFactor = PlayerPrefsManager::GetFloat("resolutionFactor", -1.0f);
    for (const auto& [key, kind] : mutes) AudioMutes::Mute(kind, PlayerPrefsManager::GetBool(key, false));
    if (GameManager* game = GameManager::m_instance) {
        game->m_enableReplay = PlayerPrefsManager::GetBool("enableReplay", true);
        game->m_enableHaptic = PlayerPrefsManager::GetBool("enableHaptic", true);
    }
    QualityCheck::Apply(graphicsLevel, resolutionFactor);
}

void GameSettingsData::Save()
{
    PlayerPrefsManager::SetBool("IsBatterySaverOn", batterySaverOn);
    PlayerPrefsManager::SetInt("graphicsLevel", graphicsLevel);
    PlayerPrefsManager::SetFloat("resolutionFactor", resolutionFactor);
    for (const auto& [key, kind] : mutes) PlayerPrefsManager::SetBool(key, AudioMutes::IsMuted(kind));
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
    for (const auto& [key, kind] : mutes) PlayerPrefsManager::DeleteKey(key);
    ControllerSettings::SetCursorSpeedStep(ControllerSettings::CursorSpeedDefault);
    Load();
}
