// Named groups of sounds with a volume each, and named snapshots of those volumes to blend to. Read from JSON:
//
//     {"output": "sounds/mixers/Master/Music", "groups": ["Calm", "Drums"],
//      "snapshots": {"Idle": {"Drums": 0}, "Full": {}}}
//
// What a snapshot leaves out is at full volume. Blends run in real time.
#pragma once

#include "engine/base/Result.h"
#include "engine/data/Asset.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class AudioMixer;

/// Where a sound goes: to a mixer's group, or directly to the loudspeakers.
struct AudioOutput
{
    std::shared_ptr<AudioMixer> mixer;
    std::string group;

    /// The group's volume times that of the output of its mixer.
    float Volume() const;
};

class AudioMixer final : public Asset
{
public:
    static Result<std::shared_ptr<AudioMixer>> Parse(std::string_view json);

    AudioOutput output;

    /// Blends to the volumes of a snapshot. False if there is no snapshot of that name; then nothing changes.
    bool BlendTo(std::string_view snapshot, float seconds);
    /// Blends to the volumes of several snapshots multiplied with each other; to full volume if there are none.
    void BlendToAll(const std::set<std::string_view>& snapshots, float seconds);
    /// The group's own volume times the snapshot's; 1 for unknown groups.
    float Volume(std::string_view group) const;
    void SetVolume(std::string_view group, float volume);

private:
    struct Group
    {
        std::string name;
        float volume = 1.0f;
        float blendFrom = 1.0f;
        float blendTo = 1.0f;
    };
    float Blended(const Group& group) const;
    float VolumeIn(std::string_view snapshot, const std::string& group) const;

    std::vector<Group> m_groups;
    std::map<std::string, std::map<std::string, float>, std::less<>> m_snapshots;
    double m_blendStart = 0.0; // when the blend began, on the clock of Time::UnscaledNow
    float m_blendSeconds = 0.0f;
};
