// Starts and stops the particles of its object. A fighter has several of these components, which code finds by their
// ids.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class ParticleSystem;

class ParticlesTrigger : public Component
{
public:
    std::string id;

    void Describe(Fields& f) override;
    void OnStarted() override;

    /// Starts the particles, unless they play already.
    void Play();
    void Stop();

private:
    Ref<ParticleSystem> particleSystem;
    bool isPlaying = false;
};
