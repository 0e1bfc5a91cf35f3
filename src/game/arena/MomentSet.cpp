/*
 * Builds the light effects for special moments and hands them to the ArenaManager through its
 * fields. Add makes embers over the ring, a ring of light, and three glows and a shower of sparks
 * that hang on the big screen. The manager's main screen must be set beforehand, because its
 * object and size are used here.
 */
#include "game/arena/MomentSet.h"

#include "engine/render/effects/LightRing.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/lights/LightBeam.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"

namespace {

constexpr Color gold{1.0f, 0.72f, 0.22f, 0.85f}, ember{1.0f, 0.42f, 0.12f, 0.6f}, violet{0.66f, 0.45f, 1.0f, 0.9f};

/// Light along the four edges of the big screen, from the middle of each to its ends.
SceneObject& AddGlow(SceneObject& screen, Vec2 size, Color color, float width)
{
    SceneObject& glow = SceneObject::Create("Glow", &screen);
    glow.SetLocalPosition({0.0f, 0.0f, 0.6f}); // the glow lies in front of the screen's frame
    const auto shine = [&](Vec3 edge, Vec3 along, float length) {
        SceneObject& object = SceneObject::Create("Edge", &glow);
        object.SetLocalPosition(edge);
        object.SetLocalRotation(TurnTowards(along));
        auto& light = object.Add<LightBeam>();
        light.length = length;
        light.startWidth = light.endWidth = width;
        light.color = color;
    };
    // Lets the beams overlap beyond the corners: on a screen 10 m wide each horizontal beam is 6.5
    // m long and ends 1.5 m past the edge.
    constexpr float pastCorners = 1.3f;
    // Two sides times two directions, with two beams each time, give eight beams: a pair for each
    // edge, starting at its middle.
    for (float side : {-0.5f, 0.5f})
        for (float way : {-1.0f, 1.0f}) {
            shine({0.0f, side * size.y, 0.0f}, {way, 0.0f, 0.0f}, size.x * 0.5f * pastCorners);
            shine({side * size.x, 0.0f, 0.0f}, {0.0f, way, 0.0f}, size.y * 0.5f * pastCorners);
        }
    glow.SetActive(false);
    return glow;
}

ParticleSystem& AddEmbers(SceneObject& parent, float radius, Color color)
{
    SceneObject& object = SceneObject::Create("Embers", &parent);
    // Points the system upwards, so that the cone opens towards the ceiling.
    object.SetLocalRotation(TurnTowards(Vec3(0.0f, 1.0f, 0.0f)));
    auto& embers = object.Add<ParticleSystem>();
    embers.isLooping = true;
    embers.perSecond = 28.0f;
    embers.radius = radius;
    embers.coneAngle = 50.0f;
    embers.startSpeed = {0.4f, 1.3f};
    embers.gravity = -0.03f; // negative, so that embers rise like sparks in warm air
    embers.life = {1.2f, 2.6f};
    embers.size = {0.03f, 0.07f};
    embers.startColor = color;
    // Same colour without opacity, so that embers fade out instead of vanishing at the end of
    // their life.
    embers.endColor = color.WithAlpha(0.0f);
    return embers;
}

}

void MomentSet::Add(SceneObject& arena, ArenaManager& manager)
{
    constexpr float ringRadius = 3.4f;
    manager.m_SpecialMomentVFX = AddEmbers(arena, ringRadius, gold);
    // The object stays active, unlike the glows, so it must not begin to play by itself.
    manager.m_SpecialMomentVFX->playsWhenActivated = false;
    manager.m_turnOffOnLow.emplace_back(manager.m_SpecialMomentVFX->Object());

    manager.m_ringOfLight = SceneObject::Create("RingOfLight", &arena).Add<LightRing>();
    manager.m_ringOfLight->color = gold;

    SceneObject& screen = manager.m_mainScreen->Object();
    const Vec2 size = manager.m_mainScreen->size;
    manager.m_mainScreenGlow = AddGlow(screen, size, gold, 2.0f);
    manager.m_mainScreenGlow_6Star = AddGlow(screen, size, ember, 3.2f);
    manager.m_mainScreenGlow_7Star = AddGlow(screen, size, violet, 2.4f);
    // Half the screen's width as radius spreads the sparks from one side to the other.
    SceneObject& sparks = AddEmbers(screen, size.x * 0.5f, violet).Object();
    sparks.SetActive(false);
    manager.m_mainScreenFX_7Star = sparks;
}
