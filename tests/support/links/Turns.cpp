/*
 * Keeps two processes in step through a pair of atomic frame counts in a file that both map. Pass
 * raises the own count and sleeps until the other one has caught up. At count 6, the first game
 * waits for the other's 6, but the second waits for 7, so they alternate.
 */
#include "support/links/Turns.h"

#include "engine/net/ThreadPool.h"

#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <limits>
#include <new>
#include <sys/mman.h>
#include <thread>
#include <unistd.h>

// Frame count of a game that isn't running, so that the other one needn't wait for it.
constexpr int64_t isAway = std::numeric_limits<int64_t>::max();

/// Memory that both processes share.
static void* Share(const std::string& path, size_t size)
{
    const int file = open(path.c_str(), O_RDWR | O_CREAT, 0600);
    if (file < 0 || ftruncate(file, static_cast<off_t>(size)) != 0) std::abort();
    void* memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    close(file);
    if (memory == MAP_FAILED) std::abort();
    return memory;
}

Turns::Turns(const std::string& path, bool isFirst)
    : m_frames(static_cast<Frames*>(Share(path, sizeof(Frames)))), m_isFirst(isFirst),
      m_own(m_frames->of[isFirst ? 0 : 1]), m_others(m_frames->of[isFirst ? 1 : 0])
{
    if (isFirst) m_others = isAway;
}

Turns::~Turns() { munmap(m_frames, sizeof(Frames)); }

void Turns::Expect(std::function<bool()> hasEnded)
{
    m_hasOtherEnded = std::move(hasEnded);
    // Replaces isAway with the current count, so the other game starts level with this one however
    // many frames it ran alone.
    m_others = m_own.load();
}

void Turns::Pass()
{
    // Must come before the count is raised, which lets the other game run.
    ThreadPool::WaitUntilIdle();
    ++m_own;
    while (m_others < m_own + (m_isFirst ? 0 : 1)) {
        if (m_isFirst && m_hasOtherEnded()) m_others = isAway;
        std::this_thread::sleep_for(std::chrono::microseconds(50));
    }
}
