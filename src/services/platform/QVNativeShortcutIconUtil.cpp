/*
 * Keeps the launch text in memory for the program's run: it is set at the start, read when needed
 * and emptied by a reset. Adding an icon only writes a log line here.
 */
#include "services/platform/QVNativeShortcutIconUtil.h"

#include "services/logging/Debug.h"

static std::string& LaunchValue()
{
    static auto* value = new std::string;
    return *value;
}

void QVNativeShortcutIconUtil::AddHomeScreenIcon(const std::string& title, const std::string&,
                                                 const std::string& developerData, const std::string&)
{
    Debug::LogFormat("QVNativeShortcutIconUtil()->>Adding Shortcut for Title: {0}, --shortcut {1}", title,
                     developerData);
}

// Reading doesn't clear the text, so the same launch is reported again until
// ResetShortcutIconLaunchValue is called.
std::string QVNativeShortcutIconUtil::GetShortcutIconLaunchValue()
{
    Debug::Log("QVNativeShortcutIconUtil.GetShortcutIconLaunchValue()->>Value: " + LaunchValue());
    return LaunchValue();
}

void QVNativeShortcutIconUtil::ResetShortcutIconLaunchValue()
{
    Debug::Log("QVNativeShortcutIconUtil.ResetShortcutIconLaunchValue()->>Called");
    LaunchValue().clear();
}

void QVNativeShortcutIconUtil::SetShortcutIconLaunchValue(std::string developerData)
{
    LaunchValue() = std::move(developerData);
}
