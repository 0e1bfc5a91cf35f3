// The teams for fights that nobody has chosen: drawn from the roster, with first members of the same gender.
#pragma once

#include "fight/kinds/eMatchType.h"

#include <array>
#include <string>
#include <vector>

namespace Pairing {

/// Names of the wrestlers. All but the first one of a team wait for a tag.
using Teams = std::array<std::vector<std::string>, 2>;

/// The teams that a developer has chosen, and the kind of fight.
inline Teams wanted;
inline int teamSize = 1;
inline eMatchType rules = eMatchType::STANDARD;
inline bool isForTitle = false;
inline int arena = 0; // number of the arena, from 1 to 13; 0: it depends on the wrestlers

/// The first name that belongs to no wrestler; empty if all names exist.
std::string FindUnknown(const Teams& chosen);
std::vector<std::string> AllNames();

/// Keeps the chosen names and fills the teams at random.
Teams Draw(Teams chosen = wanted);

}
