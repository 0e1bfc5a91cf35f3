/*
 * Starts the program in a child process whose output goes to a file in the temporary folder, which
 * the test reads while the program runs. What the program has to do without is taken from the
 * child just before it becomes the program, by a filter for system calls. The folder must be
 * declared before the process, since the child already uses it while the process is being
 * constructed.
 */
#include "support/GameProgram.h"

#include "engine/data/Files.h"

#include <cerrno>
#include <chrono>
#include <csignal>
#include <cstddef>
#include <fcntl.h>
#include <filesystem>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <span>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/syscall.h>
#include <thread>
#include <unistd.h>

/// From now on, the system allows this process only what the rules admit. This also holds for the program that the
/// process becomes.
static void Follow(std::span<sock_filter> rules)
{
    sock_fprog program{.len = static_cast<unsigned short>(rules.size()), .filter = rules.data()};
    // Without special rights, a process may only set a filter after it has given up gaining new
    // privileges. If either call fails, the child ends, so the program never runs without its
    // rules.
    bool isSet =
        prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 && prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program) == 0;
    if (!isSet) _exit(126);
}

static void ForbidLocks()
{
    // The two numbers at the end of a jump tell how many rules to skip if the values are equal and
    // if they aren't. For flock none is skipped and the call fails with ENOLCK; for others one is,
    // which leads to the permission.
    sock_filter rules[] = {
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr)),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_flock, 0, 1),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | ENOLCK),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW),
    };
    Follow(rules);
}

static void ForbidInternet()
{
    // AF_INET skips one rule and AF_INET6 none, and both arrive at the rule that kills. AF_UNIX
    // goes on to the second comparison, skips one and is allowed, so local sockets still work.
    // Whoever adds a rule must adapt the numbers of the jumps across it.
    sock_filter rules[] = {
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr)),
        // If the program asks for another function than this one, jumps to the end, which allows it.
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_socket, 0, 4),
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, args)),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, AF_INET, 1, 0),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, AF_INET6, 0, 1),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_KILL_PROCESS),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW),
    };
    Follow(rules);
}

/// The path of a program or library that was built beside the tests.
static std::string Built(const char* name)
{
    return std::filesystem::read_symlink("/proc/self/exe").replace_filename(name);
}

GameProgram::GameProgram(const std::vector<std::string>& given, Without what)
    : m_process([&] {
          // Both outputs share one open file, so that their texts stay in the order in which they
          // were written.
          int output = open((m_folder / "output").c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
          dup2(output, STDOUT_FILENO);
          dup2(output, STDERR_FILENO);
          std::string program = Built("kravix"), headless = "--headless";
          std::vector<char*> arguments{program.data(), headless.data()};
          // Copied because execv() takes pointers to text that isn't const. The strings must live
          // until that call.
          std::vector<std::string> texts = given;
          for (std::string& text : texts) arguments.push_back(text.data());
          arguments.push_back(nullptr);
          setenv("LD_PRELOAD", Built("libtoday.so").c_str(), 1); // makes the program run on the tests' date
          if (what == Without::Internet) ForbidInternet();
          if (what == Without::Locks) ForbidLocks();
          execv(program.c_str(), arguments.data());
      })
{}

// A file that can't be read counts as empty, for example before the child has created it.
std::string GameProgram::Output() const { return Files::Read(m_folder / "output").ValueOr(""); }

bool GameProgram::Says(const std::string& text, double seconds) const
{
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    auto hasSaid = [&] { return Output().find(text) != std::string::npos; };
    while (!hasSaid() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    // Looks once more, since the text may have come during the last pause.
    return hasSaid();
}

int GameProgram::End()
{
    m_process.Signal(SIGTERM);
    // The result is -1 if the signal itself ended the program, rather than the program's own way
    // of closing.
    return m_process.Wait();
}

void GameProgram::Crash()
{
    m_process.Signal(SIGILL);
    // Once this returns, the program is gone, and a test can start the next one with the same
    // data.
    m_process.Wait();
}
