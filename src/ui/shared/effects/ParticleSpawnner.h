// Particles that wait at their object until something happens there. They are made of a template once, and play as
// often as they are asked to, but not for steps of a fight that are run again.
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
    /// What flies flies on, unless it is cleared.
    void StopParticle(bool clear);
    void SetColor(Color color);
    void Describe(Fields& f) override;
    void OnCreated() override { InitParticle(); }
    void OnActivated() override;
    void OnDeactivated() override;

private:
    template <class Do> void ForEach(const Do& what) const;

    Ref<SceneObject> m_Particle; // one system, or several below it
};
