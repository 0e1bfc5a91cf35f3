// How often a kind of material was used on a wrestler, and how often that is possible.
#pragma once

#include "items/eItemCategory.h"

#include <algorithm>

class CharacterDetails;

struct MaterialUse
{
    int applied = 0;
    int most = 0;

    /// Returns how often the material was used on the wrestler; empty for materials that aren't used on wrestlers.
    static MaterialUse Of(const CharacterDetails& who, eItemCategory material);

    int UsesLeft() const { return std::max(most - applied, 0); }
    /// Returns which part of the possible uses is used up after `more` further ones, from 0 to 1.
    float UsedPart(int more = 0) const
    {
        return most > 0 ? std::clamp(static_cast<float>(applied + more) / static_cast<float>(most), 0.0f, 1.0f) : 1.0f;
    }
};
