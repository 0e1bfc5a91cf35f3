// One thing that a drill asks for, such as three taps that hit. Written in the catalogue of drills.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>
#include <vector>

class Fields;

NAMED_ENUM(ObjectiveType,
           TapCount,                // hits with a tap
           SwipeCount,              // with a swipe
           ChargeCount,             // with a charge
           BlockCount,              // blocked hits
           DodgeCount,              // hits that he has dodged
           FillEnergyBar,           // as much energy as the special costs that the drill is about
           SpecialCount,            // hits with a special that specialTierGate allows
           ReverseSpecialCount,     // specials of the opponent that he has turned round
           TauntCount,              // taunts begun
           SpecialAfterTaunt,       // as SpecialCount, once an earlier TauntCount of the drill has seen a taunt
           QTEAutoTrigger,          // nothing: it passes at once
           QTEEscape,               // he gets out of a pin or a hold
           TagSuccess,              // his partner has come in
           DealDamage,              // so much of it
           DamageToHealthThreshold, // the opponent has so many percent left
           PinOpponent,             // a pin by the meter
           SubmitOpponent           // a hold that makes him give up
)
/// Which specials count and can be pressed.
NAMED_ENUM(SpecialTierGate, Any, SP1Only, SP3Only)
/// Why a drill was lost.
NAMED_ENUM(FailReason, MissedInput, WrongInput, TimeExpired, WrongMoveType, HitReceived, ComboDropped)

struct FeedbackEntry
{
    FailReason reason = FailReason::MissedInput;
    std::string feedback; // where feedbackKey has no text
    std::string feedbackKey;

    void Describe(Fields& f);
    /// What the first entry for that reason says; empty without one.
    static std::string Find(const std::vector<FeedbackEntry>& entries, FailReason reason);
};

struct ObjectiveDef
{
    std::string description; // where descriptionKey has no text
    std::string descriptionKey;
    ObjectiveType type = ObjectiveType::TapCount;
    int targetCount = 1; // how often; of DealDamage the damage, of DamageToHealthThreshold the percents
    SpecialTierGate specialTierGate = SpecialTierGate::Any;
    bool energyAutoRefillDisabled = false;      // otherwise he begins with all of it
    bool blockPlayerInput = false;              // he can only watch
    bool unblockInputOnOpponentSpecial = false; // until the opponent begins a special
    bool disableOpponentAI = false;
    std::vector<FeedbackEntry> feedbackMap;

    void Describe(Fields& f);
    /// What the player reads. Whatever it has places for stays empty.
    std::string GetDescription() const;
    std::string GetFeedback(FailReason reason) const { return FeedbackEntry::Find(feedbackMap, reason); }
};
