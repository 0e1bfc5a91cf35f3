// Runs each test in its own process, so that no test affects the next one, and a crash ends only one. The processes are
// forked from this one, which saves the start of the program, by far the longest part of most tests.
#pragma once

#include <optional>

namespace EachApart {

/// Runs all tests and returns their common exit code. Absent if it has run none, because there is only one test, or
/// because this already is the process of a single test: then the caller must run it.
std::optional<int> Run();

}
