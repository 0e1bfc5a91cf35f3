#include "engine/Engine.h"
#include "engine/base/Random.h"
#include "engine/data/TemporaryFolder.h"
#include "support/Dice.h"
#include "support/EachApart.h"
#include "support/GameProcess.h"
#include "support/Mishaps.h"
#include "support/UiPlayer.h"

#include <cstdio>
#include <cstdlib>
#include <gmock/gmock.h>
#include <unistd.h>

/// Starts and ends the engine as the game does, so that objects that a test leaves behind count as leaks.
class EngineLife : public testing::Environment
{
    void SetUp() override
    {
        std::string folder = GameProcess::DataFolder();
        if (folder.empty()) folder = m_data.Path();
        std::string pictures = UiPlayer::PictureFolder();
        EngineOptions options{.isHeadless = pictures.empty(), .screenshotPath = pictures, .dataFolder = folder};
        if (const char* size = std::getenv("SIZE"); size && !pictures.empty())
            ASSERT_EQ(std::sscanf(size, "%dx%d", &options.width, &options.height), 2);
        ASSERT_TRUE(Engine::Start(options));
        Random::Start(Seed());
    }
    void TearDown() override { Engine::End(); }

    TemporaryFolder m_data; // the tests' own data folder, so that the player's saves stay untouched
};

int main(int argc, char** argv)
{
    setenv("LC_ALL", "en_US.UTF-8", 1); // English texts, whatever the machine's language is
    testing::InitGoogleMock(&argc, argv);
    // Goes to the project's folder, where tests find its files; editors start programs in the build folder.
    if (chdir(KRAVIX_ROOT) != 0) {
        std::perror(KRAVIX_ROOT);
        return 1;
    }
    if (std::optional<int> code = EachApart::Run()) return *code;
    const TemporaryFolder others; // contains all temporary folders, so that even those of killed processes are removed
    setenv("TMPDIR", others.Path().c_str(), 1);
    testing::AddGlobalTestEnvironment(new EngineLife);
    testing::UnitTest::GetInstance()->listeners().Append(new Mishaps);
    int code = RUN_ALL_TESTS();
    bool hasRun = testing::UnitTest::GetInstance()->test_to_run_count() > 0;
    return hasRun ? code : 1; // fails if the filter matches no test, for example because a name is misspelt
}
