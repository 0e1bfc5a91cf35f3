#include "player/save/GameSettingsData.h"

#include "core/audio/AudioMutes.h"
#include "core/graphics/QualityCheck.h"
#include "core/input/ControllerSettings.h"
#include "game/GameManager.h"
#include "services/utilities/PlayerPrefsManager.h"

using AudioMutes::Kind;

namespace {

/// Where it is kept, what a new device has, and where the game looks it up.
struct Switch
{
    const char* key;
    bool isOnAtFirst;
    bool (*isOn)(const GameSettingsData& settings);
    void (*turn)(GameSettingsData& settings, bool isOn);
};

template <Kind kind> constexpr Switch MuteOf(const char* key)
{
    return {key, false, [](const GameSettingsData&) { return AudioMutes::IsMuted(kind); },
            [](GameSettingsData&, bool isMuted) { AudioMutes::Mute(kind, isMuted); }};
}

template <bool GameManager::* member> constexpr Switch OfGame(const char* key)
{
    return {key, true,
            [](const GameSettingsData&) { return !GameManager::m_instance || GameManager::m_instance->*member; },
            [](GameSettingsData&, bool isOn) {
                if (GameManager::m_instance) GameManager::m_instance->*member = isOn;
            }};
}

constexpr Switch switches[] = {
    {"IsBatterySaverOn", false, [](const GameSettingsData& settings) { return settings.batterySaverOn; },
     [](GameSettingsData& settings, bool isOn) { settings.batterySaverOn = isOn; }},
    MuteOf<Kind::Music>("muteMusic"),
    MuteOf<Kind::Effects>("muteSFX"),
    MuteOf<Kind::Commentary>("muteCommentary"),
    OfGame<&GameManager::m_enableReplay>("enableReplay"),
    OfGame<&GameManager::m_enableHaptic>("enableHaptic"),
};

}

GameSettingsData& GameSettingsData::Current()
{
    static GameSettingsData nobodys;
    auto* settings = GameManager::Manager<GameSettingsData>();
    return settings ? *settings : nobodys = {};
}

void GameSettingsData::Load()
{
    for (const Switch& each : switches) each.turn(*this, PlayerPrefsManager::GetBool(each.key, each.isOnAtFirst));
    graphicsLevel = PlayerPrefsManager::GetInt("graphicsLevel", -1);
    resolutionFactor = PlayerPrefsManager::GetFloat("resolutionFactor", -1.0f);
    QualityCheck::Apply(graphicsLevel, resolutionFactor);
}

void GameSettingsData::Save()
{
    for (const Switch& each : switches) PlayerPrefsManager::SetBool(each.key, each.isOn(*this));
    PlayerPrefsManager::SetInt("graphicsLevel", graphicsLevel);
    PlayerPrefsManager::SetFloat("resolutionFactor", resolutionFactor);
    PlayerPrefsManager::Save();
}

void GameSettingsData::ResetData()
{
    for (const Switch& each : switches) PlayerPrefsManager::DeleteKey(each.key);
    for (const char* key : {"graphicsLevel", "resolutionFactor"}) PlayerPrefsManager::DeleteKey(key);
    ControllerSettings::SetCursorSpeedStep(ControllerSettings::CursorSpeedDefault);
    Load();
}
