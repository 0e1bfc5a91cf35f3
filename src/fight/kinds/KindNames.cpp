// The names of this folder's enumerators.
#include "engine/base/EnumTable.h"
#include "fight/kinds/AirRecoveryType.h"
#include "fight/kinds/BasicMoveReference.h"
#include "fight/kinds/BodyPart.h"
#include "fight/kinds/CharacterDistance.h"
#include "fight/kinds/CollisionType.h"
#include "fight/kinds/CombatStances.h"
#include "fight/kinds/CounterMoveType.h"
#include "fight/kinds/CurrentFrameData.h"
#include "fight/kinds/DamageType.h"
#include "fight/kinds/ExecutionBufferType.h"
#include "fight/kinds/HitBoxShape.h"
#include "fight/kinds/HitBoxType.h"
#include "fight/kinds/HitConfirmType.h"
#include "fight/kinds/HitEffectSpawnPoint.h"
#include "fight/kinds/HitStrengh.h"
#include "fight/kinds/HitStunType.h"
#include "fight/kinds/HitType.h"
#include "fight/kinds/JumpArc.h"
#include "fight/kinds/LinkType.h"
#include "fight/kinds/PossibleStates.h"
#include "fight/kinds/Sizes.h"
#include "fight/kinds/StandUpOptions.h"
#include "fight/kinds/SubStates.h"
#include "fight/kinds/eBasicMoveType.h"
#include "fight/kinds/eEventNames.h"
#include "fight/kinds/eModifierHelpers.h"
#include "fight/kinds/eModifierState.h"
#include "fight/kinds/eModifierTypes.h"
#include "fight/kinds/eQTEType.h"
#include "fight/kinds/eReversalResult.h"
#include "fight/kinds/eRopeAnimations.h"
#include "fight/kinds/eRopeControllerType.h"
#include "fight/kinds/eStandUpType.h"
#include "fight/kinds/eVFXArenaDocks.h"
#include "fight/kinds/eVFXName.h"
#include "fight/kinds/eVOAudioSource.h"
#include "fight/kinds/eVOPlayStages.h"
#include "fight/kinds/eWeaponHelpers.h"

// The functions from here on follow one pattern: the type of the unnamed argument selects the
// overload, and the result refers to a static table that outlives the call. The tables are
// separate, so names such as NONE or MAX may have a different number in each.
const EnumTable& NamesOf(BodyPart)
{
    // The custom parts follow root, so their value is the number in the name plus 16: custom1 is
    // 17 and custom9 is 25. The limbs come in pairs with the left one even and the right one the
    // next odd number, as leftHand 8 and rightHand 9.
    static const EnumTable names{{"none", 0},         {"head", 1},          {"upperTorso", 2},  {"lowerTorso", 3},
                                 {"leftUpperArm", 4}, {"rightUpperArm", 5}, {"leftForearm", 6}, {"rightForearm", 7},
                                 {"leftHand", 8},     {"rightHand", 9},     {"leftThigh", 10},  {"rightThigh", 11},
                                 {"leftCalf", 12},    {"rightCalf", 13},    {"leftFoot", 14},   {"rightFoot", 15},
                                 {"root", 16},        {"custom1", 17},      {"custom2", 18},    {"custom3", 19},
                                 {"custom4", 20},     {"custom5", 21},      {"custom6", 22},    {"custom7", 23},
                                 {"custom8", 24},     {"custom9", 25}};
    return names;
}

const EnumTable& NamesOf(HitBoxShape)
{
    // The header gives no explicit numbers, so the compiler counts from 0 in the order written
    // there. Swapping the two enumerators would make these rows wrong without an error from the
    // compiler.
    static const EnumTable names{{"circle", 0}, {"rectangle", 1}};
    return names;
}

const EnumTable& NamesOf(HitBoxType)
{
    // The order is high before low, so a greater number does not mean a higher place on the body.
    static const EnumTable names{{"high", 0}, {"low", 1}};
    return names;
}

const EnumTable& NamesOf(CollisionType)
{
    // noCollider is 2 and not 0, so a zeroed value reads as bodyCollider. A box that should meet
    // nothing needs its type set.
    static const EnumTable names{{"bodyCollider", 0}, {"hitCollider", 1}, {"noCollider", 2}, {"throwCollider", 3}};
    return names;
}

