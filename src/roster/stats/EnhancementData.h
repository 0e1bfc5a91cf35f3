// A change of fighters' numbers that applies to a single fight only.
#pragma once

#include "roster/kinds/eEnhancementPlayer.h"
#include "roster/kinds/eEnhancementType.h"

class Fields;

struct EnhancementData
{
    eEnhancementType enhancementType = eEnhancementType::NONE;
    float value = 1.0f; // factor for the number that the change applies to
    eEnhancementPlayer playerType = eEnhancementPlayer::BOTH;

    bool operator==(const EnhancementData&) const = default;
    bool IsFor(eEnhancementPlayer side) const { return playerType == eEnhancementPlayer::BOTH || playerType == side; }
    void Describe(Fields& f);
};
