// The price lists that are shipped with the game, one for each platform and format.
#pragma once

#include <string>
#include <string_view>

namespace PackagedPrices {

/// Returns the price list in this format; empty if there is none.
std::string Read(std::string_view form);

}
