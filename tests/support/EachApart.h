// Runs each test in a process of its own: nothing that one leaves behind reaches the next, and a crash ends only one.
// The processes are forked from this one, which saves them the start of a program, by far the longest part of most
// tests.
#pragma once

#include <optional>

namespace EachApart {

/// The exit code for all of them. Nothing where the caller runs its tests itself: it has but one, or is the process of
/// one.
std::optional<int> Run();

}
