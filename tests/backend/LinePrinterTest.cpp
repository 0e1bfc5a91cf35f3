/*
 * Checks that a printer whose pipe is full doesn't hold up its caller, keeps the earliest lines in
 * order, and prints again once somebody reads.
 */
#include "server/LinePrinter.h"

#include "engine/data/Text.h"

#include <array>
#include <gmock/gmock.h>
#include <optional>
#include <unistd.h>

// Blocks until `expected` has come, or the pipe ends or fails. The result may go on beyond
// `expected`, since a read takes whatever is there.
static std::string ReadUntil(int file, const std::string& expected)
{
    std::string read;
    std::array<char, 4096> bytes{};
    while (!Text::Contains(read, expected)) {
        const ssize_t count = ::read(file, bytes.data(), bytes.size());
        if (count <= 0) break;
        read.append(bytes.data(), static_cast<size_t>(count));
    }
    return read;
}

TEST(LinePrinter, KeepsNobodyWaitingWhileNobodyReads)
{
    std::array<int, 2> pipe{}; // nobody reads from the pipe, so it is full after 64 KB
    ASSERT_EQ(::pipe(pipe.data()), 0);
    const std::string rest(500, 'x');
    std::optional<LinePrinter> printer(pipe[1]);
    std::string first;
    for (size_t i = 0; i < 5 * LinePrinter::mostWaiting; ++i) {
        const std::string line = std::to_string(i) + rest;
        if (i < LinePrinter::mostWaiting) first += line + "\n";
        printer->Print(line);
    }
    std::string read = ReadUntil(pipe[0], "\n999" + rest + "\n");
    EXPECT_THAT(read, testing::StartsWith(first));
    printer->Print("read again");
    read += ReadUntil(pipe[0], "read again\n");
    EXPECT_THAT(read, testing::EndsWith("\nread again\n"));

    for (size_t i = 0; i < LinePrinter::mostWaiting; ++i) printer->Print(rest);
    printer.reset();
    close(pipe[0]); // lets the printer's thread end, which still waits to write
}
