// Where the program is right now: one function a line, the innermost first. For developers' notes.
#pragma once

#include <string>

std::string CallStack();
