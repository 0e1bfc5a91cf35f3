// Effects that run for a fixed time after Initiate was called. Then their object returns to the ObjectPool, or is
// destroyed. The namespace is needed, since the records of a fight's moves have a SoundEffect, too. At rest: a layout
// that uses these components; moves have their own effects.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/layout/MethodCall.h"

#include <vector>

class AudioSource;
class ParticleSystem;

namespace TimedEffects {

class TimedEffect : public Component
{
public:
    bool poolAfterComplete = true;
    float effectLength = 1.0f; // seconds that the effect runs

    void Describe(Fields& f) override;
    void Initiate();
    void Reset();

protected:
    virtual void Begin() = 0;
    /// Called when the effect's time is over, but not if its object is destroyed before.
    virtual void End() = 0;

private:
    Routine RunOut();
};

class Effect : public TimedEffect
{
public:
    MethodCall OnInitiate;
    MethodCall OnReset;

    void Describe(Fields& f) override;

protected:
    void Begin() override { OnInitiate.Send(*this); }
    void End() override { OnReset.Send(*this); }
};

class VisualEffect : public TimedEffect
{
public:
    bool includeChildren = false;
    std::vector<Ref<ParticleSystem>> particles;

    void Describe(Fields& f) override;

protected:
    void Begin() override;
    void End() override;
};

class SoundEffect : public TimedEffect
{
public:
    float startDelay = 0.0f; // seconds until the effect starts
    std::vector<Ref<AudioSource>> soundSources;

    void Describe(Fields& f) override;

protected:
    void Begin() override;
    void End() override;

private:
    Routine PlayLater();
    void Play();
};

}
