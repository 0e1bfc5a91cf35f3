/*
 * Counts the living CountingSound objects, so that overlapping ones share one looped sound and the
 * last to go stops it.
 */
#include "core/audio/CountingSound.h"

#include "core/audio/AudioManager.h"
#include "engine/scene/Loop.h"

static int s_counting = 0;

CountingSound::CountingSound()
{
    ++s_counting;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Numbers", true);
}

CountingSound::~CountingSound()
{
    // The count drops even while the program quits, as the decrement comes first.
    if (--s_counting == 0 && !Loop::IsQuitting()) AudioManager::Instance().StopAudio(eAudioSource::UI_STATE);
}
