// Who meets whom where nobody has chosen: two of the roster by lot, both men or both women.
#pragma once

#include <array>
#include <string>

namespace Pairing {

/// Whom a developer wants to see.
inline std::array<std::string, 2> wanted;

/// Names that are there stay.
std::array<std::string, 2> Draw(std::array<std::string, 2> chosen = wanted);

}
