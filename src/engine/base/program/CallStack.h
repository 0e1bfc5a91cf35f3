// Where the program is right now, the innermost function first. For developers' notes.
#pragma once

#include <string>
#include <vector>

/// Such as "Crowd::Cheer(float)"; functions that the compiler melted into others are missing.
std::vector<std::string> CallingFunctions();
/// The calls that are running, one a line.
std::string CallStack();
/// Of the function that begins there; empty when there is none with a name.
std::string FunctionAt(const void* address);
