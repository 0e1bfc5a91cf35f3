// Sounds by key, as read from a file.
#pragma once

#include "core/audio/eAudioSource.h"
#include "engine/base/Math.h"
#include "engine/data/DataAsset.h"

#include <memory>
#include <string>
#include <vector>

class AudioClip;
class Fields;

/// Clips that share a key: when the key is played, one of them is heard.
struct AudioGroup
{
    std::string groupID;
    float volume = 1.0f;
    Vec2 pitch{1.0f}; // lowest and highest pitch; each time, one between them is chosen at random
    // paths of the clips, which are loaded when needed: a match needs a few of hundreds of spoken lines
    std::vector<std::string> clips;
    bool randomize = false; // false: commentators say these clips in turn, not at random

    float GetPitch() const;
    /// Loads the clips and keeps them, for sounds that must play without delay.
    void KeepInMemory();
    void Describe(Fields& f);

private:
    std::vector<std::shared_ptr<AudioClip>> kept;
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
