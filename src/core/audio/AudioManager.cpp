#include "core/audio/AudioManager.h"

#include "core/audio/AudioChance.h"
#include "core/audio/AudioMutes.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <array>

namespace {

// if there are fewer lines for the same moment, they are said in turn, not at random
constexpr int linesToChooseFrom = 4;
constexpr std::array commentators{eAudioSource::VOICE_COMM1, eAudioSource::VOICE_COMM2};

bool IsSpoken(eAudioSource channel) { return std::ranges::find(commentators, channel) != commentators.end(); }

/// Whether a new sound on the channel ends the previous one. On other channels, the previous sound plays to its end.
bool TakesTurns(eAudioSource channel)
{
    return IsSpoken(channel) || channel == eAudioSource::MUSIC || channel == eAudioSource::AMBIENT ||
           channel == eAudioSource::CROWD;
}

std::string LayerName(size_t layer) { return "Layer" + std::to_string(layer); }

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
    file ? Add(*file) : Log::Error("Invalid audio: " + path);
}

void AudioManager::Add(const AudioManagerGroup& file)
{
    for (const AudioSourceGroup& source : file.Sources)
        for (const AudioGroup& group : source.Groups) {
            const auto [own, isNew] = m_groups[source.Source].try_emplace(group.groupID, group);
            if (isNew && !IsSpoken(source.Source)) own->second.KeepInMemory();
        }
}

void AudioManager::UnloadAudioGroups()
{
    std::erase_if(m_groups, [](const auto& entry) { return !StaysLoaded(entry.first); });
}

/// Finds the sounds for a key: first among those of the channel, then among all others.
const AudioGroup* AudioManager::FindLoaded(eAudioSource channel, std::string_view key)
{
    const auto find = [key](const Groups& groups) {
        const auto group = groups.find(key);
        return group == groups.end() ? nullptr : &group->second;
    };
    if (const AudioGroup* own = find(m_groups[channel])) return own;
    for (const auto& [other, groups] : m_groups)
        if (const AudioGroup* group = find(groups)) return group;
    return nullptr;
}

static bool Has(const AudioManagerGroup& file, std::string_view key)
{
    return std::ranges::any_of(file.Sources, [key](const AudioSourceGroup& source) {
        return std::ranges::count(source.Groups, key, &AudioGroup::groupID) > 0;
    });
}

/// Finds the sounds for a key, and loads their file if nobody has: any scene may play them, such as music in a fight
/// that begins before the first menu.
const AudioGroup* AudioManager::Find(eAudioSource channel, std::string_view key)
{
    if (const AudioGroup* loaded = FindLoaded(channel, key)) return loaded;
    if (!looksForMissing || m_missing.contains(std::string(key))) return nullptr;
    for (const auto& file : Resources::LoadAll<AudioManagerGroup>("14_AudioAssets"))
        if (Has(*file, key)) {
            Add(*file);
            return FindLoaded(channel, key);
        }
    WarnOfMissing(std::string(key));
    return nullptr;
}

void AudioManager::WarnOfMissing(const std::string& sound)
{
    if (m_missing.insert(sound).second && looksForMissing) Log::Warning("There is no sound " + sound);
}

std::shared_ptr<AudioClip> AudioManager::ClipOf(const AudioGroup& group, int number)
{
    const std::string& path = group.clips[static_cast<size_t>(number)];
    if (m_missing.contains(path)) return nullptr;
    std::shared_ptr<AudioClip> clip = Resources::Load<AudioClip>(path);
    if (!clip) WarnOfMissing(path);
    return clip;
}

std::shared_ptr<AudioClip> AudioManager::RandomClip(const AudioGroup& group)
{
    return group.clips.empty() ? nullptr : ClipOf(group, AudioChance::Pick(static_cast<int>(group.clips.size())));
}

