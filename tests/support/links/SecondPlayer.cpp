/*
 * Runs the current test again by executing this same binary with a filter for that test's name,
 * and passes the message in an environment variable, which Message reads. HasPassed depends on
 * HasEnded, which alone fetches the exit code.
 */
#include "support/links/SecondPlayer.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <unistd.h>

constexpr const char* variable = "KRAVIX_SECOND_PLAYER";

const char* SecondPlayer::Message() { return std::getenv(variable); }

SecondPlayer::SecondPlayer(const std::string& message)
    : m_process([&] {
          const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
          const std::string filter = std::string("--gtest_filter=") + test.test_suite_name() + "." + test.name();
          setenv(variable, message.c_str(), 1);
          execl("/proc/self/exe", "game", filter.c_str(), nullptr);
      })
{}

bool SecondPlayer::HasEnded()
{
    // The code is kept, so Wait is called only once.
    if (!m_code && !m_process.IsRunning()) m_code = m_process.Wait();
    return m_code.has_value();
}