const EnumTable& NamesOf(CombatStances)
{
    // The names count from 1 and the values from 0, so the value is the number in the name minus
    // 1: Stance1 is 0 and Stance10 is 9. A stance number shown to people must be lowered by one
    // before it is used as a value.
    static const EnumTable names{{"Stance1", 0}, {"Stance2", 1}, {"Stance3", 2}, {"Stance4", 3}, {"Stance5", 4},
                                 {"Stance6", 5}, {"Stance7", 6}, {"Stance8", 7}, {"Stance9", 8}, {"Stance10", 9}};
    return names;
}

const EnumTable& NamesOf(PossibleStates)
{
    // The three jumps are in one run from 2 to 4, with forward before back. BasicMoveReference has
    // them the other way round, JumpBack at 6 and JumpForward at 7, so adding an offset to a state
    // does not give the matching jump.
    static const EnumTable names{{"Stand", 0},       {"Crouch", 1},   {"StraightJump", 2},
                                 {"ForwardJump", 3}, {"BackJump", 4}, {"Down", 5}};
    return names;
}

const EnumTable& NamesOf(SubStates)
{
    // Resting is 0, so a zeroed sub-state is the neutral one. These numbers overlap with those of
    // PossibleStates, where 3 is ForwardJump and not Blocking, so a bare number needs its enum to
    // have a meaning.
    static const EnumTable names{
        {"Resting", 0}, {"MovingForward", 1}, {"MovingBack", 2}, {"Blocking", 3}, {"Stunned", 4}};
    return names;
}

const EnumTable& NamesOf(JumpArc)
{
    // The rows between Any and Other follow the course of a jump, so a later phase has a greater
    // number, from TakeOff at 1 to Landing at 5. The two outer values lie outside that order and
    // have to be tested for before phases are compared.
    static const EnumTable names{{"Any", 0},     {"TakeOff", 1}, {"Jumping", 2}, {"Top", 3},
                                 {"Falling", 4}, {"Landing", 5}, {"Other", 6}};
    return names;
}

const EnumTable& NamesOf(CharacterDistance)
{
    // From VeryClose at 1 to VeryFar at 5, a greater number means a greater distance. Any at 0 and
    // Other at 6 are no distances, so comparing with less or greater gives a wrong answer for
    // them.
    static const EnumTable names{{"Any", 0}, {"VeryClose", 1}, {"Close", 2}, {"Mid", 3},
                                 {"Far", 4}, {"VeryFar", 5},   {"Other", 6}};
    return names;
}

// This is the counterpart to the list in BasicMoveReference.h, and it has one row for each of the
// 50 names there.
const EnumTable& NamesOf(BasicMoveReference)
{
    // The moves stand in groups with consecutive numbers: blocks from 12 to 18, parries from 19 to
    // 22, hits from 23 to 31, bounces from 32 to 35, falls to the ground from 36 to 38 and ways to
    // stand up from 40 to 49. AirRecovery at 39 sits alone between the last two groups. A move
    // added inside a group shifts the groups after it.
    static const EnumTable names{{"Idle", 0},
                                 {"MoveForward", 1},
                                 {"MoveBack", 2},
                                 {"Crouching", 3},
                                 {"TakeOff", 4},
                                 {"JumpStraight", 5},
                                 {"JumpBack", 6},
                                 {"JumpForward", 7},
                                 {"FallStraight", 8},
                                 {"FallBack", 9},
                                 {"FallForward", 10},
                                 {"Landing", 11},
                                 {"BlockingHighPose", 12},
                                 {"BlockingHighHit", 13},
                                 {"BlockingLowHit", 14},
                                 {"BlockingCrouchingPose", 15},
                                 {"BlockingCrouchingHit", 16},
                                 {"BlockingAirPose", 17},
                                 {"BlockingAirHit", 18},
                                 {"ParryHigh", 19},
                                 {"ParryLow", 20},
                                 {"ParryCrouching", 21},
                                 {"ParryAir", 22},
                                 {"HitStandingHigh", 23},
                                 {"HitStandingLow", 24},
                                 {"HitStandingCrouching", 25},
                                 {"HitAirJuggle", 26},
                                 {"HitKnockBack", 27},
                                 {"HitStandingHighKnockdown", 28},
                                 {"HitStandingMidKnockdown", 29},
                                 {"HitSweep", 30},
                                 {"HitCrumple", 31},
                                 {"StageGroundBounce", 32},
                                 {"StageStandingWallBounce", 33},
                                 {"StageStandingWallBounceKnockdown", 34},
                                 {"StageAirWallBounce", 35},
                                 {"FallDownDefault", 36},
                                 {"FallDownFromAirJuggle", 37},
                                 {"FallDownFromGroundBounce", 38},
                                 {"AirRecovery", 39},
                                 {"StandUpDefault", 40},
                                 {"StandUpFromAirJuggle", 41},
                                 {"StandUpFromKnockBack", 42},
                                 {"StandUpFromStandingHighHit", 43},
                                 {"StandUpFromStandingMidHit", 44},
                                 {"StandUpFromSweep", 45},
                                 {"StandUpFromCrumple", 46},
                                 {"StandUpFromStandingWallBounce", 47},
                                 {"StandUpFromAirWallBounce", 48},
                                 {"StandUpFromGroundBounce", 49}};
    return names;
}

