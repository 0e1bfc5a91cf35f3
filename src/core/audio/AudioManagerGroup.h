// Sounds by their keys, as a file lists them.
#pragma once

#include "core/audio/eAudioSource.h"
#include "engine/base/Math.h"
#include "engine/data/DataAsset.h"

#include <string>
#include <vector>

class AudioClip;
class Fields;

/// Clips that stand for the same thing.
struct AudioGroup
{
    std::string groupID;
    float volume = 1.0f;
    Vec2 pitch{1.0f}; // anywhere between the two
    std::vector<std::shared_ptr<AudioClip>> clips;
    bool randomize = false; // commentators say them in turn otherwise

    float GetPitch() const;
    void Describe(Fields& f);
};

struct AudioSourceGroup
{
    eAudioSource Source = eAudioSource::NONE;
    std::vector<AudioGroup> Groups;

    void Describe(Fields& f);
};

class AudioManagerGroup : public DataAsset
{
public:
    std::vector<AudioSourceGroup> Sources;

    void Describe(Fields& f) override;
};
