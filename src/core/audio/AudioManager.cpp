#include "core/audio/AudioManager.h"

#include "core/audio/AudioMutes.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/base/program/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <ranges>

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

void PlayOn(AudioSource& source, const AudioGroup& group, std::shared_ptr<AudioClip> clip, bool isLooped)
{
    source.SetClip(std::move(clip));
    source.SetLooping(isLooped);
    source.SetVolume(group.volume);
    source.SetPitch(group.GetPitch());
    source.Play();
}

std::string LayerName(size_t layer) { return "Layer" + std::to_string(layer); }

bool StaysLoaded(eAudioSource channel)
{
    return channel == eAudioSource::UI || channel == eAudioSource::UI_STATE || channel == eAudioSource::MUSIC;
}

}

namespace {

/// Nothing is heard of a game whose window is minimised.
class HoldsSounds : public Component
{
public:
    void Describe(Fields& f) override { SKIPPED(f, m_held); }
    void OnPause(bool isPaused) override
    {
        for (const Ref<AudioSource>& source : m_held)
            if (source) source->SetPaused(false);
        m_held.clear();
        for (auto* source : Object().GetAllInChildren<AudioSource>())
            if (isPaused && source->IsPlaying() && !source->IsPaused()) m_held.emplace_back(source);
        for (const Ref<AudioSource>& source : m_held) source->SetPaused(true);
    }

private:
    std::vector<Ref<AudioSource>> m_held;
};

}

AudioManager& AudioManager::Instance()
{
    static Ref<AudioManager> instance;
    if (!instance) {
        DataAsset::Register<AudioManagerGroup>();
        SceneObject& object = SceneObject::Create("AudioManager");
        Scenes::KeepAcrossLoads(object);
        instance = object.Add<AudioManager>();
        object.Add<HoldsSounds>();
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

AudioSource& AudioManager::SourceOf(eAudioSource channel, size_t layer)
{
    std::vector<Ref<AudioSource>>& sources = m_sources[channel];
    while (sources.size() <= layer) {
        sources.emplace_back(Object().Add<AudioSource>());
        const bool isLayer = sources.size() > 1;
        sources.back()->SetOutput(isLayer ? AudioOutput{m_layers, LayerName(sources.size() - 1)}
                                          : AudioMutes::OutputOf(channel));
    }
    return *sources[layer];
}

void AudioManager::Play(eAudioSource channel, const AudioGroup& group, std::shared_ptr<AudioClip> clip, bool isLooped)
{
    constexpr float layersFade = 0.5f;
    PlayOn(SourceOf(channel), group, std::move(clip), isLooped);
    for (const Ref<AudioSource>& layer : m_sources[channel] | std::views::drop(1))
        layer->FadeTo(0.0f, layersFade, true);
}

void AudioManager::PlayAudio(eAudioSource channel, std::string_view key, bool isLooped)
{
    ForgetQueued(channel);
    if (const AudioGroup* group = Find(OwnerOfSounds(channel), key))
        Play(channel, *group, AnyOf(*group), isLooped);
    else
        StopAudio(channel);
}

void AudioManager::PlayAudioQueued(eAudioSource channel, std::string_view key, bool isLooped, const Queued& when)
{
    ForgetQueued(channel);
    if (const AudioGroup* group = Find(OwnerOfSounds(channel), key))
        m_queued[channel] = StartRoutine(DelayedPlay(channel, *group, isLooped, when));
}

Routine AudioManager::DelayedPlay(eAudioSource channel, AudioGroup group, bool isLooped, Queued when)
{
    const Until isSilent([this, channel] { return !IsPlaying(channel); });
    const std::shared_ptr<AudioClip> clip = AnyOf(group);
    if (when.delay > 0.0f) co_await UnscaledSeconds(when.delay);
    if (when.fadeOfLast > 0.0f) {
        for (const Ref<AudioSource>& source : m_sources[channel]) source->FadeTo(0.0f, when.fadeOfLast, true);
        co_await isSilent;
    }
    Play(channel, group, clip, isLooped);
    if (when.fadeIn > 0.0f) FadeInAudio(channel, when.fadeIn, group.volume);
    if (when.fadeOut <= 0.0f || !clip) co_return;
    co_await UnscaledSeconds(clip->LengthSeconds() - when.fadeIn - when.fadeOut);
    SourceOf(channel).FadeTo(0.0f, when.fadeOut, true);
}

void AudioManager::StopAudio(eAudioSource channel)
{
    ForgetQueued(channel);
    for (const Ref<AudioSource>& source : m_sources[channel]) source->Stop();
}

bool AudioManager::IsPlaying(eAudioSource channel) const
{
    const auto sources = m_sources.find(channel);
    return sources != m_sources.end() &&
           std::ranges::any_of(sources->second, [](const auto& source) { return source->IsPlaying(); });
}

void AudioManager::FadeAudio(eAudioSource channel, float seconds)
{
    ForgetQueued(channel);
    for (const Ref<AudioSource>& source : m_sources[channel]) source->FadeTo(0.0f, seconds, true);
}

void AudioManager::FadeInAudio(eAudioSource channel, float seconds, float volume)
{
    SourceOf(channel).SetVolume(0.0f);
    SourceOf(channel).FadeTo(volume, seconds);
}

// --- Music

void AudioManager::PlayMusicInit(bool isMenu)
{
    constexpr size_t inMenus = 3, inTheRing = 4;
    constexpr float seconds = 1.0f;
    const bool isChange = IsPlaying(eAudioSource::MUSIC);
    StopAudio(eAudioSource::MUSIC);
    if (!m_layers) m_layers = Resources::Load<AudioMixer>("sounds/mixers/Music");
    if (!m_layers) return;
    for (size_t layer = 1; layer <= (isMenu ? inMenus : inTheRing); ++layer)
        if (const AudioGroup* group = Find(eAudioSource::MUSIC, LayerName(layer)))
            PlayOn(SourceOf(eAudioSource::MUSIC, layer), *group, AnyOf(*group), true);
    BlendLayers(isMenu ? "MenuIdle" : "GameIdle", isChange ? seconds : 0.0f);
}

void AudioManager::SetMusicIntensity(int index, float seconds, bool isMenu)
{
    BlendLayers((isMenu ? "Menu" : "Game") + std::to_string(index + 1), seconds);
}

void AudioManager::BlendLayers(std::string snapshot, float seconds)
{
    if (m_layers && snapshot != m_intensity) m_layers->BlendTo(snapshot, seconds);
    m_intensity = std::move(snapshot);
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

void AudioManager::Describe(Fields& f)
{
    SKIPPED(f, m_groups, m_sources, m_queued, m_layers, m_intensity, m_lastLines);
}
