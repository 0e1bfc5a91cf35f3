/*
 * Plays and stops the particle system that OnStarted finds on the same object; without one, both
 * calls do nothing. isPlaying follows these calls and not the particles themselves, so playing
 * again takes a Stop first.
 */
#include "core/components/ParticlesTrigger.h"

#include "engine/base/Fields.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

void ParticlesTrigger::Describe(Fields& f)
{
    MEMBERS(f, id, &ParticlesTrigger::Play, &ParticlesTrigger::Stop);
    SKIPPED(f, particleSystem, isPlaying);
}

void ParticlesTrigger::OnStarted() { particleSystem = Get<ParticleSystem>(); }

void ParticlesTrigger::Play()
{
    if (!particleSystem || isPlaying) return;
    particleSystem->Play();
    isPlaying = true;
}

void ParticlesTrigger::Stop()
{
    if (!particleSystem) return;
    particleSystem->Stop();
    isPlaying = false;
}
