/*
 * Reads mixers from JSON and works out volumes at the moment they are asked for, so blends need no
 * update per frame. A blend gives each group a start and an end value, while all groups share its
 * start time and length.
 */
#include "engine/sound/AudioMixer.h"

#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/scene/Time.h"

#include <algorithm>

// Follows the outputs from mixer to mixer until one has none: a group at 0.5 whose mixer goes to a
// group at 0.8 gives 0.4.
float AudioOutput::Volume() const { return mixer ? mixer->Volume(group) * mixer->output.Volume() : 1.0f; }

Result<std::shared_ptr<AudioMixer>> AudioMixer::Parse(std::string_view text)
{
    Result<Json> json = Json::Parse(text);
    if (!json) return json.Why();

    auto mixer = std::make_shared<AudioMixer>();
    for (const Json& group : (*json)["groups"].AllItems()) mixer->m_groups.push_back({group.Text()});
    for (const auto& [name, volumes] : (*json)["snapshots"].AllMembers()) {
        auto& snapshot = mixer->m_snapshots[name];
        for (const auto& [group, volume] : volumes.AllMembers()) snapshot[group] = volume.Float(1.0f);
    }

    const std::string& output = (*json)["output"].Text();
    if (output.empty()) return mixer;
    // "sounds/mixers/Master/Music" means the group "Music" of the mixer "sounds/mixers/Master".
    size_t slash = output.rfind('/');
    if (slash == std::string::npos) return Failure{"the output " + output + " names no mixer and group"};
    mixer->output = {Resources::Load<AudioMixer>(output.substr(0, slash)), output.substr(slash + 1)};
    if (!mixer->output.mixer) return Failure{"there is no mixer for the output " + output};
    return mixer;
}

bool AudioMixer::BlendTo(std::string_view name, float seconds)
{
    if (!m_snapshots.contains(name)) return false;
    BlendToAll({name}, seconds);
    return true;
}

void AudioMixer::BlendToAll(const std::set<std::string_view>& snapshots, float seconds)
{
    for (Group& group : m_groups) {
        // Starts from the present value, so that a blend that interrupts another doesn't jump.
        // This must come before the start time and length change, as Blended reads them.
        group.blendFrom = Blended(group);
        group.blendTo = 1.0f;
        for (std::string_view snapshot : snapshots) group.blendTo *= VolumeIn(snapshot, group.name);
    }
    m_blendStart = Time::UnscaledNow();
    m_blendSeconds = seconds;
}

float AudioMixer::VolumeIn(std::string_view name, const std::string& group) const
{
    const auto snapshot = m_snapshots.find(name);
    if (snapshot == m_snapshots.end()) return 1.0f;
    const auto volume = snapshot->second.find(group);
    return volume == snapshot->second.end() ? 1.0f : volume->second;
}

float AudioMixer::Blended(const Group& group) const
{
    auto passed = static_cast<float>(Time::UnscaledNow() - m_blendStart);
    // Also handles a blend of 0 seconds, which would otherwise divide by 0. From 1 to 0 in 2
    // seconds, the value after 0.5 seconds is 0.75.
    if (passed >= m_blendSeconds) return group.blendTo;
    return group.blendFrom + (group.blendTo - group.blendFrom) * passed / m_blendSeconds;
}

float AudioMixer::Volume(std::string_view name) const
{
    for (const Group& group : m_groups)
        if (group.name == name) return group.volume * Blended(group);
    return 1.0f;
}

void AudioMixer::SetVolume(std::string_view name, float volume)
{
    for (Group& group : m_groups)
        if (group.name == name) group.volume = std::clamp(volume, 0.0f, 1.0f);
}
