#include "engine/Engine.h"
#include "support/TemporaryFolder.h"

#include <cstdlib>
#include <gmock/gmock.h>

/// Starts and ends the engine as the game does, so that what a test leaves behind counts as a leak.
class EngineLife : public testing::Environment
{
    void SetUp() override { ASSERT_TRUE(Engine::Start({.isHeadless = true, .dataFolder = m_data.Path()})); }
    void TearDown() override { Engine::End(); }

    TemporaryFolder m_data; // the player's own saves stay untouched
};

int main(int argc, char** argv)
{
    setenv("LC_ALL", "en_US.UTF-8", 1); // texts come in English, whoever runs the tests
    testing::InitGoogleMock(&argc, argv);
    testing::AddGlobalTestEnvironment(new EngineLife);
    return RUN_ALL_TESTS();
}
