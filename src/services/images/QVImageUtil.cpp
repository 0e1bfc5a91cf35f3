#include "services/images/QVImageUtil.h"

#include "engine/net/MainThread.h"

std::shared_ptr<Texture> QVImageUtil::LoadFromUrlIfExist(const std::string&, bool, bool) { return nullptr; }

void QVImageUtil::DownloadImagesFromUrl(std::vector<std::string> urls, std::function<void()> onComplete,
                                        std::function<void(const std::string&, const std::string&)> onError)
{
    MainThread::Post([=] {
        for (const std::string& url : urls) onError(url, "images aren't loaded yet");
        onComplete();
    });
}
