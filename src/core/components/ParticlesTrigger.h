// Starts and stops the particles of its own object, for whoever finds it by its id: a fighter has several.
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

    /// Nothing while it plays already.
    void Play();
    void Stop();

private:
    Ref<ParticleSystem> particleSystem;
    bool isPlaying = false;
};
