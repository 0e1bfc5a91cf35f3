// Who meets whom where nobody has chosen: two of the roster by lot, both men or both women.
#pragma once

#include "fight/flow/eMatchType.h"

#include <array>
#include <string>

namespace Pairing {

/// Whom a developer wants to see, and how they fight.
inline std::array<std::string, 2> wanted;
inline eMatchType rules = eMatchType::STANDARD;

/// Names that are there stay.
std::array<std::string, 2> Draw(std::array<std::string, 2> chosen = wanted);

}
