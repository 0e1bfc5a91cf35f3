// Parts of a fighter's state that are best looked at on their own. Values of ControlsScript, rewound with it.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <algorithm>

class Fields;
class LegacyAnimation;
class SceneObject;

/// What he has done since the round began.
struct RoundCounts
{
    int reversalCount = 0;
    int blockCount = 0;
    int SP1Count = 0;
    int SP2Count = 0;
    int SP3Count = 0;
    int ChargeCount = 0;

    void Describe(Fields& f);
};

/// What abilities and the kind of match make of his pins.
struct PinChances
{
    static constexpr int mostLastChances = 2;

    int lastChanceNum = 0;            // times that he still gets out of one at the last moment
    bool lastChanceConsumed = false;  // the opponent wanted to take one from him, and he had none
    bool isEarlyPinActive = false;    // he may pin before the opponent is weak
    float pinAdjustMultiplier = 1.0f; // of the health below which he may

    void AddLastChance() { lastChanceNum = std::min(lastChanceNum + 1, mostLastChances); }

    void Describe(Fields& f);
};

/// Abilities that answer when the special is over.
struct HeldTriggers
{
    bool m_eSavedTriggerForCombo = false;
    bool m_eSavedTriggerForHit = false;
    bool m_eSavedTriggerForHealth = false;
    bool m_eSavedTriggerForBigDamage = false;
    bool m_eSavedTriggerForZeroHealth = false;

    void Describe(Fields& f);
};

/// A walk that the game has ordered.
struct OrderedWalk
{
    bool m_customMove = false;
    Vec3 m_targetPosition{0.0f};
    float m_moveSpeed = 0.0f; // metres in a step

    void Describe(Fields& f);
};

/// After a heavy blow.
struct Shaking
{
    float shakeDensity = 0.0f; // falls to 0 within as many seconds
    bool shakeCharacter = false;
    bool shakeCamera = false;

    void Describe(Fields& f);
};

/// What the main camera hangs on in a move.
struct CameraRig
{
    Ref<SceneObject> emulatedCam;
    Ref<SceneObject> cameraRefFrame;
    Ref<LegacyAnimation> emulatedCamAnim;

    void Describe(Fields& f);
};
