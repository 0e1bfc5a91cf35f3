#include "core/scenery/ParticleDestroyOnPlay.h"

#include "engine/base/Fields.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

void ParticleDestroyOnPlay::Describe(Fields& f)
{
    MEMBERS(f, _Particles, &ParticleDestroyOnPlay::DestroyParticle);
    SKIPPED(f, m_Playing);
}

void ParticleDestroyOnPlay::OnFrame()
{
    if (m_Playing || !_Particles || !_Particles->IsPlaying()) return;
    m_Playing = true;
    CallLater("DestroyParticle", _Particles->duration);
}

void ParticleDestroyOnPlay::DestroyParticle()
{
    if (!m_Playing) return;
    if (_Particles) _Particles->Object().Destroy();
    Object().Destroy();
}
