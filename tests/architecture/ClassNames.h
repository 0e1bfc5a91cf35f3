// Finds classes that are defined twice in one namespace, and methods that are defined in another folder of src than
// their class. The linker would merge two such classes silently, so that one would run the other's functions; a
// misplaced method would make a lower folder depend on a higher one without any include.
#pragma once

#include "architecture/SourceTree.h"

/// One line for each name that is defined twice in files of the same program: "Timer: src/core/Timer.h,
/// src/shop/Timer.h".
std::vector<std::string> NamesDefinedTwice(const SourceTree& sources);
/// One line for each misplaced method: "src/fight/Hit.cpp defines Warehouse::Open of src/roster/Warehouse.h".
std::vector<std::string> MethodsDefinedElsewhere(const SourceTree& sources);
