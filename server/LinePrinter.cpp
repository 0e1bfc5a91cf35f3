#include "server/LinePrinter.h"

#include "engine/net/ThreadPool.h"

#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <string_view>
#include <unistd.h>

struct LinePrinter::State
{
    std::mutex lock;
    std::condition_variable hasChanged;
    std::deque<std::string> lines; // lines that wait; the first one is being written
    bool isOver = false;

    void WriteAll(int file);
};

/// Writes a text to a file. If the terminal is closed or nobody reads the pipe any more, the rest of the text is
/// dropped.
static void Write(int file, std::string_view text)
{
    while (!text.empty()) {
        const ssize_t count = write(file, text.data(), text.size());
        if (count < 0 && errno != EINTR) return;
        if (count > 0) text.remove_prefix(static_cast<size_t>(count));
    }
}

void LinePrinter::State::WriteAll(int file)
{
    std::unique_lock guard(lock);
    while (true) {
        hasChanged.wait(guard, [&] { return isOver || !lines.empty(); });
        if (lines.empty()) return;
        // a reference is enough, since it stays valid while other threads add lines
        const std::string& line = lines.front();
        guard.unlock();
        Write(file, line);
        guard.lock();
        lines.pop_front();
        hasChanged.notify_all();
    }
}

LinePrinter::LinePrinter(int file) : m_state(std::make_shared<State>())
{
    ThreadPool::RunApart([state = m_state, file] { state->WriteAll(file); });
}

LinePrinter::~LinePrinter()
{
    std::unique_lock guard(m_state->lock);
    m_state->isOver = true;
    m_state->hasChanged.notify_all();
    m_state->hasChanged.wait_for(guard, std::chrono::seconds(1), [&] { return m_state->lines.empty(); });
}

void LinePrinter::Print(std::string line)
{
    const std::lock_guard guard(m_state->lock);
    if (m_state->lines.size() >= mostWaiting) return;
    m_state->lines.push_back(std::move(line) + "\n");
    m_state->hasChanged.notify_all();
}
