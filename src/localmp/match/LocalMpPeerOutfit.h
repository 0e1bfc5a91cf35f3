// What a fighter wears on his own device, where this one knows it and it fits him.
#pragma once

#include "items/kinds/eCharOutFitIDs.h"

class CharacterDetails;

namespace LocalMpProtocol {
struct FighterSpec;
}

class LocalMpPeerOutfit
{
public:
    /// None for anything that isn't an outfit.
    static eCharOutFitIDs Resolve(const LocalMpProtocol::FighterSpec& spec);
    /// What he wears from now on; None where he keeps his own look.
    static eCharOutFitIDs Apply(CharacterDetails& details, const LocalMpProtocol::FighterSpec& spec);
};