AudioSource& AudioManager::SourceOf(eAudioSource channel, size_t number)
{
    std::vector<Ref<AudioSource>>& sources = m_sources[channel];
    while (sources.size() <= number) {
        const bool isLayer = channel == eAudioSource::MUSIC && !sources.empty();
        sources.emplace_back(Object().Add<AudioSource>());
        sources.back()->SetOutput(isLayer ? AudioOutput{m_layers, LayerName(sources.size() - 1)}
                                          : AudioMutes::OutputOf(channel));
    }
    return *sources[number];
}

/// Returns the source to play the clip on. If one has just begun to play the same clip, it is reused, so that equal
/// sounds that begin together sound like one.
AudioSource& AudioManager::FreeSource(eAudioSource channel, const std::shared_ptr<AudioClip>& clip)
{
    constexpr float atOnce = 0.05f;
    const auto isFree = [&clip](const Ref<AudioSource>& source) {
        return !source->IsPlaying() || (source->Clip() == clip && source->Seconds() < atOnce);
    };
    const std::vector<Ref<AudioSource>>& sources = m_sources[channel];
    if (TakesTurns(channel)) return SourceOf(channel);
    return SourceOf(channel, static_cast<size_t>(std::ranges::find_if(sources, isFree) - sources.begin()));
}

static void PlayOn(AudioSource& source, const AudioGroup& group, std::shared_ptr<AudioClip> clip, bool isLooped)
{
    source.SetClip(std::move(clip));
    source.SetLooping(isLooped);
    source.SetVolume(group.volume);
    source.SetPitch(group.GetPitch());
    source.Play();
}

AudioSource& AudioManager::Play(eAudioSource channel, const AudioGroup& group, std::shared_ptr<AudioClip> clip,
                                bool isLooped)
{
    constexpr float musicFade = 0.5f, soundFade = 0.05f;
    AudioSource& next = FreeSource(channel, clip);
    for (const Ref<AudioSource>& source : m_sources[channel])
        if (source->IsPlaying() && source->IsLooping() && source.Get() != &next)
            source->FadeTo(0.0f, TakesTurns(channel) ? musicFade : soundFade, true);
    PlayOn(next, group, std::move(clip), isLooped);
    return next;
}

void AudioManager::PlayAudio(eAudioSource channel, std::string_view key, bool isLooped)
{
    if (TakesTurns(channel)) ForgetQueued(channel);
    if (const AudioGroup* group = Find(channel, key))
        Play(channel, *group, RandomClip(*group), isLooped);
    else
        StopAudio(channel);
}

void AudioManager::PlayAudioQueued(eAudioSource channel, std::string_view key, bool isLooped, const Queued& when)
{
    ForgetQueued(channel);
    if (const AudioGroup* group = Find(channel, key))
        m_queued[channel] = StartRoutine(DelayedPlay(channel, *group, isLooped, when));
}

Routine AudioManager::DelayedPlay(eAudioSource channel, AudioGroup group, bool isLooped, Queued when)
{
    const Until isSilent([this, channel] { return !IsPlaying(channel); });
    const std::shared_ptr<AudioClip> clip = RandomClip(group);
    if (when.delay > 0.0f) co_await UnscaledSeconds(when.delay);
    if (when.fadeOfLast > 0.0f) {
        for (const Ref<AudioSource>& source : m_sources[channel]) source->FadeTo(0.0f, when.fadeOfLast, true);
        co_await isSilent;
    }
    const Ref<AudioSource> source = Play(channel, group, clip, isLooped);
    if (when.fadeIn > 0.0f) {
        source->SetVolume(0.0f);
        source->FadeTo(group.volume, when.fadeIn);
    }
    if (when.fadeOut <= 0.0f || !clip) co_return;
    co_await UnscaledSeconds(clip->LengthSeconds() - when.fadeIn - when.fadeOut);
    source->FadeTo(0.0f, when.fadeOut, true);
}

