// Destroys its object, with its particles, once they have begun to play.
// At rest: a layout that uses this component.
#pragma once

#include "engine/scene/Component.h"

class ParticleSystem;

class ParticleDestroyOnPlay : public Component
{
public:
    Ref<ParticleSystem> _Particles;

    void DestroyParticle();

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    bool m_Playing = false;
};
