// What a player reads after a lost match: how it ended, and what would have helped most, by the fight's own counts.
#pragma once

#include <string>

namespace DefeatAdvice {

std::string Text();

}
