/*
 * Forks a child that either becomes another program or, through the second constructor, starts
 * this executable again with a filter for one test. That constructor hands over the argument and
 * the data folder as environment variables, which Argument and DataFolder read in the new process.
 * The parent keeps the child's id until Wait or Kill has collected its end.
 */
#include "support/GameProcess.h"

#include "engine/data/Files.h"
#include "support/Dice.h"

#include <csignal>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

constexpr const char* argumentVariable = "KRAVIX_TEST_ARGUMENT";
constexpr const char* folderVariable = "KRAVIX_TEST_DATA";

static std::string Variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}
std::string GameProcess::Argument() { return Variable(argumentVariable); }
std::string GameProcess::DataFolder() { return Variable(folderVariable); }

GameProcess::GameProcess(const std::function<void()>& become)
{
    // Holds back the signal that asks a process to end. If it came just after fork(), the child would still handle it
    // in this program's way. `before` contains the signals that were held back until now.
    sigset_t requests, before;
    sigemptyset(&requests);
    sigaddset(&requests, SIGTERM);
    sigprocmask(SIG_BLOCK, &requests, &before);
    static unsigned count = 0;
    // Counted before fork(), so that each child gets another seed: with SEED=1, the first gets 2
    // and the second 3.
    ++count;
    m_id = fork();
    // Must come before the signals are let through again: a SIGTERM that has reached the child by
    // then ends it at once.
    if (m_id == 0) std::signal(SIGTERM, SIG_DFL);
    sigprocmask(SIG_SETMASK, &before, nullptr);
    if (m_id != 0) return;
    prctl(PR_SET_PDEATHSIG, SIGKILL); // the system ends the child at the latest when the test's own process ends
    setenv("SEED", std::to_string(Seed() + count).c_str(), 1);
    become();
    // Reached only if `become` returns, for example because the program can't be started. The
    // child must not return into the test, which would then run twice.
    _exit(127);
}

GameProcess::GameProcess(const std::string& test, const std::string& dataFolder, const std::string& argument)
    : GameProcess([&] {
          std::string filter = "--gtest_filter=" + test;
          setenv(argumentVariable, argument.c_str(), 1);
          setenv(folderVariable, dataFolder.c_str(), 1);
          execl("/proc/self/exe", "game", filter.c_str(), "--gtest_also_run_disabled_tests", nullptr);
      })
{
    // Only the parent gets here. Wait needs the folder to find the reports of a crash.
    m_dataFolder = dataFolder;
}

static void TellOfCrash(int signal, const std::string& dataFolder)
{
    std::cout << "It was ended: " << strsignal(signal) << std::endl;
    std::error_code none;
    // With an error code, a missing folder gives an empty loop instead of an exception.
    for (const auto& report : std::filesystem::directory_iterator(dataFolder + "/crashes", none))
        std::cout << Files::Read(report.path()).ValueOr("") << std::endl;
}

int GameProcess::Wait()
{
    int status = 0;
    waitpid(m_id, &status, 0);
    // The system may now give the number to another process, which Kill must not hit.
    m_id = 0;
    if (WIFSIGNALED(status)) TellOfCrash(WTERMSIG(status), m_dataFolder);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

bool GameProcess::IsRunning() const
{
    siginfo_t ended{};
    // WNOWAIT leaves the exit status for Wait to collect. With WNOHANG the call returns at once,
    // and si_pid stays 0 as long as the child runs.
    return m_id != 0 && waitid(P_PID, static_cast<id_t>(m_id), &ended, WEXITED | WNOHANG | WNOWAIT) == 0 &&
           ended.si_pid == 0;
}

void GameProcess::Signal(int signal) const { kill(m_id, signal); }

void GameProcess::Kill()
{
    if (m_id == 0) return;
    Signal(SIGKILL);
    waitpid(std::exchange(m_id, 0), nullptr, 0);
}
