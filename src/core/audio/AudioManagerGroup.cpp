/*
 * Picks a random pitch within a group's range, loads its clips ahead of need, and lists the fields
 * that a sound file holds.
 */
#include "core/audio/AudioManagerGroup.h"

#include "core/audio/AudioChance.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/sound/AudioClip.h"

float AudioGroup::GetPitch() const { return AudioChance::Between(pitch.x, pitch.y); }

void AudioGroup::KeepInMemory()
{
    // The shared pointers in `kept` own the clips for as long as this group lives.
    for (const std::string& clip : clips) kept.push_back(Resources::Load<AudioClip>(clip));
}

void AudioGroup::Describe(Fields& f)
{
    MEMBERS(f, groupID, volume, pitch, clips, randomize);
    // Loaded clips are state of the running game and no data of the file.
    SKIPPED(f, kept);
}
void AudioSourceGroup::Describe(Fields& f) { MEMBERS(f, Source, Groups); }
void AudioManagerGroup::Describe(Fields& f) { MEMBERS(f, Sources); }
