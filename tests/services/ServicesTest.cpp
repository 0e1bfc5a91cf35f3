/*
 * Logging is still off after Services::Start() and must be on once the first scene's routine runs,
 * which is why the routine itself looks.
 */
#include "services/Services.h"
#include "engine/scene/Scenes.h"
#include "services/logging/QVLogs.h"
#include "services/platform/DeviceInfoManager.h"

#include <gtest/gtest.h>

TEST(Services, StandBeforeTheFirstSceneLoads)
{
    Services::Start();
    EXPECT_EQ(DeviceInfoManager::GetPlatform(), Plateform::Android);
    EXPECT_FALSE(QVLogs::IsInitialized());
    // Static, so that the lambda can set it without a capture.
    static bool isLogging = false;
    Scenes::Register("First", [](Scene&) -> Routine {
        isLogging = QVLogs::IsInitialized();
        co_return;
    });
    Scenes::Load("First");
    EXPECT_TRUE(isLogging);
}
