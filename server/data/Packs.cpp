// Packs of content: gzipped tar files in a folder. Games load them before their own.
#include "engine/data/Files.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Rooms.h"

#include <filesystem>
#include <map>

namespace Servers {

constexpr std::string_view packEnding = ".tar.gz";

/// Of a file that hasn't changed since it was read last; empty where it can't be read.
static std::string DigestOf(const std::string& path, const std::filesystem::directory_entry& file)
{
    struct Known
    {
        std::filesystem::file_time_type time;
        uintmax_t size = 0;
        std::string digest;
    };
    static std::map<std::string, Known> known; // one question is answered at a time
    std::error_code ignored;
    Known now{file.last_write_time(ignored), file.file_size(ignored), ""};
    Known& before = known[path];
    if (before.digest.empty() || before.time != now.time || before.size != now.size) {
        const Result<std::string> bytes = Files::Read(path);
        now.digest = bytes ? Encoding::ToHex(Digest::Sha256(*bytes)) : "";
        before = std::move(now);
    }
    return before.digest;
}

static Json Named(const std::string& folder)
{
    Json packs = Json::List();
    for (const std::string& file : Files::List(folder)) {
        if (!file.ends_with(packEnding)) continue;
        const std::string path = folder + "/" + file;
        std::error_code ignored;
        const std::filesystem::directory_entry entry(path, ignored);
        const std::string digest = DigestOf(path, entry);
        if (digest.empty()) continue;
        packs.Add(Json::Members{{"name", file.substr(0, file.size() - packEnding.size())},
                                {"size", static_cast<int64_t>(entry.file_size(ignored))},
                                {"digest", digest}});
    }
    return Json::Members{{"packs", std::move(packs)}};
}

void ServePacks(Operations& on, const std::string& folder)
{
    on.On("GET /content/packs/*", [folder](Call&) { return HttpReply::Json(Named(folder).Write()); });
    on.On("GET /content/packs/*/*", [folder](Call& call) -> HttpReply {
        const std::string& name = call.parts[0];
        const bool isName = !folder.empty() && name.find_first_of("/\\") == name.npos;
        const std::string pack = folder + "/" + name + std::string(packEnding);
        return isName && Files::Exists(pack) ? HttpReply{.file = pack} : HttpReply{.status = 404};
    });
}

}