const EnumTable& NamesOf(eReversalResult)
{
    // Related results are not neighbours: INIT_1 is 5 but INIT_2 is 10, and LOOP is 1 but
    // LOOP_DAMAGE is 12. A check for both members of such a pair has to name each of them.
    static const EnumTable names{{"NONE", 0},         {"LOOP", 1},   {"SUCCESS", 2}, {"COUNTER", 3},
                                 {"REVERSE", 4},      {"INIT_1", 5}, {"PIN", 6},     {"BASIC", 7},
                                 {"INTRO", 8},        {"WIN", 9},    {"INIT_2", 10}, {"REACTION_REVERSE", 11},
                                 {"LOOP_DAMAGE", 12}, {"MAX", 13}};
    return names;
}

// This enum shares words with eMoveType but not numbers: CHARGE is 5 here and 4 there, TAUNT is 6
// here and 13 there. A cast between the two would pick another kind of move.
const EnumTable& NamesOf(eBasicMoveType)
{
    // The two halves of a tag are apart, TAG_TRANSITION_OUT at 4 and TAG_TRANSITION_IN at 7, with
    // CHARGE and TAUNT between them.
    static const EnumTable names{{"NONE", 0},       {"T2T_ATTACK_TAP", 1},     {"T2T_ATTACK_SWIPE", 2},
                                 {"TRANSITION", 3}, {"TAG_TRANSITION_OUT", 4}, {"CHARGE", 5},
                                 {"TAUNT", 6},      {"TAG_TRANSITION_IN", 7},  {"MAX", 8}};
    return names;
}

const EnumTable& NamesOf(eStandUpType)
{
    // NONE and IsStanding are different values, 0 and 1, so a test for zero does not find a
    // fighter marked as standing.
    static const EnumTable names{
        {"NONE", 0}, {"IsStanding", 1}, {"OnGround", 2}, {"IsAfterTagReaction", 3}, {"MAX", 4}};
    return names;
}

const EnumTable& NamesOf(ExecutionBufferType)
{
    // NoBuffer is the last value and not 0. A zeroed setting reads as OnlyMoveLinks, so switching
    // the buffer off takes an explicit 2.
    static const EnumTable names{{"OnlyMoveLinks", 0}, {"AnyMove", 1}, {"NoBuffer", 2}};
    return names;
}

// These rows and the StandUp rows of BasicMoveReference cover similar cases in a different order,
// so they need a mapping.
const EnumTable& NamesOf(StandUpOptions)
{
    // No single offset links the two lists: DefaultClip is 1 and StandUpDefault 40, a difference
    // of 39, while AirJuggleClip is 5 and StandUpFromAirJuggle 41, a difference of 36. None is 0
    // and thus differs from DefaultClip.
    static const EnumTable names{{"None", 0},
                                 {"DefaultClip", 1},
                                 {"HighKnockdownClip", 2},
                                 {"LowKnockdownClip", 3},
                                 {"SweepClip", 4},
                                 {"AirJuggleClip", 5},
                                 {"KnockBackClip", 6},
                                 {"CrumpleClip", 7},
                                 {"StandingWallBounceClip", 8},
                                 {"AirWallBounceClip", 9},
                                 {"GroundBounceClip", 10}};
    return names;
}

const EnumTable& NamesOf(CurrentFrameData)
{
    // The phases have the values 1 to 3 in the order in which a move passes through them. Any at 0
    // is less than each of them, so a test such as "not later than ActiveFrames" also lets Any
    // through.
    static const EnumTable names{{"Any", 0}, {"StartupFrames", 1}, {"ActiveFrames", 2}, {"RecoveryFrames", 3}};
    return names;
}

