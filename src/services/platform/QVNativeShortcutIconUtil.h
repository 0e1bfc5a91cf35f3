// Icons beside the game's own that open it in one of its modes. On a desktop, players create launchers themselves:
// there, the game is opened in a mode with --shortcut ID.
#pragma once

#include <string>

namespace QVNativeShortcutIconUtil {

/// The developer's data come back as the launch value when the player uses the icon.
void AddHomeScreenIcon(const std::string& title, const std::string& subTitle, const std::string& developerData,
                       const std::string& imgName);
/// Empty when the game was opened in the usual way.
std::string GetShortcutIconLaunchValue();
void ResetShortcutIconLaunchValue();
/// For the program's start.
void SetShortcutIconLaunchValue(std::string developerData);

}
