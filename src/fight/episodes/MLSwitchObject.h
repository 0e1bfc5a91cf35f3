// When a learned agent takes over from the rules, or gives back: a fight's list of switches, each with what it waits
// for. Belongs to the fight's record, which keeps its packed text.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>
#include <vector>

class Fields;
class PackedText;

/// Who chooses the computer's buttons.
NAMED_ENUM(eAI_Type,
           TindraRandomAI, // the rules
           BalancedML, AggresiveML, DefensiveML)

NAMED_ENUM(eMLTrigger, Start,
           AI_HealthPercentage, // below the value
           Time,                // later than so many seconds
           RatingDifference,    // of the teams, above the value
           MAX                  // never: it has switched
)

struct SwitchObject
{
    eAI_Type SelectAI = eAI_Type::TindraRandomAI;
    eMLTrigger SelectTrigger = eMLTrigger::Start;
    int Value = 0;

    std::string Pack() const;
    /// What the text lacks stays as it was.
    void Load(const std::string& data);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct MLSwitchObject
{
    std::vector<SwitchObject> SwitchList;
    float parryPercentage = 0.3f;
    // How long the agent lets himself be struck or blocks before he parries, in seconds; both 0: for ever.
    float antiSpamMinTime = 0.0f;
    float antiSpamMaxTime = 0.0f;

    std::string Pack() const;
    /// In place of all that it had. An empty text changes nothing.
    void Load(const std::string& data);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
