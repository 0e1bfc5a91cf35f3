/*
 * Runs an effect from Initiate to Reset: Begin starts it, a routine waits for its length, then
 * Reset ends it and gives the object away. The derived classes only fill in Begin and End, which
 * send method calls, or play and stop particles or sounds.
 */
#include "core/components/TimedEffects.h"

#include "core/components/ObjectPool.h"
#include "engine/base/Fields.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/sound/AudioSource.h"

namespace TimedEffects {

void TimedEffect::Describe(Fields& f)
{
    MEMBERS(f, poolAfterComplete, effectLength, &TimedEffect::Initiate, &TimedEffect::Reset);
}

void TimedEffect::Initiate()
{
    Begin();
    StartRoutine(RunOut());
}

Routine TimedEffect::RunOut()
{
    co_await Seconds(effectLength);
    Reset();
}

void TimedEffect::Reset()
{
    // A destroyed object gets no End, so whatever End would send or stop is left out in this case.
    if (!poolAfterComplete) return Object().Destroy();
    // End comes before the object enters the pool, so that it isn't handed back with its effect
    // still running.
    End();
    ObjectPool::Pool(Object());
}

void Effect::Describe(Fields& f)
{
    TimedEffect::Describe(f);
    MEMBERS(f, OnInitiate, OnReset);
}

void VisualEffect::Describe(Fields& f)
{
    TimedEffect::Describe(f);
    MEMBERS(f, includeChildren, particles);
}
void VisualEffect::Begin()
{
    for (const Ref<ParticleSystem>& system : particles)
        if (system) system->Play(includeChildren);
}
void VisualEffect::End()
{
    for (const Ref<ParticleSystem>& system : particles)
        if (system) system->Stop(includeChildren);
}

void SoundEffect::Describe(Fields& f)
{
    TimedEffect::Describe(f);
    MEMBERS(f, startDelay, soundSources);
}
void SoundEffect::Begin()
{
    // The delay is part of effectLength, not added to it: with a length of 1 and a delay of 0.4,
    // the sources have 0.6 seconds until End stops them.
    if (startDelay > 0.0f)
        StartRoutine(PlayLater());
    else
        Play();
}
Routine SoundEffect::PlayLater()
{
    co_await Seconds(startDelay);
    Play();
}
void SoundEffect::Play()
{
    for (const Ref<AudioSource>& source : soundSources)
        if (source) source->Play();
}
void SoundEffect::End()
{
    for (const Ref<AudioSource>& source : soundSources)
        if (source) source->Stop();
}

}
