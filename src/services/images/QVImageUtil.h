// Pictures by their web address, kept on the device once they were loaded.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Texture;

// At rest: loading and keeping them. There is no picture, and every download fails.
namespace QVImageUtil {

/// Never downloads. Null when it isn't on the device.
std::shared_ptr<Texture> LoadFromUrlIfExist(const std::string& url, bool highQuality, bool shouldCompress);
/// The error comes for each that fails; in the end all are complete.
void DownloadImagesFromUrl(std::vector<std::string> urls, std::function<void()> onComplete,
                           std::function<void(const std::string& url, const std::string& error)> onError);

}
