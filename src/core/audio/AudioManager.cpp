#include "core/audio/AudioManager.h"

#include "core/audio/AudioMutes.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <algorithm>

namespace {

constexpr int linesToChooseFrom = 4; // fewer come in turn

eAudioSource OwnerOfSounds(eAudioSource channel)
{
    if (channel == eAudioSource::ENEMY) return eAudioSource::PLAYER;
    return channel == eAudioSource::ENEMY_STATE ? eAudioSource::PLAYER_STATE : channel;
}

std::shared_ptr<AudioClip> AnyOf(const AudioGroup& group)
{
    if (group.clips.empty()) return nullptr;
    return group.clips[static_cast<size_t>(Random::Range(0, static_cast<int>(group.clips.size())))];
}

bool StaysLoaded(eAudioSource channel)
{
    return channel == eAudioSource::UI || channel == eAudioSource::UI_STATE || channel == eAudioSource::MUSIC;
}

}

AudioManager& AudioManager::Instance()
{
    static Ref<AudioManager> instance;
    if (!instance) {
        DataAsset::Register<AudioManagerGroup>();
        SceneObject& object = SceneObject::Create("AudioManager");
        Scenes::KeepAcrossLoads(object);
        instance = object.Add<AudioManager>();
    }
    return *instance;
}

// --- Sounds

void AudioManager::LoadAudioGroups(const std::string& path)
{
    const auto file = Resources::Load<AudioManagerGroup>("14_AudioAssets/" + path);
    if (!file) return Log::Error("Invalid audio: " + path);
    for (const AudioSourceGroup& source : file->Sources)
        for (const AudioGroup& group : source.Groups) m_groups[source.Source].try_emplace(group.groupID, group);
}

void AudioManager::UnloadAudioGroups()
{
    std::erase_if(m_groups, [](const auto& entry) { return !StaysLoaded(entry.first); });
}

const AudioGroup* AudioManager::Find(eAudioSource channel, std::string_view key) const
{
    const auto groups = m_groups.find(channel);
    if (groups == m_groups.end()) return nullptr;
    const auto group = groups->second.find(key);
    return group == groups->second.end() ? nullptr : &group->second;
}

AudioSource& AudioManager::SourceOf(eAudioSource channel)
{
    Ref<AudioSource>& source = m_sources[channel];
    if (!source) {
        source = Object().Add<AudioSource>();
        source->SetOutput(AudioMutes::OutputOf(channel));
    }
    return *source;
}

void AudioManager::Play(eAudioSource channel, const AudioGroup& group, std::shared_ptr<AudioClip> clip, bool isLooped)
{
    AudioSource& source = SourceOf(channel);
    source.SetClip(std::move(clip));
    source.SetLooping(isLooped);
    source.SetVolume(group.volume);
    source.SetPitch(group.GetPitch());
    source.Play();
}

void AudioManager::PlayAudio(eAudioSource channel, std::string_view key, bool isLooped)
{
    if (const AudioGroup* group = Find(OwnerOfSounds(channel), key))
        Play(channel, *group, AnyOf(*group), isLooped);
    else
        StopAudio(channel);
}

void AudioManager::StopAudio(eAudioSource channel)
{
    if (m_sources.contains(channel)) SourceOf(channel).Stop();
}

bool AudioManager::IsPlaying(eAudioSource channel) const
{
    const auto source = m_sources.find(channel);
    return source != m_sources.end() && source->second->IsPlaying();
}

void AudioManager::FadeAudio(eAudioSource channel, float seconds)
{
    if (m_sources.contains(channel)) SourceOf(channel).FadeTo(0.0f, seconds, true);
}

void AudioManager::FadeInAudio(eAudioSource channel, float seconds, float volume)
{
    if (!m_sources.contains(channel)) return;
    SourceOf(channel).SetVolume(0.0f);
    SourceOf(channel).FadeTo(volume, seconds);
}

// --- All of them

static void Blend(std::string_view snapshot, float seconds)
{
    if (const auto mixer = AudioMutes::OutputOf(eAudioSource::UI).mixer) mixer->BlendTo(snapshot, seconds);
}

void AudioManager::PauseAudio(bool isPaused) { Blend(isPaused ? "Paused" : "Default", 0.0f); }
void AudioManager::SlowMotionAudio(bool isSlow) { Blend(isSlow ? "SlowMotion" : "Default", 1.0f); }
void AudioManager::PinAudio(bool isCounting) { Blend(isCounting ? "Pindown" : "Default", isCounting ? 0.5f : 0.0f); }

// --- Commentators

void AudioManager::PlayVO(std::string_view key)
{
    for (eAudioSource channel : {eAudioSource::VOICE_COMM2, eAudioSource::VOICE_COMM1})
        if (Find(channel, key)) return PlayVO(channel, key, false, false);
}

void AudioManager::PlayVO(eAudioSource channel, std::string_view key, bool isLooped, bool isForced)
{
    const AudioGroup* group = Find(channel, key);
    if (!group || (!isForced && SourceOf(channel).IsPlaying())) return;
    if (std::shared_ptr<AudioClip> line = NextLine(*group)) Play(channel, *group, std::move(line), isLooped);
}

/// Never the same twice in a row, where there are others.
std::shared_ptr<AudioClip> AudioManager::NextLine(const AudioGroup& group)
{
    const int count = static_cast<int>(group.clips.size());
    if (count == 0) return nullptr;
    const auto [last, isNew] = m_lastLines.try_emplace(group.groupID, 0);
    if (group.randomize && count >= linesToChooseFrom)
        last->second = (last->second + Random::Range(1, count)) % count;
    else if (!isNew)
        last->second = (last->second + 1) % count;
    return group.clips[static_cast<size_t>(last->second)];
}

void AudioManager::Describe(Fields& f) { SKIPPED(f, m_groups, m_sources, m_lastLines); }
