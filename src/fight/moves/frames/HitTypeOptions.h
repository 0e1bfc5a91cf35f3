// What an impact looks, sounds and feels like.
#pragma once

#include "core/input/HapticType.h"
#include "engine/base/Math.h"
#include "fight/kinds/arena/eVFXName.h"
#include "fight/kinds/hits/BodyPart.h"
#include "fight/kinds/hits/HitEffectSpawnPoint.h"

#include <memory>
#include <string>

class Fields;
class ObjectTemplate;

struct HitTypeOptions
{
    std::shared_ptr<ObjectTemplate> hitParticle;
    float killTime = 0.0f; // seconds until the effect disappears
    std::string m_audioKey;
    std::string m_audioKey_OnCage; // key of the sound that is played instead in a cage
    HitEffectSpawnPoint spawnPoint = HitEffectSpawnPoint::StrokeHitBox;
    // Both fighters nearly stand still for a moment after the hit: for freezingTime if autoHitStop is true, otherwise
    // for hitStop. Both are in seconds.
    float freezingTime = 0.0f;
    float animationSpeed = 0.1f;
    bool autoHitStop = true; // whether the fighters stand still for freezingTime; otherwise for hitStop
    float hitStop = 0.1f;
    bool shakeCharacterOnHit = true;
    bool shakeCameraOnHit = true;
    float shakeDensity = 0.8f;
    // The visual effect, and its place.
    Vec3 m_posOffset{0.0f};
    eVFXName m_vfxName = eVFXName::None;
    BodyPart m_bodyPart = BodyPart::none;
    bool m_onOpponent = false;
    bool m_onAttackerPartner = false;
    bool m_isSticky = false;

    bool hapticEvent = false;
    HapticType hapticType = HapticType::None;

    void Describe(Fields& f);
};
