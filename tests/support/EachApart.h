// Runs each test in its own process, so that no test affects the next one, and a crash ends only one. The processes are
// forked from this one, which saves the start of the program, by far the longest part of most tests.
#pragma once

#include <optional>

namespace EachApart {

/// Runs all tests and returns their common exit code. Nothing if the caller has to run its tests itself, because there
/// is only one, or because this is the process of a single test.
std::optional<int> Run();

}
