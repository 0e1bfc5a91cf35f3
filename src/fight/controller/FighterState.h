// Parts of a fighter's state. They belong to ControlsScript and are rewound with it.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <algorithm>

class Fields;
class LegacyAnimation;
class SceneObject;

/// The fighter's actions since the round began.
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

/// How abilities and the kind of match change the fighter's pins.
struct PinChances
{
    static constexpr int mostLastChances = 2;

    int lastChanceNum = 0;            // how many more times the fighter gets out of a pin at the last moment
    bool lastChanceConsumed = false;  // the opponent wanted to take a last chance away, but there was none
    bool isEarlyPinActive = false;    // may pin before the opponent is weak
    float pinAdjustMultiplier = 1.0f; // factor on the opponent's health below which a pin is possible

    void AddLastChance() { lastChanceNum = std::min(lastChanceNum + 1, mostLastChances); }

    void Describe(Fields& f);
};

/// Triggers of abilities that are held back until the special is over.
struct HeldTriggers
{
    bool m_eSavedTriggerForCombo = false;
    bool m_eSavedTriggerForHit = false;
    bool m_eSavedTriggerForHealth = false;
    bool m_eSavedTriggerForBigDamage = false;
    bool m_eSavedTriggerForZeroHealth = false;

    void Describe(Fields& f);
};

/// A walk that the game has ordered, without input.
struct OrderedWalk
{
    bool m_customMove = false;
    Vec3 m_targetPosition{0.0f};
    float m_moveSpeed = 0.0f; // metres in a step

    void Describe(Fields& f);
};

/// The shaking after a heavy blow.
struct Shaking
{
    float shakeDensity = 0.0f; // falls to 0 within this number of seconds
    bool shakeCharacter = false;
    bool shakeCamera = false;

    void Describe(Fields& f);
};

/// The object to which the main camera is attached during a move.
struct CameraRig
{
    Ref<SceneObject> emulatedCam;
    Ref<SceneObject> cameraRefFrame;
    Ref<LegacyAnimation> emulatedCamAnim;

    void Describe(Fields& f);
};
