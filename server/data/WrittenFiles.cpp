#include "server/data/WrittenFiles.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/bytes/Digest.h"
#include "engine/net/WebAddress.h"

#include <chrono>
#include <filesystem>
#include <mutex>
#include <set>

namespace Servers {

int64_t WrittenFile::Id(int bytes) const
{
    int64_t id = 0;
    for (const char byte : Digest::Sha256(name).substr(0, static_cast<size_t>(bytes)))
        id = id * 256 + static_cast<unsigned char>(byte);
    return id;
}

std::string AddressOfPicture(const std::string& serversFolder, const std::string& named)
{
    std::error_code isElsewhere;
    const auto changed = std::filesystem::last_write_time(serversFolder + named, isElsewhere).time_since_epoch();
    return isElsewhere || !named.starts_with("/") ? named : named + "?" + std::to_string(changed.count());
}

std::string TypeOfPicture(const std::string& name)
{
    if (name.ends_with(".png")) return "image/png";
    return name.ends_with(".jpg") || name.ends_with(".jpeg") ? "image/jpeg" : "";
}

std::string ProblemOfPicture(const std::string& serversFolder, const std::string& named)
{
    if (named.empty() || !WebAddress::OnlySafe(named).empty()) return {};
    if (!named.starts_with("/")) return "shows " + named + ", in place of /pictures/NAME.png or an address with https";
    if (!Files::Exists(serversFolder + named)) return "shows " + named + ", which isn't there";
    return TypeOfPicture(named).empty() ? "shows " + named + ", which is neither .png nor .jpg" : "";
}

void TellAuthor(const std::string& path, const std::string& problem)
{
    constexpr size_t most = 1000;
    static std::mutex lock;
    // problems that were reported already, so that each is reported once, although games ask again and again
    static std::set<std::string> told;
    std::lock_guard guard(lock);
    if (told.size() >= most) told.clear();
    if (told.insert(path + problem).second) Log::Error(path + " " + problem);
}

static int64_t TimeOf(const std::string& path)
{
    using namespace std::chrono;
    std::error_code ignored;
    const auto changed = file_clock::to_sys(std::filesystem::last_write_time(path, ignored));
    return duration_cast<milliseconds>(changed.time_since_epoch()).count();
}

std::vector<WrittenFile> WrittenFilesIn(const std::string& folder)
{
    std::vector<WrittenFile> files;
    if (folder.empty()) return files;
    for (const std::string& name : Files::List(folder)) {
        if (!name.ends_with(".json")) continue;
        const Result<std::string> text = Files::Read(folder + "/" + name);
        Result<Json> content = text ? Json::ParseObject(*text) : Result<Json>(text.Why());
        if (content)
            files.push_back({name, std::move(*content), TimeOf(folder + "/" + name)});
        else
            TellAuthor(folder + "/" + name, "can't be read: " + content.Error());
    }
    return files;
}

}
