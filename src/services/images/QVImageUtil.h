// Pictures from web addresses. They are stored on the device, and deleted if they weren't shown for two weeks. A
// changed picture needs a new address, since stored ones aren't downloaded again. None are shipped with the game.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Texture;

namespace QVImageUtil {

/// Whether the picture is on the device already.
bool IsStored(const std::string& url);
/// Loads the picture from the device. Null if it isn't there; this function never downloads.
std::shared_ptr<Texture> LoadFromUrlIfExist(const std::string& url, bool highQuality, bool shouldCompress);
/// Loads the picture, and downloads it if it isn't on the device. Calls back with null if that fails.
void LoadFromUrl(const std::string& url, std::function<void(std::shared_ptr<Texture>)> onLoaded);
/// Downloads several pictures. The error callback is called for each that fails; `onComplete` is called once, at the
/// end.
void DownloadImagesFromUrl(
    std::vector<std::string> urls, std::function<void()> onComplete = [] {},
    std::function<void(const std::string& url, const std::string& error)> onError = [](auto&, auto&) {});

}