void AudioManager::StopAudio(eAudioSource channel)
{
    ForgetQueued(channel);
    for (const Ref<AudioSource>& source : m_sources[channel])
        if (TakesTurns(channel) || source->IsLooping()) source->Stop();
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
            PlayOn(SourceOf(eAudioSource::MUSIC, layer), *group, RandomClip(*group), true);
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

void AudioManager::Hold(std::string_view state, bool isHeld, float seconds)
{
    isHeld ? void(m_states.insert(state)) : void(m_states.erase(state));
    if (const auto mixer = AudioMutes::OutputOf(eAudioSource::UI).mixer) mixer->BlendToAll(m_states, seconds);
}

void AudioManager::PauseAudio(bool isPaused)
{
    Hold("Paused", isPaused, 0.0f);
    for (eAudioSource channel : commentators)
        for (const Ref<AudioSource>& source : m_sources[channel]) source->SetPaused(isPaused);
}

/// Silences the game while its window is hidden, including sounds that begin in the meantime.
void AudioManager::OnPause(bool isPaused) { Hold("Minimised", isPaused, 0.0f); }
void AudioManager::SlowMotionAudio(bool isSlow) { Hold("SlowMotion", isSlow, 1.0f); }
void AudioManager::PinAudio(bool isCounting) { Hold("Pindown", isCounting, isCounting ? 0.5f : 0.0f); }

// --- Commentators

void AudioManager::PlayVO(std::string_view key, bool isForced)
{
    const bool isSecond = m_groups[eAudioSource::VOICE_COMM2].contains(key);
    PlayVO(isSecond ? eAudioSource::VOICE_COMM2 : eAudioSource::VOICE_COMM1, key, false, isForced);
}

void AudioManager::PlayVO(eAudioSource channel, std::string_view key, bool isLooped, bool isForced)
{
    if (m_groups[channel].empty()) return; // this match has no commentators
    const AudioGroup* group = Find(channel, key);
    if (!group || (!isForced && (IsPlaying(channel) || (IsSpoken(channel) && WasJustSaid(*group))))) return;
    if (std::shared_ptr<AudioClip> line = NextLine(*group)) Play(channel, *group, std::move(line), isLooped);
}

float AudioManager::LongestVoiceLine(std::string_view key)
{
    const auto group = m_groups[eAudioSource::VOICE_COMM1].find(key);
    float longest = 0.0f;
    if (group != m_groups[eAudioSource::VOICE_COMM1].end())
        for (int i = 0; i < static_cast<int>(group->second.clips.size()); ++i)
            if (const std::shared_ptr<AudioClip> line = ClipOf(group->second, i))
                longest = std::max(longest, line->LengthSeconds());
    return longest;
}

bool AudioManager::WasJustSaid(const AudioGroup& group) const
{
    constexpr double enoughSeconds = 8.0;
    const auto last = m_lastLines.find(group.groupID);
    return last != m_lastLines.end() && Time::UnscaledNow() < last->second.at + enoughSeconds;
}

/// Chooses what a commentator says next from the lines for one moment of the match. No line comes twice in a row, if
/// there are others.
std::shared_ptr<AudioClip> AudioManager::NextLine(const AudioGroup& group)
{
    const int count = static_cast<int>(group.clips.size());
    if (count == 0) return nullptr;
    const auto [entry, isNew] = m_lastLines.try_emplace(group.groupID);
    LastLine& last = entry->second;
    if (group.randomize && count >= linesToChooseFrom)
        last.number = (last.number + 1 + AudioChance::Pick(count - 1)) % count;
    else if (!isNew)
        last.number = (last.number + 1) % count;
    last.at = Time::UnscaledNow();
    return ClipOf(group, last.number);
}

/// Lowers music and crowd while commentators speak.
void AudioManager::OnFrame()
{
    constexpr std::string_view speech = "Speech";
    constexpr float down = 0.1f, up = 0.6f;
    const bool isHeard = !AudioMutes::IsMuted(AudioMutes::Kind::Commentary) &&
                         std::ranges::any_of(commentators, [this](eAudioSource channel) { return IsPlaying(channel); });
    if (isHeard != m_states.contains(speech)) Hold(speech, isHeard, isHeard ? down : up);
}

void AudioManager::Describe(Fields& f)
{
    SKIPPED(f, m_groups, m_sources, m_queued, m_layers, m_intensity, m_states, m_lastLines, m_missing, looksForMissing);
}
