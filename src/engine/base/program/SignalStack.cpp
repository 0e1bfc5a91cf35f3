/*
 * Lends the calling thread a heap block as its alternate signal stack. Constructor and destructor
 * must run on the same thread, since sigaltstack sets it per thread.
 */
#include "engine/base/program/SignalStack.h"

#include <csignal>

SignalStack::SignalStack()
{
    constexpr size_t size = 64 * 1024;
    stack_t current = {};
    sigaltstack(nullptr, &current);
    if (!(current.ss_flags & SS_DISABLE)) return;
    m_memory = std::make_unique_for_overwrite<char[]>(size);
    const stack_t stack = {.ss_sp = m_memory.get(), .ss_flags = 0, .ss_size = size};
    sigaltstack(&stack, nullptr);
}

SignalStack::~SignalStack()
{
    const stack_t none = {.ss_sp = nullptr, .ss_flags = SS_DISABLE, .ss_size = 0};
    // Switched off before m_memory is freed, or signal handlers could run on freed memory.
    if (m_memory) sigaltstack(&none, nullptr);
}
