/*
 * Checks the permission helpers on a desktop, first with the native manager as it is set up by
 * default and then with a permission class that the test adds. Answers arrive in two ways: through
 * the global callback for the start of the game, before the ask returns, and through a callback of
 * the single request, a frame later.
 */
#include "services/platform/android/AndroidPermissionUtil.h"
#include "engine/scene/Loop.h"
#include "services/platform/android/AndroidNativeManager.h"
#include "services/platform/android/QVAndroidNativeManager.h"

#include <gmock/gmock.h>

using namespace AndroidPermissionUtil;
using testing::ElementsAre;
using testing::Field;

TEST(AndroidPermissionUtil, ADesktopGrantsWhatTheGameNeedsAndAnswersAtOnce)
{
    QVAndroidNativeManager::Initilize();
    std::vector<bool> mayStart;
    onAllRequiredPermissionGrantedCallback = [&](bool answer) { mayStart.push_back(answer); };
    AskAndroidPermissionsOnStart();
    AskOnlyOptionalPermissions({});
    AskOnlyOptionalPermissions({PERMISSION_CAMERA, PERMISSION_PUSH_NOTIFICATION});
    // Each of the three asks gives one answer, even the one with an empty list.
    EXPECT_THAT(mayStart, ElementsAre(true, true, true));

    EXPECT_TRUE(IsAllPermissionsGranted({PERMISSION_WRITE_EXTERNAL_STORAGE, PERMISSION_PUSH_NOTIFICATION}));
    EXPECT_FALSE(IsAnyPermissionsGranted({PERMISSION_CAMERA, PERMISSION_RECORD_AUDIO, PERMISSION_FINE_LOCATION}));
    EXPECT_FALSE(IsLocationPermissionGranted());
    EXPECT_FALSE(CanAskLocationPermissionFromUser());

    std::vector<PermissionData> answer;
    RequestSelectiveAndroidPermission("why", "where", PERMISSION_CAMERA, [&](const auto& told) { answer = told; });
    EXPECT_TRUE(answer.empty()) << "not before the caller has gone on";
    Loop::Frame(0.01f);
    EXPECT_THAT(answer, ElementsAre(Field(&PermissionData::name, PERMISSION_CAMERA)));
}

TEST(AndroidPermissionUtil, OnlyWhatIsOpenIsAskedFor)
{
    QVAndroidNativeManager::Initilize();
    std::vector<std::string> asked;
    // This takes the place of the device's side; the methods are found by these names.
    AndroidNativeManager::Add(AndroidNativeManager::CLASS_PERMISSION_MANAGER,
                              {{"canAskPermission", [](const std::string& name) { return name != "never"; }},
                               {"askOnlyOptionalPermissions", [&](const std::vector<std::string>& names) {
                                    asked = names;
                                    return false;
                                }}});
    std::vector<bool> mayStart;
    onAllRequiredPermissionGrantedCallback = [&](bool answer) { mayStart.push_back(answer); };
    AskOnlyOptionalPermissions({PERMISSION_PUSH_NOTIFICATION, PERMISSION_CAMERA});
    // The added class would allow both to be asked for, but push notifications already count as
    // granted, as the test above shows, so only the camera is passed on.
    EXPECT_THAT(asked, ElementsAre(PERMISSION_CAMERA));
    // The device's answer, false, reaches the callback unchanged.
    EXPECT_THAT(mayStart, ElementsAre(false));
}
