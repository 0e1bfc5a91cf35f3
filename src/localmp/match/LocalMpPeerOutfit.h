// The outfit that a fighter wears on the owner's device, if this device knows it and it fits the fighter.
#pragma once

#include "items/kinds/eCharOutFitIDs.h"

class CharacterDetails;

namespace LocalMpProtocol {
struct FighterSpec;
}

class LocalMpPeerOutfit
{
public:
    /// The outfit that the fighter wears; None if the other device has sent no valid one.
    static eCharOutFitIDs Resolve(const LocalMpProtocol::FighterSpec& spec);
    /// Returns the outfit that the fighter wears from now on; None if the fighter keeps the standard look.
    static eCharOutFitIDs Apply(CharacterDetails& details, const LocalMpProtocol::FighterSpec& spec);
};
