// Functions of an Android device that aren't services: dialogs, short messages, packaged files, versions and restarts.
#pragma once

#include "services/platform/DialogButton.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace AndroidUtil {

using onClicked = std::function<void(DialogButton)>;

/// Buttons without a text are left out. Titles and messages may contain simple HTML. The callback gets the button that
/// closed the dialog. The back key returns BACK_BUTTON; a dialog that can't be cancelled then stays open.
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
void ShowToast(const std::string& msg, ToastDuration duration); // At rest: a phone

/// Files that are shipped with the game, by their path with the extension. Absent if the file is missing or empty.
std::optional<std::string> ReadFileBytesFromAndroidAssetFolder(const std::string& filePath);
bool IsFileExistInAssetFolder(const std::string& filePath);

std::string GetAndoridOSVersion(); // At rest: a phone
std::string GetBrandName();        // At rest: a phone
std::string GetDeviceManufacturer();
/// The game's version as a number that grows with every version.
int64_t GetApplicationVersionCode(); // At rest: a phone

/// Saves, quits and restarts the game.
void RestartGame();

}
