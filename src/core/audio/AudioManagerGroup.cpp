#include "core/audio/AudioManagerGroup.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"

float AudioGroup::GetPitch() const { return pitch.x == pitch.y ? pitch.x : Random::Range(pitch.x, pitch.y); }

void AudioGroup::Describe(Fields& f) { MEMBERS(f, groupID, volume, pitch, clips, randomize); }
void AudioSourceGroup::Describe(Fields& f) { MEMBERS(f, Source, Groups); }
void AudioManagerGroup::Describe(Fields& f) { MEMBERS(f, Sources); }

const EnumTable& NamesOf(eAudioSource)
{
    static const EnumTable names{{"NONE", -1},
                                 {"ENEMY", 0},
                                 {"ENEMY_STATE", 1},
                                 {"PLAYER", 2},
                                 {"PLAYER_STATE", 3},
                                 {"ENVIRONMENT", 4},
                                 {"MUSIC", 5},
                                 {"AMBIENT", 6},
                                 {"UI", 7},
                                 {"UI_STATE", 8},
                                 {"VOICE", 9},
                                 {"VOICE_COMM1", 10},
                                 {"VOICE_COMM2", 11},
                                 {"CROWD", 12},
                                 {"PROP1", 13},
                                 {"PROP2", 14},
                                 {"ENVIRONMENT_STATE", 15}};
    return names;
}
