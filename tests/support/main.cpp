#include "engine/Engine.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "support/UiPlayer.h"

#include <cstdlib>
#include <gmock/gmock.h>
#include <optional>

/// Starts and ends the engine around each test as the game does, so that tests can share a process and what one leaves
/// behind counts as a leak.
class EngineLife : public testing::EmptyTestEventListener
{
    void OnTestStart(const testing::TestInfo&) override
    {
        m_data.emplace(); // the player's own saves stay untouched
        std::string folder = GameProcess::DataFolder();
        if (folder.empty()) folder = m_data->Path();
        std::string pictures = UiPlayer::PictureFolder();
        ASSERT_TRUE(Engine::Start({.isHeadless = pictures.empty(), .screenshotPath = pictures, .dataFolder = folder}));
    }
    void OnTestEnd(const testing::TestInfo&) override
    {
        Engine::End();
        m_data.reset();
    }

    std::optional<TemporaryFolder> m_data;
};

int main(int argc, char** argv)
{
    setenv("LC_ALL", "en_US.UTF-8", 1); // texts come in English, whoever runs the tests
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new EngineLife);
    int code = RUN_ALL_TESTS();
    bool hasRun = testing::UnitTest::GetInstance()->test_to_run_count() > 0;
    return hasRun ? code : 1; // whoever misspells a test's name hears of it
}
