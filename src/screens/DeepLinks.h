// Addresses that lead to some place in the game: zplkravix://STORE//PACK_1.
#pragma once

#include <string>

namespace DeepLinks {

void Follow(const std::string& link);

}