const EnumTable& NamesOf(HitType)
{
    // Mid is 0, so there is no value for an unset type, and a zeroed one reads as an ordinary Mid
    // hit. The two knockdowns are neighbours at 4 and 5, but Sweep and KnockBack are separate
    // values that a test for them does not cover.
    static const EnumTable names{{"Mid", 0},           {"Low", 1},          {"Overhead", 2},  {"Launcher", 3},
                                 {"HighKnockdown", 4}, {"MidKnockdown", 5}, {"KnockBack", 6}, {"Sweep", 7}};
    return names;
}

const EnumTable& NamesOf(HitConfirmType)
{
    // Hit is 0 and so the value that a zeroed field has. A throw has to be marked with 1.
    static const EnumTable names{{"Hit", 0}, {"Throw", 1}};
    return names;
}

// The names from Custom9 on have no meaning in this table beyond their number, which leaves room
// for strengths without new enumerators.
const EnumTable& NamesOf(HitStrengh)
{
    // Custom9 is 12, so a custom row has the number in its name plus 3: Custom20 is 23 and
    // Custom55 is 58. The values are not ordered by force, since Slap at 4 comes after Crumple at
    // 3 and Superheavy is 10, so a greater number must not be taken for a harder hit.
    static const EnumTable names{{"Weak", 0},
                                 {"Medium", 1},
                                 {"Heavy", 2},
                                 {"Crumple", 3},
                                 {"Slap", 4},
                                 {"Matslam_Long", 5},
                                 {"Matslam_Short", 6},
                                 {"Turnbuckle_Light", 7},
                                 {"Turnbuckle_Heavy", 8},
                                 {"Bonebreaker", 9},
                                 {"Superheavy", 10},
                                 {"Extreme", 11},
                                 {"Custom9", 12},
                                 {"Custom10", 13},
                                 {"Custom11", 14},
                                 {"Custom12", 15},
                                 {"Custom13", 16},
                                 {"Custom14", 17},
                                 {"Custom15", 18},
                                 {"Custom16", 19},
                                 {"Custom17", 20},
                                 {"Custom18", 21},
                                 {"Custom19", 22},
                                 {"Custom20", 23},
                                 {"Custom21", 24},
                                 {"Custom22", 25},
                                 {"Custom23", 26},
                                 {"Custom24", 27},
                                 {"Custom25", 28},
                                 {"Custom26", 29},
                                 {"Custom27", 30},
                                 {"Custom28", 31},
                                 {"Custom29", 32},
                                 {"Custom30", 33},
                                 {"Custom31", 34},
                                 {"Custom32", 35},
                                 {"Custom33", 36},
                                 {"Custom34", 37},
                                 {"Custom35", 38},
                                 {"Custom36", 39},
                                 {"Custom37", 40},
                                 {"Custom38", 41},
                                 {"Custom39", 42},
                                 {"Custom40", 43},
                                 {"Custom41", 44},
                                 {"Custom42", 45},
                                 {"Custom43", 46},
                                 {"Custom44", 47},
                                 {"Custom45", 48},
                                 {"Custom46", 49},
                                 {"Custom47", 50},
                                 {"Custom48", 51},
                                 {"Custom49", 52},
                                 {"Custom50", 53},
                                 {"Custom51", 54},
                                 {"Custom52", 55},
                                 {"Custom53", 56},
                                 {"Custom54", 57},
                                 {"Custom55", 58},
                                 {"MAX", 59}};
    return names;
}

const EnumTable& NamesOf(HitStunType)
{
    // The value says how to read a length that is kept elsewhere: the same 2 is a short stun as
    // Frames and a long one as Seconds. A zeroed value reads as FrameAdvantage.
    static const EnumTable names{{"FrameAdvantage", 0}, {"Frames", 1}, {"Seconds", 2}};
    return names;
}

const EnumTable& NamesOf(HitEffectSpawnPoint)
{
    // The names of the two boxes differ in one word, StrikingHurtBox at 0 and StrokeHitBox at 1,
    // and they can't be told apart by their start. InBetween at 2 is a separate choice and not the
    // sum of the others.
    static const EnumTable names{{"StrikingHurtBox", 0}, {"StrokeHitBox", 1}, {"InBetween", 2}};
    return names;
}

