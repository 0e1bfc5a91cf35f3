// One objective of a drill, for example three taps that hit. It is defined in the catalogue of drills.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>
#include <vector>

class Fields;

NAMED_ENUM(ObjectiveType,
           TapCount,            // hits with a tap
           SwipeCount,          // hits with a swipe
           ChargeCount,         // hits with a charge
           BlockCount,          // blocked hits
           DodgeCount,          // dodged hits
           FillEnergyBar,       // collect as much energy as the drill's special costs
           SpecialCount,        // hits with a special that specialTierGate allows
           ReverseSpecialCount, // the opponent's specials that the player has reversed
           TauntCount,          // taunts that the player has begun
           // like SpecialCount, but hits only count after the player has reached the drill's objective of the kind
           // TauntCount
           SpecialAfterTaunt,
           QTEAutoTrigger,          // the player needn't do anything: the objective is reached at once
           QTEEscape,               // escape from a pin or a hold
           TagSuccess,              // let the partner come in
           DealDamage,              // a certain amount of damage
           DamageToHealthThreshold, // the opponent's health is down to this percentage
           PinOpponent,             // a successful pin, which the player decides at the pin's meter
           SubmitOpponent           // make the opponent give up by a hold
)
/// Which specials count for the objective. The player can't press others.
NAMED_ENUM(SpecialTierGate, Any, SP1Only, SP3Only)
/// The mistakes by which the player can fail in a drill.
NAMED_ENUM(FailReason, MissedInput, WrongInput, TimeExpired, WrongMoveType, HitReceived, ComboDropped)

struct FeedbackEntry
{
    FailReason reason = FailReason::MissedInput;
    std::string feedback; // what the player is told about the mistake, if feedbackKey has no text
    std::string feedbackKey;

    void Describe(Fields& f);
    /// Returns the text of the first entry for this reason; empty if there is none.
    static std::string Find(const std::vector<FeedbackEntry>& entries, FailReason reason);
};

struct ObjectiveDef
{
    std::string description; // description of the objective, if descriptionKey has no text
    std::string descriptionKey;
    ObjectiveType type = ObjectiveType::TapCount;
    int targetCount = 1; // number of repetitions; for DealDamage the damage, for DamageToHealthThreshold the percentage
    SpecialTierGate specialTierGate = SpecialTierGate::Any;
    // true: the player has to earn the energy in the fight; false: the player starts with full energy
    bool energyAutoRefillDisabled = false;
    bool blockPlayerInput = false;              // whether the player can only watch
    bool unblockInputOnOpponentSpecial = false; // whether the player can act again once the opponent begins a special
    bool disableOpponentAI = false;
    std::vector<FeedbackEntry> feedbackMap;

    void Describe(Fields& f);
    /// Returns the description of the objective that the player reads. Placeholders in it are left empty.
    std::string GetDescription() const;
    std::string GetFeedback(FailReason reason) const { return FeedbackEntry::Find(feedbackMap, reason); }
};
