// What players write in the chat, as others may read it.
#pragma once

#include <string>

namespace ChatText {

/// One plain line, where rude words and web addresses are covered.
std::string Clean(const std::string& typed);

}
