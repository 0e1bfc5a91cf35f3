// Where the program is right now, the innermost function first. For developers' notes.
#pragma once

#include <string>
#include <vector>

/// Names of the running functions, such as "Crowd::Cheer(float)". Inlined functions are missing.
std::vector<std::string> CallingFunctions();
/// The running functions, one a line.
std::string CallStack();
/// The name of the function that begins at `address`; empty if it has none.
std::string FunctionAt(const void* address);
