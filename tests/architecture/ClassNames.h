// Classes that are defined twice in one namespace, and those whose methods lie in another folder of src than they do.
// The linker would merge the first without a word, and one of them would run the other's functions; the second bind a
// lower folder to a higher one, though no include tells.
#pragma once

#include "architecture/SourceTree.h"

/// "Timer: src/core/Timer.h, src/shop/Timer.h", for every such name among files that one program may link.
std::vector<std::string> NamesDefinedTwice(const SourceTree& sources);
/// "src/fight/Hit.cpp defines Warehouse::Open of src/roster/Warehouse.h", for every such method.
std::vector<std::string> MethodsDefinedElsewhere(const SourceTree& sources);
