// Sparks, dust, sweat, confetti: small pictures that are thrown out, fly, change and fade. Its settings are plain
// members; Play restarts it.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Drawable.h"

#include <random>

/// A range from which each particle gets a random value.
struct Spread
{
    float lowest = 1.0f;
    float highest = 1.0f;
    void Describe(Fields& f);
};

struct ParticleBurst
{
    float seconds = 0.0f; // time of the burst, from the start of the effect
    int count = 20;
    void Describe(Fields& f);
};

class ParticleSystem : public Drawable
{
public:
    // Timing of the effect
    float duration = 1.0f; // for how many seconds particles are thrown out
    bool isLooping = false;
    bool playsWhenActivated = true;
    float perSecond = 0.0f;
    std::vector<ParticleBurst> bursts;
    int mostParticles = 500;
    float speed = 1.0f; // time scale of the effect
    // Movement: particles start on a disc, and fly into a cone along the object's z
    float radius = 0.05f;
    float coneAngle = 40.0f; // degrees across; 360 is every direction
    Spread startSpeed{2.0f, 4.0f};
    float gravity = 1.0f; // gravity as a multiple of the earth's
    // how strongly the air slows particles down: with 1, they keep 37% of their speed after a second
    float drag = 0.0f;
    bool followsObject = false;
    // How long particles live, and how they look
    Spread life{0.4f, 0.8f};
    Spread size{0.05f, 0.1f};
    float endSize = 1.0f; // size at the end of the particle's life, as a multiple of that at the start
    Color startColor;
    Color endColor{1.0f, 1.0f, 1.0f, 0.0f};
    float turnSpeed = 0.0f; // how quickly a particle may turn to either side, in degrees a second
    float stretch = 0.0f;   // makes the picture longer, by the distance that the particle flies in this many seconds
    std::shared_ptr<Texture> texture; // null: a soft glow
    bool isAdditive = true;
    bool liesOnGround = false; // particles below the floor are drawn on it instead of being cut off

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;
    void AddTo(SceneView& view) override;

    void Play(bool withChildren = true);
    /// Stops creating particles; existing ones fly on.
    void Stop(bool withChildren = true);
    void SetPaused(bool isPaused) { m_isPaused = isPaused; }
    void Clear(bool withChildren = true);
    bool IsPlaying() const { return m_isPlaying; }
    /// Whether the effect plays, or still has particles in the air.
    bool IsAlive(bool withChildren = true) const;
    int Count() const { return static_cast<int>(m_particles.size()); }

private:
    struct Particle
    {
        Vec3 position;
        Vec3 velocity;
        float age;
        float life;
        float size;
        float turn;
        float turnSpeed; // radians a second
    };
    void ThrowOut(float seconds);
    void Add();
    void Move(float seconds);
    float Pick(Spread spread);
    template <class Function> void ForChildren(Function&& function) const;

    std::vector<Particle> m_particles;
    std::minstd_rand m_random;
    float m_time = 0.0f;
    float m_owed = 0.0f; // part of the next particle that is due already
    bool m_isPlaying = false;
    bool m_isPaused = false;
};
