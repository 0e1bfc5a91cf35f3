/*
 * Forks a child that prints the list of tests into a temporary file, reads the names from it, and
 * then forks one child after another, one for each name. Each of these children narrows the filter
 * to its own test and leaves Run without a value, so that the caller goes on to run that test. The
 * parent stays in the loop, waits for each child before it forks the next, and makes the common
 * exit code from how they ended.
 */
#include "support/EachApart.h"

#include "engine/data/Text.h"

#include <cstdio>
#include <cstring>
#include <fstream>
#include <gtest/gtest.h>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

/// Returns the list of this program's tests, as the option --gtest_list_tests prints it.
static std::string ListOfTests()
{
    // Text still in the buffers would be copied into the child by fork() and printed a second time
    // when the child flushes them.
    std::fflush(nullptr);
    std::FILE* list = std::tmpfile();
    const pid_t child = fork();
    if (child == 0) {
        dup2(fileno(list), STDOUT_FILENO);
        GTEST_FLAG_SET(list_tests, true);
        const int code = RUN_ALL_TESTS();
        std::fflush(nullptr);
        _exit(code);
    }
    waitpid(child, nullptr, 0);
    // Parent and child share one position in the file, which is at the end once the child has
    // written.
    std::rewind(list);
    std::string text;
    char part[4096];
    while (size_t size = std::fread(part, 1, sizeof part, list)) text.append(part, size);
    std::fclose(list);
    return text;
}

/// Names of the tests that the program's filter admits, as "Suite.Case".
static std::vector<std::string> ChosenTests()
{
    std::vector<std::string> tests;
    std::string suite;
    for (std::string line : Text::Lines(ListOfTests())) {
        // Without a parameter, find() gives npos, which min() turns into the line's size, so
        // nothing is removed. "  Case/0  # GetParam() = 5" becomes "  Case/0".
        line.erase(std::min(line.find("  #"), line.size())); // removes the value of the test's parameter
        if (!line.starts_with("  "))
            suite = line;
        else if (std::string test = suite + line.substr(2);
                 test.find("DISABLED_") == std::string::npos || GTEST_FLAG_GET(also_run_disabled_tests))
            tests.push_back(test);
    }
    return tests;
}

static bool IsDebugged()
{
    // The line reads "TracerPid:", a tab and the debugger's process number, which is 0 if there is
    // none.
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("TracerPid:")) return !line.ends_with("\t0");
    return false;
}

static std::string HowItEnded(int status)
{
    if (WIFSIGNALED(status)) return std::string("was ended: ") + strsignal(WTERMSIG(status));
    return status == 0 ? "" : "failed";
}

std::optional<int> EachApart::Run()
{
    if (GTEST_FLAG_GET(list_tests)) return std::nullopt;
    const std::vector<std::string> tests = ChosenTests();
    if (tests.size() < 2) return std::nullopt;
    if (IsDebugged()) std::puts("Breakpoints stop no test, since each has a process of its own. Debug a single one.");
    std::string failures;
    for (const std::string& test : tests) {
        std::fflush(nullptr);
        const pid_t child = fork();
        if (child == 0) {
            // The child leaves the loop here, so it never forks the tests that follow.
            GTEST_FLAG_SET(filter, test);
            return std::nullopt;
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (std::string how = HowItEnded(status); !how.empty()) failures += test + " " + how + "\n";
    }
    std::printf("%s%zu tests ran\n", failures.c_str(), tests.size());
    return failures.empty() ? 0 : 1;
}
