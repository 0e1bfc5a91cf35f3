// Thrown when an absent reference is used. Caught where a failure should end only one action, routine or step.
#pragma once

#include <stdexcept>

class Missing : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// Names the type in the message; out of line so that the checks stay small where they are made.
[[noreturn]] void ThrowMissing(const char* typeName);
