// The members of the option records, and the names of their enumerators.
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/engine/options/AIOptions.h"
#include "fight/engine/options/BlockOptions.h"
#include "fight/engine/options/BounceOptions.h"
#include "fight/engine/options/CameraOptions.h"
#include "fight/engine/options/CharacterRotationOptions.h"
#include "fight/engine/options/ComboOptions.h"
#include "fight/engine/options/CounterHitOptions.h"
#include "fight/engine/options/DebugOptions.h"
#include "fight/engine/options/GameGUI.h"
#include "fight/engine/options/HitOptions.h"
#include "fight/engine/options/InputOptions.h"
#include "fight/engine/options/KnockDownOptions.h"
#include "fight/engine/options/LanguageOptions.h"
#include "fight/engine/options/RoundOptions.h"
#include "fight/engine/options/StageOptions.h"
#include "fight/engine/options/TrainingModeOptions.h"

// Hands the members of the record to `f`, one by one. The lists in these methods are written by
// hand, so a member that is added to a record has to be added to its list as well; otherwise code
// that goes through the record with a Fields never meets it.
void AIDifficultySettings::Describe(Fields& f) { MEMBERS(f, difficultyLevel); }

void AIOptions::Describe(Fields& f)
{
    MEMBERS(f, engine, m_attackRange, difficultySettings, selectedDifficultyLevel, selectedDifficulty);
}

void BlockOptions::Describe(Fields& f)
{
    MEMBERS(f, blockType, allowAirBlock, ignoreAppliedForceBlock, blockHitEffects, parryType, parryTiming,
            allowAirParry, easyParry);
}

void BounceOptions::Describe(Fields& f)
{
    MEMBERS(f, bounceForce, bouncePrefab, bounceKillTime, minimumBounceForce, maximumBounces, shakeCamOnBounce,
            shakeDensity, bounceSound);
}

void CameraOptions::Describe(Fields& f)
{
    MEMBERS(f, customCameraOptions, initialDistance, initialDistanceLeft, initialDistanceRight, initialRotation,
            initialFieldOfView, movementSpeed, minZoom, maxZoom, maxDistance, edgeThreshold, enableLookAt,
            rotationSpeed, rotationOffSet, nearPosition, nearLookAtOffset, farPosition, farLookAtOffset, lerpSpeed,
            nearDistance, farDistance, nearFieldOfView, farFieldOfView, nearLookAt, farLookAt, blendCurve);
}

void CharacterRotationOptions::Describe(Fields& f)
{
    MEMBERS(f, autoMirror, rotateWhileJumping, rotateOnMoveOnly, fixRotationWhenStunned, fixRotationWhenBlocking,
            fixRotationOnHit, rotationSpeed, mirrorBlending);
}

void ComboOptions::Describe(Fields& f)
{
    MEMBERS(f, comboDisplayMode, airRecoveryType, resetFallingForceOnHit, maxCombo, neverCornerPush);
}

void CounterHitOptions::Describe(Fields& f) { MEMBERS(f, startUpFrames, activeFrames, recoveryFrames); }

void DebugOptions::Describe(Fields& f) { MEMBERS(f, trainingMode, debugMode); }

void GameGUI::Describe(Fields& f) { MEMBERS(f, hasGauge, gameFadeColor); }

void HitOptions::Describe(Fields& f)
{
    MEMBERS(f, resetAnimationOnHit, useHitStunDeceleration, weakHit, mediumHit, heavyHit, crumpleHit, hitArrayCustom);
}

void InputOptions::Describe(Fields& f) { MEMBERS(f, forceDigitalInput); }

void SubKnockdownOptions::Describe(Fields& f) { MEMBERS(f, knockedOutTime, standUpTime, hideHitBoxes); }

// All six causes of a fall share the type SubKnockdownOptions. A new setting for lying or getting
// up therefore goes into that record and its Describe just above, and reaches the six causes
// without a change here.
void KnockDownOptions::Describe(Fields& f) { MEMBERS(f, air, high, highLow, sweep, crumple, wallbounce); }

void LanguageOptions::Describe(Fields& f)
{
    MEMBERS(f, round, fight, firstHit, combo, parry, counterHit, victory, perfect, ko, defaultSelection);
}

void RoundOptions::Describe(Fields& f)
{
    MEMBERS(f, totalRounds, hasTimer, timer, timerSpeed, p1XPosition, p2XPosition, newRoundDelay, idleTimer,
            resetLifePoints, resetPositions, allowMovement, freezeCamAfterOutro);
}

// StageOptions is a DataAsset, so this overrides a virtual method and also runs when the stage is
// described through its base class. It lists only the three members that StageOptions itself
// declares.
void StageOptions::Describe(Fields& f) { MEMBERS(f, groundFriction, leftBoundary, rightBoundary); }

void TrainingModeOptions::Describe(Fields& f)
{
    MEMBERS(f, freezeTime, p1StartingLife, p2StartingLife, p1Life, p1Gauge, p2Life, p2Gauge, refillTime);
}

// The parameter has no name because its value isn't used: its type alone picks the overload, and
// so the table.
const EnumTable& NamesOf(BlockType)
{
    // The numbers must agree with the enum in the header. AddNumbered starts at 3, the value of
    // HoldButton1, so HoldButton5 gets 3 + 4 = 7 and HoldButton50 gets 3 + 49 = 52. The table is
    // static: it is built in the first call, and the returned reference stays valid afterwards.
    static const EnumTable names =
        EnumTable{{"None", 0}, {"HoldBack", 1}, {"AutoBlock", 2}}.AddNumbered("HoldButton", 50, 3);
    return names;
}

const EnumTable& NamesOf(ParryType)
{
    // The values run as in BlockType, from 3 for TapButton1 to 52 for TapButton50, but the names
    // differ. If an enumerator is put in before TapButton1, the 3 has to move with it.
    static const EnumTable names =
        EnumTable{{"None", 0}, {"TapBack", 1}, {"TapForward", 2}}.AddNumbered("TapButton", 50, 3);
    return names;
}
