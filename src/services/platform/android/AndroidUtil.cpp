#include "services/platform/android/AndroidUtil.h"

#include "engine/Engine.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/ui/text/Markup.h"
#include "services/platform/Device.h"
#include "services/platform/NativeDialog.h"
#include "services/platform/NativeToast.h"

/// Converts HTML tags to those that labels use.
static std::string FromHtml(const std::string& html)
{
    static constexpr std::pair<const char*, const char*> marks[] = {
        {"<b>", "[b]"},   {"</b>", "[/b]"}, {"<i>", "[i]"},  {"</i>", "[/i]"}, {"<u>", "[u]"},
        {"</u>", "[/u]"}, {"<br>", "\n"},   {"<br/>", "\n"}, {"&lt;", "<"},    {"&gt;", ">"},
        {"&quot;", "\""}, {"&nbsp;", " "},  {"&amp;", "&"}}; // "&amp;" comes last, so that "&amp;lt;" becomes "&lt;"
    std::string text = Markup::Escape(html);
    for (auto [mark, own] : marks) text = Text::Replace(text, mark, own);
    return text;
}

void AndroidUtil::ShowNativeDialog(const std::string& title, const std::string& message,
                                   const std::string& positiveButton, const std::string& negativeButton,
                                   const std::string& neutralButton, onClicked callback, bool isCancellable)
{
    NativeDialog::Show(
        {FromHtml(title), FromHtml(message), positiveButton, negativeButton, neutralButton, isCancellable},
        std::move(callback));
}

void AndroidUtil::ShowNativeDialog(const std::string& msg, const std::string& txtPositiveBtn,
                                   const std::string& txtNegativeBtn, const std::string& txtNeutralBtn,
                                   onClicked callbackFunction)
{
    ShowNativeDialog("", msg, txtPositiveBtn, txtNegativeBtn, txtNeutralBtn, std::move(callbackFunction), true);
}

void AndroidUtil::ShowToast(const std::string& msg, ToastDuration duration)
{
    NativeToast::Show(Markup::Escape(msg), duration == ToastDuration::LENGTH_LONG ? 3.5f : 2.0f);
}

std::optional<std::string> AndroidUtil::ReadFileBytesFromAndroidAssetFolder(const std::string& filePath)
{
    std::optional<std::string> bytes = Resources::ReadFile("StreamingAssets/" + filePath);
    return bytes && !bytes->empty() ? bytes : std::nullopt;
}

bool AndroidUtil::IsFileExistInAssetFolder(const std::string& filePath)
{
    std::string path = "StreamingAssets/" + filePath;
    std::vector<std::string> files = Resources::ListFiles(path.substr(0, path.rfind('/')));
    return std::find(files.begin(), files.end(), path) != files.end();
}

std::string AndroidUtil::GetAndoridOSVersion() { return Device::OperatingSystem(); }
std::string AndroidUtil::GetBrandName() { return Device::Manufacturer(); }
std::string AndroidUtil::GetDeviceManufacturer() { return Device::Manufacturer(); }
int64_t AndroidUtil::GetApplicationVersionCode() { return Device::VersionCode(); }

void AndroidUtil::RestartGame() { Engine::Restart(); }
