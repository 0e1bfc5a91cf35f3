// How the hall sounds and moves: a murmur that never stops, and a cheer that rises when something happens in the ring.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <array>

class AudioSource;
class Crowd;

class CrowdMood : public Component
{
public:
    float calm = 0.12f;         // the crowd's excitement when nothing happens
    float secondsToCalm = 4.0f; // until most of a cheer is over

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    /// 0 to 1.
    void Cheer(float strength);

private:
    void Excite(float strength);
    void FollowFight();

    Ref<Crowd> m_crowd;
    Ref<AudioSource> m_noise;
    std::array<Connection, 3> m_fight;
};
