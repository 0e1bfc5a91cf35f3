// A thread that has used up its stack, by endless recursion for example, has no room left on it to report its crash. A
// thread that creates a SignalStack at its start has a second stack for the report.
#pragma once

#include <memory>

class SignalStack
{
public:
    /// Gives the current thread a second stack, unless it already has one, as with a sanitizer.
    SignalStack();
    ~SignalStack();
    SignalStack(const SignalStack&) = delete;
    SignalStack& operator=(const SignalStack&) = delete;

private:
    std::unique_ptr<char[]> m_memory; // null if the thread already had a second stack
};
