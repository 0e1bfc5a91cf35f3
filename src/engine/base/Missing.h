// Thrown when an absent reference is used. Caught where a failure should end only one action, routine or step.
#pragma once

#include <stdexcept>

class Missing : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// Throws Missing with the type's name. It is a function of its own, so that the checks that call it stay small.
[[noreturn]] void ThrowMissing(const char* typeName);
