#include "services/images/QVImageUtil.h"

#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/net/MainThread.h"
#include "engine/net/ThreadPool.h"
#include "engine/net/WebRequest.h"
#include "engine/render/PictureReader.h"
#include "services/utilities/Util.h"

#include <chrono>
#include <filesystem>
#include <map>

namespace fs = std::filesystem;

using Done = std::function<void(const Result<void>& outcome)>;

constexpr auto keptUnused = std::chrono::days(15);
constexpr int64_t mostBytes = 16 << 20;

static std::string PathOf(const std::string& url)
{
    return Storage::PathOf("GameImages/" + Util::GenerateMD5FromString(url));
}

/// Deletes pictures that weren't shown for two weeks. Runs in the background.
static void DeleteUnused(const fs::path& folder)
{
    std::error_code error;
    for (const fs::directory_entry& file : fs::directory_iterator(folder, error)) {
        const fs::file_time_type lastUse = file.last_write_time(error);
        if (!error && fs::file_time_type::clock::now() - lastUse > keptUnused) fs::remove(file, error);
    }
}

/// Stores a picture on the device. Other content is rejected, since a login page or an error page also arrives as a
/// success. Runs in the background.
static Result<void> Keep(const std::string& path, const std::string& bytes)
{
    if (Result<Bitmap> size = PictureReader::Measure(bytes, PictureReader::mostWebPixels); !size) return size.Why();
    if (!Files::Write(path, bytes)) return Failure{"it can't be written"};
    return {};
}

/// Downloads a picture. If it is being downloaded already, this waits for that download.
static void Download(const std::string& url, Done done)
{
    static auto& waiting = *new std::map<std::string, std::vector<Done>>;
    if (waiting.empty()) ThreadPool::Run([folder = fs::path(PathOf(url)).parent_path()] { DeleteUnused(folder); });
    waiting[url].push_back(std::move(done));
    if (waiting[url].size() > 1) return;
    const auto end = [url](const Result<void>& outcome) {
        // removes the waiting callbacks before they are called, since they may request the picture again
        const auto ended = waiting.extract(url);
        for (const Done& each : ended.mapped()) each(outcome);
    };
    WebRequest request = WebRequest::Get(url);
    request.mostBytes = mostBytes;
    request.canWait = true;
    request.Send({}, [path = PathOf(url), end](const WebResponse& response) {
        if (!response.IsSuccess()) return end(Failure{response.message});
        ThreadPool::Run({}, [path, bytes = response.body] { return Keep(path, bytes); }, end);
    });
}

/// Returns a picture that was read from the device, and marks it as used. A damaged one is deleted, so that it is
/// downloaded again.
static std::shared_ptr<Texture> CheckPicture(const std::string& path, std::shared_ptr<Texture> read)
{
    std::error_code ignored;
    if (read)
        fs::last_write_time(path, fs::file_time_type::clock::now(), ignored);
    else
        Files::Delete(path);
    return read;
}

bool QVImageUtil::IsStored(const std::string& url) { return !url.empty() && Util::IsFileExist(PathOf(url)); }

std::shared_ptr<Texture> QVImageUtil::LoadFromUrlIfExist(const std::string& url, bool highQuality, bool shouldCompress)
{
    if (!IsStored(url)) return nullptr;
    const std::string path = PathOf(url);
    return CheckPicture(path, Util::LoadTextureFromFile(path, highQuality, shouldCompress));
}

void QVImageUtil::LoadFromUrl(const std::string& url, std::function<void(std::shared_ptr<Texture>)> onLoaded)
{
    const auto load = [path = PathOf(url), onLoaded = std::move(onLoaded)] {
        if (!Util::IsFileExist(path)) return onLoaded(nullptr);
        Util::GetTexture_Asynchronous(Util::ReadAllBytes(path).value_or(""), [=](std::shared_ptr<Texture> read) {
            onLoaded(CheckPicture(path, std::move(read)));
        });
    };
    DownloadImagesFromUrl({url}, load);
}

void QVImageUtil::DownloadImagesFromUrl(std::vector<std::string> urls, std::function<void()> onComplete,
                                        std::function<void(const std::string&, const std::string&)> onError)
{
    if (urls.empty()) return MainThread::Post(std::move(onComplete));
    auto missing = std::make_shared<size_t>(urls.size());
    for (const std::string& url : urls) {
        Done done = [=](const Result<void>& outcome) {
            if (!outcome) onError(url, outcome.Error());
            if (--*missing == 0) onComplete();
        };
        if (Util::IsFileExist(PathOf(url)))
            MainThread::Post([done] { done({}); });
        else
            Download(url, std::move(done));
    }
}
