// Parts of a fighter's state. They belong to ControlsScript and are rewound with it.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "fight/kinds/eQTEType.h"
#include "fight/kinds/eReversalResult.h"

#include <algorithm>

class Card;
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

/// What keeps the fighter from acting after a hit, a block or a series. Times in seconds.
struct StunState
{
    bool blockStunned = false; // the fighter has blocked a hit, and can't act yet
    float stunTime = 0.0f;
    float gotBlockedStunTime = 0.0f; // the part of stunTime that a blocked attack has caused
    float comboEndStunTime = 0.0f;   // the part of stunTime that the end of the fighter's own series has caused
    int comboEndStunFrames = 8;
    // Frames for which an attacker is stunned after this fighter has blocked the end of a series (`blockedStunFrames`)
    // or the beginning of a special (`initBlockStunFrames`). The values with _AI are for attackers whom the computer
    // controls.
    int blockedStunFrames = 15;
    int blockedStunFrames_AI = 30;
    int initBlockStunFrames = 20;
    int initBlockStunFrames_AI = 40;
    bool m_isInPhysicalStun = false;
    bool m_isInStunAnim = false; // the fighter is stunned, and the stun's animation plays
    float m_fPhysicalStunTimer = 0.0f;
    // A stun can wait until the fighter's reaction to a blow is over. Such stuns are numbered: this is the newest one's
    // number, and older ones are dropped.
    int m_sigStunWaitGeneration = 0;
    bool didNoHealthStun = false; // the fighter was stunned for having no health left, which happens once in a fight
    float m_lastStunInvokeTime = 0.0f;

    bool IsInPhysicalStun_Anim() const { return m_isInPhysicalStun && m_isInStunAnim; }

    void Describe(Fields& f);
};

/// How the fighter's current special goes on, and how it may end.
struct SpecialCourse
{
    bool m_forceMode = false; // m_reversalResult decides how the special goes on, not the buttons
    eReversalResult m_reversalResult = eReversalResult::NONE;
    eReversalResult m_qteResult = eReversalResult::NONE;
    eQTEType m_qteType = eQTEType::NONE;
    Ptr<Card> m_reverseResultCard; // the card that reverses the opponent's special
    bool isInSpecialMoveFlow = false;
    bool bHasReversed = false;
    int m_iContReversalCount = 0; // number of reversals in a row
    bool hasTurnedLast = false;   // whether the fighter has reversed the opponent's last completed special
    bool bHasSubmission = false;
    bool m_isForcePin = false;
    bool m_canGameEnd = false; // the pin or hold can't be broken any more, and ends the fight

    void SetReverseResultCard(Ptr<Card> card) { m_reverseResultCard = card; }
    Ptr<Card> GetReverseResultCard() const { return m_reverseResultCard; }

    void Describe(Fields& f);
};

/// The fighter's hits in a row.
struct HitStreak
{
    int comboHits = 0;       // number of hits in a series. At rest: nothing counts them yet
    float comboCount = 0.0f; // number of hits in a row
    float powerStatsActionCount = 0.0f;
    int powerStatsActionCountLimit = 5;
    float hitStreakTimeOut = 0.0f; // seconds until the streak ends
    float hitStreakPercent = 10.0f;

    void Describe(Fields& f);
};

/// How abilities and the kind of match change the fighter's pins.
struct PinChances
{
    static constexpr int mostLastChances = 2;

    int lastChanceNum = 0; // how many more times the fighter gets out of a pin at the last moment
    // an ability wanted to take away a last chance, but there was none; so it gives none back when it ends
    bool lastChanceConsumed = false;
    bool isEarlyPinActive = false; // the fighter may pin the opponent before the opponent is weak
    // The opponent can be pinned when their health is below a limit; this factor changes the limit.
    float pinAdjustMultiplier = 1.0f;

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
    float m_moveSpeed = 0.0f; // metres that the fighter walks in each step of the fight

    void Describe(Fields& f);
};

/// How the fighter, the camera or both shake after a heavy blow.
struct Shaking
{
    float shakeDensity = 0.0f; // strength of the shaking, which is also the number of seconds until it ends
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
