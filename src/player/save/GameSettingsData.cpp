#include "player/save/GameSettingsData.h"

#include "core/audio/AudioMutes.h"
#include "core/graphics/QualityCheck.h"
#include "core/input/ControllerSettings.h"
#include "game/GameManager.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

using AudioMutes::Kind;

namespace {

using Switch = GameSettingsData::Switch;

constexpr const char *graphicsKey = "graphicsLevel", *resolutionKey = "resolutionFactor";

/// In the preferences, these settings say whether the sound is muted, so they are true if the sound is off.
template <Kind kind>
constexpr Switch SoundOf(const char* name, const char* textKey, const char* key, const char* volumeKey)
{
    return {.name = name,
            .textKey = textKey,
            .key = key,
            .isOn = [](const GameSettingsData&) { return !AudioMutes::IsMuted(kind); },
            .turn = [](GameSettingsData&, bool isOn) { AudioMutes::SetMuted(kind, !isOn); },
            .isKeptAsOff = true,
            .volumeKey = volumeKey,
            .volume = [] { return AudioMutes::VolumeOf(kind); },
            .setVolume = [](float volume) { AudioMutes::SetVolume(kind, volume); }};
}

template <bool GameManager::* member> constexpr Switch OfGame(const char* name, const char* textKey, const char* key)
{
    return {
        .name = name,
        .textKey = textKey,
        .key = key,
        .isOn = [](const GameSettingsData&) { return !GameManager::m_instance || GameManager::m_instance->*member; },
        .turn =
            [](GameSettingsData&, bool isOn) {
                if (GameManager::m_instance) GameManager::m_instance->*member = isOn;
            }};
}

template <bool GameSettingsData::* member>
constexpr Switch Own(const char* name, const char* textKey, const char* key, bool isOnAtFirst)
{
    return {.name = name,
            .textKey = textKey,
            .key = key,
            .isOn = [](const GameSettingsData& settings) { return settings.*member; },
            .turn = [](GameSettingsData& settings, bool isOn) { settings.*member = isOn; },
            .isOnAtFirst = isOnAtFirst};
}

/// All switches, in the order of the settings screen.
constexpr Switch switches[] = {
    SoundOf<Kind::Music>("toggleMusic", "k_SET_MUSIC", "muteMusic", "volumeMusic"),
    SoundOf<Kind::Effects>("toggleSFX", "k_SET_SOUND", "muteSFX", "volumeSFX"),
    SoundOf<Kind::Commentary>("toggleCommentary", "k_SET_COMMENTARY", "muteCommentary", "volumeCommentary"),
    OfGame<&GameManager::m_enableReplay>("toggleReplay", "k_SET_REPLAY", "enableReplay"),
    Own<&GameSettingsData::batterySaverOn>("toggleBatterySaver", "k_SET_BATTERY", "IsBatterySaverOn", false),
    OfGame<&GameManager::m_enableHaptic>("toggleHaptic", "k_SET_HAPTIC", "enableHaptic"),
};

}

GameSettingsData& GameSettingsData::Current()
{
    static GameSettingsData nobodys;
    auto* settings = GameManager::Manager<GameSettingsData>();
    return settings ? *settings : nobodys = {};
}

std::span<const Switch> GameSettingsData::Switches() { return switches; }

bool GameSettingsData::IsKey(std::string_view key)
{
    const auto belongs = [key](const Switch& each) {
        return key == each.key || (each.volumeKey && key == each.volumeKey);
    };
    return key == graphicsKey || key == resolutionKey || std::ranges::any_of(switches, belongs);
}

void GameSettingsData::Load()
{
    for (const Switch& each : switches) {
        const bool kept = PlayerPrefsManager::GetBool(each.key, each.isOnAtFirst != each.isKeptAsOff);
        each.turn(*this, kept != each.isKeptAsOff);
        if (each.volumeKey) each.setVolume(PlayerPrefsManager::GetFloat(each.volumeKey, 1.0f));
    }
    graphicsLevel = PlayerPrefsManager::GetInt(graphicsKey, -1);
    resolutionFactor = PlayerPrefsManager::GetFloat(resolutionKey, -1.0f);
    QualityCheck::Apply(graphicsLevel, resolutionFactor);
}

void GameSettingsData::Save()
{
    for (const Switch& each : switches) {
        PlayerPrefsManager::SetBool(each.key, each.isOn(*this) != each.isKeptAsOff);
        if (each.volumeKey) PlayerPrefsManager::SetFloat(each.volumeKey, each.volume());
    }
    PlayerPrefsManager::SetInt(graphicsKey, graphicsLevel);
    PlayerPrefsManager::SetFloat(resolutionKey, resolutionFactor);
    PlayerPrefsManager::Save();
}

void GameSettingsData::ResetData()
{
    for (const Switch& each : switches) {
        PlayerPrefsManager::DeleteKey(each.key);
        if (each.volumeKey) PlayerPrefsManager::DeleteKey(each.volumeKey);
    }
    for (const char* key : {graphicsKey, resolutionKey}) PlayerPrefsManager::DeleteKey(key);
    ControllerSettings::SetCursorSpeedStep(ControllerSettings::CursorSpeedDefault);
    Load();
}
