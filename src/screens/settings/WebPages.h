// The addresses of the game's web pages, by the names of the buttons that lead there.
#pragma once

#include <string>
#include <string_view>

namespace WebPages {

/// Returns the address of the page to which the button with this name leads. Empty if there is none, or if the address
/// isn't safe to open.
std::string AddressOf(std::string_view page);

}
