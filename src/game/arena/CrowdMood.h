// The sounds and movements of the crowd: a permanent murmur that grows during a fight, gasps at painful moments, and
// cheers for great moves.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

#include <array>
#include <memory>

class AudioClip;
class AudioSource;
class Crowd;
class MoveInfo;
class WaitingFighter;

class CrowdMood : public Component
{
public:
    float calm = 0.12f;         // the crowd's excitement when nothing happens
    float secondsToCalm = 4.0f; // seconds until most of a cheer is over

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    /// Lets the crowd cheer. `strength` goes from 0 to 1.
    void Cheer(float strength);
    /// Lets the crowd of this scene, if there is one, cheer at each gesture of the fighter.
    static void CheerForGesturesOf(WaitingFighter& fighter);

    /// Several recordings of the same sound.
    using Voices = std::array<std::shared_ptr<AudioClip>, 3>;

private:
    void Excite(float strength);
    void Gasp(float strength);
    void Shout(const Voices& voices, float volume);
    void ReactToBlow(const MoveInfo& move);
    void UpdateNoise();
    void ListenToFight();

    Ref<Crowd> m_crowd;
    Ref<AudioSource> m_noise;
    Ref<AudioSource> m_voices;
    Voices m_cheers, m_gasps;
    double m_lastGasp = -10.0;
    std::array<Connection, 4> m_fight;
    Connections m_gestures;
};
