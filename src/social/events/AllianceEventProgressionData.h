// The player's way through an event that the members of his alliance play together.
//
// At rest: event sets with their battle groups, and targets that all bring down together. Until then everybody crosses
// the event's map by himself.
#pragma once

#include "modes/events/PvEProgressionData.h"

class AllianceEventProgressionData : public PvEProgressionData
{
public:
    using PvEProgressionData::PvEProgressionData;

    /// The sets as other members know them.
    void LoadEventSets(const std::string& text) {}
};
