// The price lists that ship with the game, one for each platform and form.
#pragma once

#include <string>
#include <string_view>

namespace PackagedPrices {

/// Empty when there is none.
std::string Read(std::string_view form);

}