const EnumTable& NamesOf(AirRecoveryType)
{
    // AllowMoves, the most generous choice, is 0 and thus what a zeroed field means. The numbers
    // rise from there to DontRecover at 2.
    static const EnumTable names{{"AllowMoves", 0}, {"CantMove", 1}, {"DontRecover", 2}};
    return names;
}

const EnumTable& NamesOf(Sizes)
{
    // The top value is called High and not Large. The numbers grow with the size, and None at 0 is
    // less than Small, so a comparison treats it as the smallest.
    static const EnumTable names{{"None", 0}, {"Small", 1}, {"Medium", 2}, {"High", 3}};
    return names;
}

const EnumTable& NamesOf(LinkType)
{
    // HitConfirm is 0, so a zeroed link depends on a hit. A link without a condition needs
    // NoConditions, which is 2.
    static const EnumTable names{{"HitConfirm", 0}, {"CounterMove", 1}, {"NoConditions", 2}, {"Distance", 3}};
    return names;
}

// CounterMoveType refines the CounterMove row of LinkType, as its header describes a link that
// counters a hit.
const EnumTable& NamesOf(CounterMoveType)
{
    // MoveFilter is 0, so the filter applies unless SpecificMove is chosen.
    static const EnumTable names{{"MoveFilter", 0}, {"SpecificMove", 1}};
    return names;
}

// The place of a row is not its value in this table, so an index into the list can't be used as an
// event number.
const EnumTable& NamesOf(eEventNames)
{
    // The number 2 has no row: after ReversalResponseWindow_Start at 1 comes
    // ReversalWindow_Reverse_Start at 3. From there on a row's zero-based place is one less than
    // its value, so OnPinCheck, at place 3, has the value 4. Closing the gap would renumber the
    // events after it. Starts and ends are mostly neighbours, as OnTauntStart 21 and OnTauntEnd
    // 22, but OnWeaponOFF_ALL at 27 is far from OnWeaponOFF at 19.
    static const EnumTable names{{"NONE", 0},
                                 {"ReversalResponseWindow_Start", 1},
                                 {"ReversalWindow_Reverse_Start", 3},
                                 {"OnPinCheck", 4},
                                 {"OnReverseEnd", 5},
                                 {"PinDownQTE_Start", 6},
                                 {"PinDownQTE_End", 7},
                                 {"OnSetRopeAnimation", 8},
                                 {"OnRopeAnimation_Reset", 9},
                                 {"OnForceConnectSP", 10},
                                 {"TagPlayerOut", 11},
                                 {"SetRendererVisibility", 12},
                                 {"ApplyCustomStun", 13},
                                 {"CheckGameEnd", 14},
                                 {"OnPossibleLoopBypass", 15},
                                 {"OnChargeLoop", 16},
                                 {"OnModifierObjectOFF", 17},
                                 {"OnWeaponON", 18},
                                 {"OnWeaponOFF", 19},
                                 {"OnTriggerAbility", 20},
                                 {"OnTauntStart", 21},
                                 {"OnTauntEnd", 22},
                                 {"OnTagPlayerInDone", 23},
                                 {"OnForceTagTandem", 24},
                                 {"OnTagJumbotron", 25},
                                 {"OnForceGameEnd", 26},
                                 {"OnWeaponOFF_ALL", 27},
                                 {"OnMenuOutfitOn", 28},
                                 {"OnMenuOutfitOff", 29},
                                 {"OnBigScreenShatter", 30},
                                 {"OnCharacterFadeIn", 31},
                                 {"OnCharacterFadeOut", 32},
                                 {"OnCharacterOutsideRing", 33},
                                 {"OnCharacterInsideRing", 34},
                                 {"OnCharacterScale1", 35},
                                 {"OnCharacterScale2", 36},
                                 {"OnCharacterScale3", 37},
                                 {"OnSlowMotionStart", 38},
                                 {"OnSlowMotionEnd", 39},
                                 {"OnCharacterFlatten", 40},
                                 {"OnCharacterUnflatten", 41},
                                 {"PlayCrowdSound", 42},
                                 {"MAX", 43}};
    return names;
}

const EnumTable& NamesOf(eQTEType)
{
    // There is no MAX row, so the highest value, SUBMISSION_TAPOUT at 2, has to be named where
    // code needs the end of the range.
    static const EnumTable names{{"NONE", 0}, {"PIN_DOWN", 1}, {"SUBMISSION_TAPOUT", 2}};
    return names;
}

