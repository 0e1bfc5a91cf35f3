// The addresses of the game's web pages, by the names of the buttons that lead there.
#pragma once

#include <string>
#include <string_view>

namespace WebPages {

/// Empty if there is no page, or if its address isn't safe to open.
std::string AddressOf(std::string_view page);

}
