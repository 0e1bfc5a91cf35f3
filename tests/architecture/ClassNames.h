// Classes that are defined twice in one namespace. The linker would merge them without a word, and one of them would
// run the other's functions.
#pragma once

#include "architecture/SourceTree.h"

/// "Timer: src/core/Timer.h, src/shop/Timer.h", for every such name among files that one program may link.
std::vector<std::string> NamesDefinedTwice(const SourceTree& sources);
