#include "core/audio/AudioManagerGroup.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"

float AudioGroup::GetPitch() const { return pitch.x == pitch.y ? pitch.x : Random::Range(pitch.x, pitch.y); }

void AudioGroup::Describe(Fields& f) { MEMBERS(f, groupID, volume, pitch, clips, randomize); }
void AudioSourceGroup::Describe(Fields& f) { MEMBERS(f, Source, Groups); }
void AudioManagerGroup::Describe(Fields& f) { MEMBERS(f, Sources); }
