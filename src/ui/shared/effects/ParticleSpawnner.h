// Particles at an object, which are played whenever a certain thing happens there. They are created once from a
// template. If a fight repeats steps, the particles aren't played again.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <memory>

class ObjectTemplate;

class ParticleSpawnner : public Component
{
public:
    std::shared_ptr<ObjectTemplate> _ParticleTemplate;
    bool _PlayAtEnable = false;

    void InitParticle();
    void PlayParticle();
    void PlayParticle(Vec3 position);
    /// Stops the effect. Particles that are already flying go on, unless `clear` is set.
    void StopParticle(bool clear);
    void SetColor(Color color);
    void Describe(Fields& f) override;
    void OnCreated() override { InitParticle(); }
    void OnActivated() override;
    void OnDeactivated() override;

private:
    template <class Do> void ForEach(const Do& what) const;

    Ref<SceneObject> m_Particle; // one particle system, or an object with several
};
