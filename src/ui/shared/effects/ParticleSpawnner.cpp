/*
 * Copies the template once below its own object, then starts, moves, stops or tints the particle
 * systems in that copy. Whatever acts on them goes through ForEach, which does nothing without a
 * copy. During a resimulation effects are neither moved nor started, but they can still be stopped
 * and coloured.
 */
#include "ui/shared/effects/ParticleSpawnner.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"

LISTED_COMPONENT(ParticleSpawnner);

void ParticleSpawnner::Describe(Fields& f)
{
    MEMBERS(f, _ParticleTemplate, _PlayAtEnable);
    f("m_Particle", m_Particle).SetByCode();
}

void ParticleSpawnner::InitParticle()
{
    if (!_ParticleTemplate || m_Particle) return;
    m_Particle = _ParticleTemplate->Instantiate(&Object());
    m_Particle->SetLocalPosition(Vec3(0.0f));
    // A new copy must show nothing until PlayParticle is called.
    StopParticle(true);
}

template <class Do> void ParticleSpawnner::ForEach(const Do& what) const
{
    if (!m_Particle) return;
    for (ParticleSystem* particles : m_Particle->GetAllInChildren<ParticleSystem>(true)) what(*particles);
}

void ParticleSpawnner::OnActivated()
{
    if (_PlayAtEnable) PlayParticle();
}

void ParticleSpawnner::OnDeactivated()
{
    if (_PlayAtEnable) StopParticle(true);
}

void ParticleSpawnner::PlayParticle()
{
    if (!DeterminismMode::IsResimulating()) ForEach([](ParticleSystem& particles) { particles.Play(false); });
}

void ParticleSpawnner::PlayParticle(Vec3 position)
{
    // The move comes first, so that the particles start at the new place.
    if (m_Particle && !DeterminismMode::IsResimulating()) m_Particle->SetPosition(position);
    PlayParticle();
}

void ParticleSpawnner::StopParticle(bool clear)
{
    ForEach([clear](ParticleSystem& particles) {
        particles.Stop(false);
        if (clear) particles.Clear(false);
    });
}

void ParticleSpawnner::SetColor(Color color)
{
    ForEach([color](ParticleSystem& particles) { particles.startColor = color; });
}
