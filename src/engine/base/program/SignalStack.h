// A thread that has used up its stack, by endless recursion for example, has no room left on it to report its crash. With
// such an object at its start it has another stack for that.
#pragma once

#include <memory>

class SignalStack
{
public:
    /// For the current thread, unless it has one, as a sanitizer gives to each.
    SignalStack();
    ~SignalStack();
    SignalStack(const SignalStack&) = delete;
    SignalStack& operator=(const SignalStack&) = delete;

private:
    std::unique_ptr<char[]> m_memory; // null where the thread had one
};
