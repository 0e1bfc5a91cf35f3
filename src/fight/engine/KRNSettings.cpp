// The functions of KRN for sounds, and for settings that last longer than a fight.
#include "fight/engine/KRN.h"

#include "core/audio/AudioChance.h"
#include "core/audio/AudioManager.h"
#include "core/audio/AudioMutes.h"
#include "core/audio/eAudioSource.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "fight/engine/GlobalInfo.h"
#include "services/utilities/PlayerPrefsManager.h"

namespace {

// Names under which the player's choices are stored. A changed text would no longer find the
// values saved before.
constexpr const char* musicEnabledKey = "MusicEnabled";
constexpr const char* musicVolumeKey = "MusicVolume";
constexpr const char* soundsEnabledKey = "SoundsEnabled";
constexpr const char* soundsVolumeKey = "SoundsVolume";
constexpr const char* difficultyLevelKey = "DifficultyLevel";

}

// Needs config, which SetMusic and SetSoundFX use unchecked. The sources are made before the
// stored settings are applied, because SetMusic may start playing at once. Without a main camera
// there are no new sources, but the settings are still read.
void KRN::InitializeAudioSystem()
{
    AudioManager::Instance().LoadAudioGroups("Characters/Audio_Generic_Character");
    if (Camera* camera = Camera::Main()) {
        AudioSource* music = camera->Get<AudioSource>();
        musicAudioSource = music ? music : &camera->Object().Add<AudioSource>();
        musicAudioSource->SetLooping(true);
        // Sounds get a source of their own, so StopSounds doesn't silence the music.
        soundsAudioSource = camera->Object().Add<AudioSource>();
        musicAudioSource->SetOutput(AudioMutes::OutputOf(eAudioSource::MUSIC));
        soundsAudioSource->SetOutput(AudioMutes::OutputOf(eAudioSource::PLAYER));
    }
    // Switches are stored as 1 or 0. With nothing stored, the default of 1 turns the music on.
    SetMusic(PlayerPrefsManager::GetInt(musicEnabledKey, 1) > 0);
    SetMusicVolume(PlayerPrefsManager::GetFloat(musicVolumeKey, 1.0f));
    SetSoundFX(PlayerPrefsManager::GetInt(soundsEnabledKey, 1) > 0);
    SetSoundFXVolume(PlayerPrefsManager::GetFloat(soundsVolumeKey, 1.0f));
}

bool KRN::IsPlayingMusic() { return musicAudioSource && musicAudioSource->Clip() && musicAudioSource->IsPlaying(); }

// Has no effect while music is switched off, and doesn't restart music that is already playing.
void KRN::PlayMusic()
{
    if (config->music && musicAudioSource && !IsPlayingMusic()) musicAudioSource->Play();
}

void KRN::StopMusic()
{
    if (musicAudioSource) musicAudioSource->Stop();
}

void KRN::SetMusic(bool on)
{
    // Must be set before PlayMusic, which reads it and would otherwise refuse to start.
    config->music = on;
    on ? PlayMusic() : StopMusic();
    PlayerPrefsManager::SetInt(musicEnabledKey, on ? 1 : 0);
}

void KRN::SetMusicVolume(float volume)
{
    if (config) config->musicVolume = volume;
    if (musicAudioSource) musicAudioSource->SetVolume(volume);
    PlayerPrefsManager::SetFloat(musicVolumeKey, volume);
}

void KRN::SetSoundFX(bool on)
{
    config->soundfx = on;
    PlayerPrefsManager::SetInt(soundsEnabledKey, on ? 1 : 0);
}

// No source is changed here: the volume is passed along with each sound, so a new value applies
// from the next sound on.
void KRN::SetSoundFXVolume(float volume)
{
    if (config) config->soundfxVolume = volume;
    PlayerPrefsManager::SetFloat(soundsVolumeKey, volume);
}

float KRN::GetSoundFXVolume() { return config ? config->soundfxVolume : 1.0f; }

void KRN::PlaySound(const std::vector<std::shared_ptr<AudioClip>>& sounds)
{
    // An empty list offers no index to pick, so it stays silent.
    if (!sounds.empty()) PlaySound(sounds[static_cast<size_t>(AudioChance::Pick(static_cast<int>(sounds.size())))]);
}

// The volume is used as given. Only the overload without a volume applies the stored setting, so
// callers of this one must allow for it themselves.
void KRN::PlaySound(const std::shared_ptr<AudioClip>& sound, float volume)
{
    if (DeterminismMode::IsResimulating() || !config->soundfx || !sound || !soundsAudioSource) return;
    soundsAudioSource->PlayOnce(sound, volume);
}

void KRN::StopSounds()
{
    if (soundsAudioSource) soundsAudioSource->Stop();
}

// A level that isn't in the list changes nothing. What gets stored is the position in the list and
// not the level: with Easy, Normal and Hard listed, Normal is stored as 1. Reordering the list
// therefore changes what a stored number means.
void KRN::SetAIDifficulty(AIDifficultyLevel level)
{
    AIOptions& options = config->aiOptions;
    auto found = std::ranges::find(options.difficultySettings, level, &AIDifficultySettings::difficultyLevel);
    if (found == options.difficultySettings.end()) return;
    options.selectedDifficulty = static_cast<int>(found - options.difficultySettings.begin());
    options.selectedDifficultyLevel = level;
    PlayerPrefsManager::SetInt(difficultyLevelKey, options.selectedDifficulty);
}

void KRN::SetLanguage()
{
    // The first language marked as default wins. If none is marked, the selected language stays as
    // it is.
    auto found = std::ranges::find_if(config->languages, &LanguageOptions::defaultSelection);
    if (found != config->languages.end()) config->selectedLanguage = *found;
}
