// Functions of an Android device that aren't services: dialogs, short messages, packaged files, versions and restarts.
#pragma once

#include "services/platform/DialogButton.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace AndroidUtil {

using onClicked = std::function<void(DialogButton)>;

/// Shows a dialog, without the buttons that have no text. Titles and messages may contain simple HTML. The callback
/// gets the button that closed the dialog; for the back key, that is BACK_BUTTON. If the dialog can't be cancelled, the
/// back key doesn't close it.
void ShowNativeDialog(const std::string& title, const std::string& message, const std::string& positiveButton,
                      const std::string& negativeButton, const std::string& neutralButton, onClicked callback,
                      bool isCancellable);
void ShowNativeDialog(const std::string& msg, const std::string& txtPositiveBtn, const std::string& txtNegativeBtn,
                      const std::string& txtNeutralBtn, onClicked callbackFunction);

enum class ToastDuration : int
{
    LENGTH_SHORT,
    LENGTH_LONG
};
/// Shows a short message that disappears after some time.
void ShowToast(const std::string& msg, ToastDuration duration); // At rest: a phone version

/// Returns the content of a file that is shipped with the game, given by its path with the extension. Absent if the
/// file is missing or empty.
std::optional<std::string> ReadFileBytesFromAndroidAssetFolder(const std::string& filePath);
bool IsFileExistInAssetFolder(const std::string& filePath);

std::string GetAndoridOSVersion(); // At rest: a phone version
std::string GetBrandName();        // At rest: a phone version
std::string GetDeviceManufacturer();
/// Returns the game's version as a number that grows with every version.
int64_t GetApplicationVersionCode(); // At rest: a phone version

/// Saves, quits and restarts the game.
void RestartGame();

}