const EnumTable& NamesOf(DamageType)
{
    // The unit decides what an amount means: 10 as Percentage is a share of something, 10 as
    // Points is a fixed amount. Percentage is 0, so it also applies to a zeroed field.
    static const EnumTable names{{"Percentage", 0}, {"Points", 1}};
    return names;
}

// The numbers of this enum have wide gaps, so the effects have to be found through the pairs and
// not by counting rows.
const EnumTable& NamesOf(eVFXName)
{
    // Weak, Medium and Heavy are 1 to 3 here but 0 to 2 in HitStrengh, because None takes the 0.
    // Casting a strength to an effect would thus show the one below: Heavy, 2 there, would become
    // Medium. The trails start at 15, the ground impacts at 300 and the ability effects at 400.
    // MAX is 524 although the last named effect is 405.
    static const EnumTable names{{"None", 0},
                                 {"Weak", 1},
                                 {"Medium", 2},
                                 {"Heavy", 3},
                                 {"Block", 4},
                                 {"FX_Trail_Normal", 15},
                                 {"FX_Trail_Heavy", 16},
                                 {"FX_Arena_Confetti", 286},
                                 {"FX_Ground_Impact_Normal", 300},
                                 {"FX_Ground_Impact_Heavy", 301},
                                 {"FX_Ground_Impact_Light", 302},
                                 {"FX_Ability_Health", 400},
                                 {"FX_Ability_Energy", 401},
                                 {"FX_Ability_Strength", 402},
                                 {"FX_Ability_Guard", 403},
                                 {"FX_Ability_Stun", 404},
                                 {"FX_Ability_Blow", 405},
                                 {"MAX", 524}};
    return names;
}

// The docks are grouped by place, and most groups have a left and a right side whose numbers are a
// fixed step apart.
const EnumTable& NamesOf(eVFXArenaDocks)
{
    // For the stage the right dock is the left one plus 4, as Stage_L2 6 and Stage_R2 10. For the
    // light rig the step is 5, because LightRig_C at 24 lies between the sides: LightRig_L1 is 20
    // and LightRig_R1 is 25. Ceiling and jumbotron list 2 before 1 on both sides, so Ceiling_L2 is
    // 13, Ceiling_L1 14, Ceiling_R2 16 and Ceiling_R1 17. Their step is 3, with the centre
    // between.
    static const EnumTable names{{"Turnbuckles", 0},
                                 {"Ramp1", 1},
                                 {"Ramp2", 2},
                                 {"Ramp3", 3},
                                 {"Ramp4", 4},
                                 {"Stage_L1", 5},
                                 {"Stage_L2", 6},
                                 {"Stage_L3", 7},
                                 {"Stage_L4", 8},
                                 {"Stage_R1", 9},
                                 {"Stage_R2", 10},
                                 {"Stage_R3", 11},
                                 {"Stage_R4", 12},
                                 {"Ceiling_L2", 13},
                                 {"Ceiling_L1", 14},
                                 {"Ceiling_C", 15},
                                 {"Ceiling_R2", 16},
                                 {"Ceiling_R1", 17},
                                 {"Stadium_L", 18},
                                 {"Stadium_R", 19},
                                 {"LightRig_L1", 20},
                                 {"LightRig_L2", 21},
                                 {"LightRig_L3", 22},
                                 {"LightRig_L4", 23},
                                 {"LightRig_C", 24},
                                 {"LightRig_R1", 25},
                                 {"LightRig_R2", 26},
                                 {"LightRig_R3", 27},
                                 {"LightRig_R4", 28},
                                 {"Jumbotron_L2", 29},
                                 {"Jumbotron_L1", 30},
                                 {"Jumbotron_C", 31},
                                 {"Jumbotron_R2", 32},
                                 {"Jumbotron_R1", 33},
                                 {"Smoke", 34},
                                 {"Ring_Up", 35},
                                 {"RingSide_L", 36},
                                 {"RingSide_R", 37},
                                 {"RingCenter", 38},
                                 {"Falling_Debris_1", 39},
                                 {"Falling_Debris_2", 40},
                                 {"Falling_Debris_3", 41},
                                 {"Falling_Debris_4", 42},
                                 {"MAX", 43}};
    return names;
}

