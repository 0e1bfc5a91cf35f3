/*
 * Prepares the helper classes, requests Android's permissions and loads the intro scene once the
 * callback comes.
 */
#include "game/QVPermissionPlugin.h"

#include "engine/scene/Scenes.h"
#include "services/platform/android/AndroidPermissionUtil.h"
#include "services/remotedata/QVPluginsManager.h"

void QVPermissionPlugin::OnStarted()
{
    QVPluginsManager::InitializeUtilClasses();
    // Set before the request, so that no answer is missed. Its value is ignored.
    AndroidPermissionUtil::onAllRequiredPermissionGrantedCallback = [](bool) { StartGame(); };
    AndroidPermissionUtil::AskAndroidPermissionsOnStart();
}

void QVPermissionPlugin::StartGame() { Scenes::Load("_Intro"); }
