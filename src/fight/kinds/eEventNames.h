// The events that a move can call at one of its frames.
#pragma once

#include "engine/base/NamedEnum.h"

// Numbers the events so that a move's frame can refer to one. Counting restarts at
// ReversalWindow_Reverse_Start, which is 3, so 2 names no event, OnPinCheck is 4 and
// PlayCrowdSound is 42. A new name placed before MAX gets 43 and leaves the earlier numbers as
// they are.
NAMED_ENUM(eEventNames, NONE, ReversalResponseWindow_Start, ReversalWindow_Reverse_Start = 3, OnPinCheck, OnReverseEnd,
           PinDownQTE_Start, PinDownQTE_End, OnSetRopeAnimation, OnRopeAnimation_Reset, OnForceConnectSP, TagPlayerOut,
           SetRendererVisibility, ApplyCustomStun, CheckGameEnd, OnPossibleLoopBypass, OnChargeLoop,
           OnModifierObjectOFF, OnWeaponON, OnWeaponOFF, OnTriggerAbility, OnTauntStart, OnTauntEnd, OnTagPlayerInDone,
           OnForceTagTandem, OnTagJumbotron, OnForceGameEnd, OnWeaponOFF_ALL, OnMenuOutfitOn, OnMenuOutfitOff,
           OnBigScreenShatter, OnCharacterFadeIn, OnCharacterFadeOut, OnCharacterOutsideRing, OnCharacterInsideRing,
           OnCharacterScale1, OnCharacterScale2, OnCharacterScale3, OnSlowMotionStart, OnSlowMotionEnd,
           OnCharacterFlatten, OnCharacterUnflatten, PlayCrowdSound, MAX)
