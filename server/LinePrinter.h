// Lines for whoever runs the servers. A thread writes them, so that no player waits for a terminal that is held (Ctrl+S)
// or that nobody reads.
#pragma once

#include <memory>
#include <string>

class LinePrinter
{
public:
    static constexpr size_t mostWaiting = 1000;

    /// Writes to an open file, which may be a terminal or a pipe.
    explicit LinePrinter(int file);
    /// Gives up lines that the file doesn't take within a second.
    ~LinePrinter();
    LinePrinter(const LinePrinter&) = delete;
    LinePrinter& operator=(const LinePrinter&) = delete;

    /// Returns at once, from any thread. A line is dropped while too many others wait.
    void Print(std::string line);

private:
    struct State;
    std::shared_ptr<State> m_state; // the thread outlives the printer where the file holds it
};
