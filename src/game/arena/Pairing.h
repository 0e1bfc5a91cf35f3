// Who meets whom where nobody has chosen: by lot from the roster, the first two of them both men or both women.
#pragma once

#include "fight/kinds/eMatchType.h"

#include <array>
#include <string>
#include <vector>

namespace Pairing {

/// By their names. Whoever stands behind the first one waits for a tag.
using Teams = std::array<std::vector<std::string>, 2>;

/// Whom a developer wants to see, and how they fight.
inline Teams wanted;
inline int teamSize = 1;
inline eMatchType rules = eMatchType::STANDARD;
inline bool isForTitle = false;

/// The first name that no wrestler has. Empty where all have one.
std::string FindUnknown(const Teams& chosen);

/// Names that are there stay, and others fill the teams.
Teams Draw(Teams chosen = wanted);

}
