/*
 * Replaces the global operator new and delete with malloc and free, and counts each call of new in
 * an atomic that all threads share.
 */
#include "Allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

static std::atomic<long> g_count = 0;

long CountAllocations() { return g_count; }

void* operator new(size_t size)
{
    g_count.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
