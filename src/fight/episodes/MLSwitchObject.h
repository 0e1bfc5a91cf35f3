// When a trained neural network takes over the computer's decisions from its written rules, or gives them back: a
// fight's list of switches with their conditions. Belongs to the fight's record, which saves it as packed text.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>
#include <vector>

class Fields;
class PackedText;

/// What chooses the computer's buttons.
NAMED_ENUM(eAI_Type,
           TindraRandomAI, // rules, without a learned agent
           BalancedML, AggresiveML, DefensiveML)

NAMED_ENUM(eMLTrigger, Start,
           AI_HealthPercentage, // the health of the computer's fighter is below the switch's value
           Time,                // the fight has lasted longer than the value, in seconds
           RatingDifference,    // the ratings of the two teams differ by more than the value, whichever is higher
           MAX                  // no condition any more: the switch has done its work and is out of use
)

struct SwitchObject
{
    eAI_Type SelectAI = eAI_Type::TindraRandomAI;
    eMLTrigger SelectTrigger = eMLTrigger::Start;
    int Value = 0;

    std::string Pack() const;
    /// Reads a switch from a text. Values that the text lacks stay unchanged.
    void Load(const std::string& data);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct MLSwitchObject
{
    std::vector<SwitchObject> SwitchList;
    float parryPercentage = 0.3f;
    // The computer's fighter parries after it has been hit, or has had to block hits, for so many seconds without a
    // pause. The time is drawn between these two numbers; both 0: it never parries for this reason.
    float antiSpamMinTime = 0.0f;
    float antiSpamMaxTime = 0.0f;

    std::string Pack() const;
    /// Replaces all switches by those in the text. An empty text changes nothing.
    void Load(const std::string& data);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
