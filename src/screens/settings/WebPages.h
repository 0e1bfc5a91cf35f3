// The game's own pages of the web, by the names of the buttons that lead there.
#pragma once

#include <string>
#include <string_view>

namespace WebPages {

/// Empty where there is none that is safe to open.
std::string AddressOf(std::string_view page);

}
