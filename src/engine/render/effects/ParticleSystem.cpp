#include "engine/render/effects/ParticleSystem.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>
#include <span>

void Spread::Describe(Fields& f) { MEMBERS(f, lowest, highest); }

void ParticleBurst::Describe(Fields& f) { MEMBERS(f, seconds, count); }

void ParticleSystem::Describe(Fields& f)
{
    MEMBERS(f, duration, isLooping, playsWhenActivated, perSecond, bursts, mostParticles, speed, radius, coneAngle,
            startSpeed, gravity, drag, followsObject, life, size, endSize, startColor, endColor, turnSpeed, stretch,
            texture, isAdditive, liesOnGround);
    SKIPPED(f, m_particles, m_random, m_time, m_owed, m_isPlaying, m_isPaused);
}

// --- Playing

template <class Function> void ParticleSystem::ForChildren(Function&& function) const
{
    for (ParticleSystem* below : Object().GetAllInChildren<ParticleSystem>())
        if (below != this) function(*below);
}

void ParticleSystem::OnActivated()
{
    Drawable::OnActivated();
    if (playsWhenActivated) Play(false);
}

void ParticleSystem::Play(bool withChildren)
{
    m_time = m_owed = 0.0f;
    m_isPlaying = true;
    m_isPaused = false;
    if (withChildren) ForChildren([](ParticleSystem& below) { below.Play(false); });
}

void ParticleSystem::Stop(bool withChildren)
{
    m_isPlaying = false;
    if (withChildren) ForChildren([](ParticleSystem& below) { below.Stop(false); });
}

void ParticleSystem::Clear(bool withChildren)
{
    m_particles.clear();
    if (withChildren) ForChildren([](ParticleSystem& below) { below.Clear(false); });
}

bool ParticleSystem::IsAlive(bool withChildren) const
{
    bool isAlive = m_isPlaying || !m_particles.empty();
    if (withChildren) ForChildren([&](ParticleSystem& below) { isAlive = isAlive || below.IsAlive(false); });
    return isAlive;
}

// --- Each frame

void ParticleSystem::OnFrame()
{
    float seconds = Time::Delta() * speed;
    if (m_isPaused || seconds <= 0.0f) return;
    Move(seconds);
    if (m_isPlaying) ThrowOut(seconds);
}

void ParticleSystem::ThrowOut(float seconds)
{
    float from = m_time, until = std::min(m_time + seconds, duration);
    m_owed += perSecond * (until - from);
    for (const ParticleBurst& burst : bursts)
        if (burst.seconds >= from && (burst.seconds < until || (burst.seconds == from && from == until)))
            m_owed += static_cast<float>(burst.count);
    for (; m_owed >= 1.0f; m_owed -= 1.0f) Add();
    m_time += seconds;
    if (m_time < duration) return;
    m_isPlaying = isLooping;
    m_time = duration > 0.0f ? std::fmod(m_time, duration) : 0.0f;
}

float ParticleSystem::Pick(Spread spread)
{
    float part = static_cast<float>(m_random() - m_random.min()) / static_cast<float>(m_random.max() - m_random.min());
    return glm::mix(spread.lowest, spread.highest, part);
}

void ParticleSystem::Add()
{
    if (Count() >= mostParticles) return;
    // Spreads the directions evenly within the cone, and the positions evenly over the disc.
    float around = Pick({0.0f, 2.0f * Pi}), up = Pick({std::cos(Radians(coneAngle * 0.5f)), 1.0f});
    float out = std::sqrt(std::max(1.0f - up * up, 0.0f)), far = radius * std::sqrt(Pick({0.0f, 1.0f}));
    float where = Pick({0.0f, 2.0f * Pi});
    Vec3 place(std::cos(where) * far, std::sin(where) * far, 0.0f);
    Vec3 direction(std::cos(around) * out, std::sin(around) * out, up);
    if (!followsObject) {
        place = Object().ToWorld(place);
        direction = Object().Rotation() * direction;
    }
    float turning = Radians(turnSpeed);
    m_particles.push_back({place, direction * Pick(startSpeed), 0.0f, std::max(Pick(life), 0.01f), Pick(size),
                           turnSpeed != 0.0f ? around : 0.0f, Pick({-turning, turning})});
}

void ParticleSystem::Move(float seconds)
{
    constexpr float earth = 9.81f;
    float left = std::exp(-drag * seconds);
    for (Particle& particle : m_particles) {
        particle.age += seconds;
        particle.velocity.y -= earth * gravity * seconds;
        particle.velocity *= left;
        particle.position += particle.velocity * seconds;
        particle.turn += particle.turnSpeed * seconds;
    }
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

/// Projects a particle that is below the floor onto it, so that it looks the same to the eye.
static Vec3 OnGround(Vec3 place, Vec3 eye)
{
    return place.y < 0.0f && eye.y > 0.0f ? glm::mix(place, eye, place.y / (place.y - eye.y)) : place;
}

void ParticleSystem::AddTo(SceneView& view)
{
    if (m_particles.empty()) return;
    if (!texture) texture = GlowPicture();
    std::vector<CanvasVertex>& quads = view.Quads(texture, isAdditive ? CanvasBlend::Additive : CanvasBlend::Normal);
    constexpr float large = 0.2f; // metres; smaller ones, such as sparks, always lie on the ground
    for (const Particle& particle : m_particles) {
        float part = particle.age / particle.life, width = particle.size * glm::mix(1.0f, endSize, part);
        Vec3 place = followsObject ? Object().ToWorld(particle.position) : particle.position;
        Vec2 extent(width);
        float turn = particle.turn;
        if (stretch > 0.0f) {
            Vec3 velocity = followsObject ? Object().Rotation() * particle.velocity : particle.velocity;
            Vec2 seen(glm::dot(velocity, view.right), glm::dot(velocity, view.up));
            extent.x += glm::length(seen) * stretch;
            turn = std::atan2(seen.y, seen.x);
        }
        view.AddBillboard(quads, place, extent, turn, Color::Blend(startColor, endColor, part).Packed());
        if (!liesOnGround && width >= large) continue;
        for (CanvasVertex& corner : std::span(quads).last(4)) corner.position = OnGround(corner.position, view.eye);
    }
}
