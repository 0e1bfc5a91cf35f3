// What the game asks of an Android device beside its services: dialogs, short notes, packaged files, versions, a
// restart.
#pragma once

#include "services/platform/DialogButton.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace AndroidUtil {

using onClicked = std::function<void(DialogButton)>;

/// Buttons without a caption are left out. Titles and messages may be simple HTML. The callback gets the button that
/// closed the dialog; the back key answers BACK_BUTTON, and leaves a dialog open that can't be cancelled.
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
/// A note that goes by itself.
void ShowToast(const std::string& msg, ToastDuration duration);

/// Files that ship with the game, by their path with its ending. Absent when there is none, or an empty one.
std::optional<std::string> ReadFileBytesFromAndroidAssetFolder(const std::string& filePath);
bool IsFileExistInAssetFolder(const std::string& filePath);

std::string GetAndoridOSVersion();
std::string GetBrandName();
std::string GetDeviceManufacturer();
/// Of the game; grows with every version.
int64_t GetApplicationVersionCode();

/// Saves, quits and starts the game anew.
void RestartGame();

}
