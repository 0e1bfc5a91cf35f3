#include "server/data/WrittenFiles.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/bytes/Digest.h"
#include "engine/net/WebAddress.h"

#include <chrono>
#include <filesystem>
#include <mutex>
#include <set>
#include <unistd.h>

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

FileVersion FileVersion::Of(const std::string& path)
{
    std::error_code ignored;
    return {std::filesystem::last_write_time(path, ignored), std::filesystem::file_size(path, ignored),
            access(path.c_str(), R_OK) == 0};
}

static bool IsWritten(const std::string& name) { return name.ends_with(".json"); }

/// Returns the file; absent if it can't be read, which is reported to its author.
static std::optional<WrittenFile> ReadWritten(const std::string& folder, const std::string& name)
{
    const std::string path = folder + "/" + name;
    const Result<std::string> text = Files::Read(path);
    Result<Json> content = text ? Json::ParseObject(*text) : Result<Json>(text.Why());
    if (content) return WrittenFile{name, std::move(*content), TimeOf(path)};
    TellAuthor(path, "can't be read: " + content.Error());
    return std::nullopt;
}

std::vector<WrittenFile> WrittenFilesIn(const std::string& folder)
{
    std::vector<WrittenFile> files;
    if (folder.empty()) return files;
    for (const std::string& name : Files::List(folder))
        if (auto file = IsWritten(name) ? ReadWritten(folder, name) : std::nullopt) files.push_back(std::move(*file));
    return files;
}

std::vector<std::string> WrittenFolder::Changes()
{
    constexpr size_t atOnce = 2; // old files that one call looks at; each takes some 0.01 ms
    // Some disks note times only this exactly: a file that was added right after the folder was read may have left the
    // folder's time as it was. So all files are looked at once more after that.
    constexpr auto exactly = std::chrono::seconds(2);
    if (m_path.empty()) return {};
    std::error_code isMissing;
    const auto changed = std::filesystem::last_write_time(m_path, isMissing);
    const bool isSettled = std::chrono::file_clock::now() - changed > exactly;
    std::set<std::string> names;
    if (changed != m_changed || (m_mayHaveMissed && isSettled)) {
        for (const std::string& name : Files::List(m_path))
            if (IsWritten(name)) names.insert(name);
        for (const auto& [name, file] : m_files) names.insert(name);
        m_changed = changed;
        m_mayHaveMissed = !isSettled;
    } else {
        for (size_t i = 0; i < std::min(atOnce, m_files.size()); ++i) {
            const auto next = m_files.upper_bound(m_lastSeen);
            m_lastSeen = (next == m_files.end() ? m_files.begin() : next)->first;
            names.insert(m_lastSeen);
        }
    }
    std::vector<std::string> changes;
    for (const std::string& name : names)
        if (ReadAgain(name)) changes.push_back(name);
    return changes;
}

bool WrittenFolder::ReadAgain(const std::string& name)
{
    const std::string path = m_path + "/" + name;
    const FileVersion now = FileVersion::Of(path);
    if (const auto known = m_files.find(name); known != m_files.end() && known->second.read == now) return false;
    if (Files::Exists(path))
        m_files[name] = {now, ReadWritten(m_path, name)};
    else
        m_files.erase(name);
    return true;
}

const WrittenFile* WrittenFolder::Find(const std::string& name) const
{
    const auto found = m_files.find(name);
    return found != m_files.end() && found->second.written ? &*found->second.written : nullptr;
}

}
