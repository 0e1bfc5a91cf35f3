// Icons beside the game's own that open it in one of its modes. On a desktop, players create launchers themselves:
// there, the game is opened in a mode with --shortcut ID.
#pragma once

#include <string>

namespace QVNativeShortcutIconUtil {

/// When the player uses the icon, `developerData` is returned as the launch value.
void AddHomeScreenIcon(const std::string& title, const std::string& subTitle, const std::string& developerData,
                       const std::string& imgName); // At rest: a phone's home screen
/// Empty if the game wasn't opened by such an icon.
std::string GetShortcutIconLaunchValue();
void ResetShortcutIconLaunchValue();
/// Called at the program's start.
void SetShortcutIconLaunchValue(std::string developerData);

}
