// Icons beside the game's own that open it in one of its modes. On a desktop, players create launchers themselves:
// there, the game is opened in a mode with --shortcut ID.
#pragma once

#include <string>
#include <string_view>

namespace QVNativeShortcutIconUtil {

/// The modes that an icon or --shortcut can open, by the names of their screens.
inline constexpr std::string_view modes[] = {"ALLIANCE", "VERSUS", "EVENTS", "STORY", "RIVALS", "VEXHOLD"};

/// Adds an icon. When the player opens the game by it, `developerData` is returned as the launch value.
void AddHomeScreenIcon(const std::string& title, const std::string& subTitle, const std::string& developerData,
                       const std::string& imgName); // At rest: a phone, on whose home screen the game could add icons
/// Returns the text that belongs to the icon by which the player opened the game; empty if the game wasn't opened by
/// one.
std::string GetShortcutIconLaunchValue();
void ResetShortcutIconLaunchValue();
/// Sets the text that GetShortcutIconLaunchValue returns. Called at the program's start.
void SetShortcutIconLaunchValue(std::string developerData);

}
