#include "support/links/SecondPlayer.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

constexpr const char* variable = "KRAVIX_SECOND_PLAYER";

const char* SecondPlayer::Message() { return std::getenv(variable); }

SecondPlayer::SecondPlayer(const std::string& message)
{
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string program = "/proc/self/exe";
    std::string filter = std::string("--gtest_filter=") + test.test_suite_name() + "." + test.name();
    char* arguments[] = {program.data(), filter.data(), nullptr};
    setenv(variable, message.c_str(), true);
    EXPECT_EQ(posix_spawn(&m_process, program.c_str(), nullptr, nullptr, arguments, environ), 0);
    unsetenv(variable);
}

bool SecondPlayer::HasEnded()
{
    if (m_process > 0 && waitpid(m_process, &m_status, WNOHANG) == m_process) m_process = 0;
    return m_process == 0;
}

SecondPlayer::~SecondPlayer()
{
    if (HasEnded()) return;
    kill(m_process, SIGKILL);
    waitpid(m_process, &m_status, 0);
}
