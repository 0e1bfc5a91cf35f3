// Pictures by their web address, kept on the device once they were loaded. Those that nobody has shown for two weeks
// go.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Texture;

namespace QVImageUtil {

/// On the device already.
bool IsThere(const std::string& url);
/// Never downloads. Null when it isn't on the device.
std::shared_ptr<Texture> LoadFromUrlIfExist(const std::string& url, bool highQuality, bool shouldCompress);
/// Downloads it where it must. Null when that fails.
void LoadFromUrl(const std::string& url, std::function<void(std::shared_ptr<Texture>)> onLoaded);
/// The error comes for each that fails; in the end all are complete.
void DownloadImagesFromUrl(
    std::vector<std::string> urls, std::function<void()> onComplete = [] {},
    std::function<void(const std::string& url, const std::string& error)> onError = [](auto&, auto&) {});

}
