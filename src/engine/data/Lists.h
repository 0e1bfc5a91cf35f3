// Names and amounts that stand in a row.
#pragma once

#include <string>
#include <vector>

namespace Texts {

/// With the comma of the player's language between them.
std::string Listed(const std::vector<std::string>& parts);

}