const EnumTable& NamesOf(eRopeAnimations)
{
    // RESET is a value of its own at 1, distinct from NONE at 0. After Rope_Bounce at 3 comes MAX
    // at 549, so an array sized by MAX would be nearly empty, and a loop up to it would meet many
    // numbers without a name.
    static const EnumTable names{{"NONE", 0}, {"RESET", 1}, {"Irish_Whip", 2}, {"Rope_Bounce", 3}, {"MAX", 549}};
    return names;
}

const EnumTable& NamesOf(eModifierTypes)
{
    // The first four rows run from 0 to 3, then the numbers jump: Cage_Top is 42, Cage_Star 93 and
    // Cage_StarPanels 134. These three can't be reached by counting up from Mat_RingBreak, and a
    // number between them has no name here.
    static const EnumTable names{{"NONE", 0},      {"Table_Slam", 1}, {"Ladder_Splash", 2},     {"Mat_RingBreak", 3},
                                 {"Cage_Top", 42}, {"Cage_Star", 93}, {"Cage_StarPanels", 134}, {"MAX", 296}};
    return names;
}

const EnumTable& NamesOf(eModifierState)
{
    // EFFECT_ONLY at 7 splits the clips. Clip_1 to Clip_4 are the number plus 2, so Clip_4 is 6,
    // while Clip_5 and Clip_6 are the number plus 3, so Clip_5 is 8. Computing a state from a clip
    // number has to take account of that step, or clip 5 would give EFFECT_ONLY.
    static const EnumTable names{{"NONE", 0},   {"ENABLE", 1}, {"DISABLE", 2}, {"Clip_1", 3},
                                 {"Clip_2", 4}, {"Clip_3", 5}, {"Clip_4", 6},  {"EFFECT_ONLY", 7},
                                 {"Clip_5", 8}, {"Clip_6", 9}, {"MAX", 10}};
    return names;
}

const EnumTable& NamesOf(eModifierHelpers)
{
    // The names count from 00 and the values from 1, since None takes the 0: Mod_00 is 1 and
    // Mod_15 is 16. The number in a name has two digits, so a name built from a number below 10
    // needs a leading zero.
    static const EnumTable names{{"None", 0},    {"Mod_00", 1},  {"Mod_01", 2},  {"Mod_02", 3},  {"Mod_03", 4},
                                 {"Mod_04", 5},  {"Mod_05", 6},  {"Mod_06", 7},  {"Mod_07", 8},  {"Mod_08", 9},
                                 {"Mod_09", 10}, {"Mod_10", 11}, {"Mod_11", 12}, {"Mod_12", 13}, {"Mod_13", 14},
                                 {"Mod_14", 15}, {"Mod_15", 16}};
    return names;
}

const EnumTable& NamesOf(eWeaponHelpers)
{
    // The same shift by one applies as for the modifiers: Wea_00 is 1 and Wea_10 is 11. This list
    // ends earlier, so 12 is a helper in eModifierHelpers but has no row here.
    static const EnumTable names{{"None", 0},   {"Wea_00", 1}, {"Wea_01", 2},  {"Wea_02", 3},
                                 {"Wea_03", 4}, {"Wea_04", 5}, {"Wea_05", 6},  {"Wea_06", 7},
                                 {"Wea_07", 8}, {"Wea_08", 9}, {"Wea_09", 10}, {"Wea_10", 11}};
    return names;
}

const EnumTable& NamesOf(eVOAudioSource)
{
    // The names count from 1 and the values from 0, so VOICE_COMM1 is 0 and a zeroed source reads
    // as the first voice.
    static const EnumTable names{{"VOICE_COMM1", 0}, {"VOICE_COMM2", 1}};
    return names;
}

const EnumTable& NamesOf(eVOPlayStages)
{
    // The values are not bits, though one row combines two others: MODIFIERS is 2 and WEAPONS is
    // 3, but MODIFIERS_AND_WEAPONS is 4. Joining 2 and 3 with a bitwise or gives 3, which is
    // WEAPONS alone. ALL is 0, so it can't be found with a mask either.
    static const EnumTable names{
        {"ALL", 0}, {"NORMAL", 1}, {"MODIFIERS", 2}, {"WEAPONS", 3}, {"MODIFIERS_AND_WEAPONS", 4}};
    return names;
}

const EnumTable& NamesOf(eRopeControllerType)
{
    // MAX equals the number of real kinds, 2, because they start at 0 and have no gap.
    static const EnumTable names{{"ROPES_DEFAULT", 0}, {"ROPES_DENSE", 1}, {"MAX", 2}};
    return names;
}
