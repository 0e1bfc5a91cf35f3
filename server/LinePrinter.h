// Prints lines for the operator of the servers. A separate thread writes them, so that players needn't wait for a
// terminal that is paused (Ctrl+S) or that nobody reads.
#pragma once

#include <memory>
#include <string>

class LinePrinter
{
public:
    static constexpr size_t mostWaiting = 1000;

    /// Writes to an open file, which may be a terminal or a pipe.
    explicit LinePrinter(int file);
    /// Drops lines that can't be written within a second.
    ~LinePrinter();
    LinePrinter(const LinePrinter&) = delete;
    LinePrinter& operator=(const LinePrinter&) = delete;

    /// Returns at once, from any thread. A line is dropped while too many others wait.
    void Print(std::string line);

private:
    struct State;
    std::shared_ptr<State> m_state; // shared with the thread, which may outlive the printer if the file blocks
};
