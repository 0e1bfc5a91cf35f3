// Packs of content: gzipped tar files in a folder. Games load them before their own.
#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Rooms.h"
#include "server/data/WrittenFiles.h"
#include "services/assetpacks/AssetPackArchive.h"

#include <algorithm>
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

/// The newest one comes last, and counts where several have the same file.
static Json Named(const std::string& folder)
{
    std::vector<std::pair<std::filesystem::file_time_type, QVAssetPack>> packs;
    for (const std::string& file : Files::List(folder)) {
        if (!file.ends_with(packEnding)) continue;
        const std::string path = folder + "/" + file;
        std::error_code ignored;
        const std::filesystem::directory_entry entry(path, ignored);
        QVAssetPack pack{.name = file.substr(0, file.size() - packEnding.size()),
                         .size = static_cast<int64_t>(entry.file_size(ignored)),
                         .digest = DigestOf(path, entry)};
        if (pack.digest.empty())
            TellWhoeverWrote(path, "can't be read");
        else if (!pack.IsSound())
            TellWhoeverWrote(path, "reaches nobody: games want a name of letters, digits, \"-\" and \"_\", and no "
                                   "more than 256 MB");
        else
            packs.emplace_back(entry.last_write_time(ignored), std::move(pack));
    }
    std::ranges::stable_sort(packs, {}, [](const auto& each) { return each.first; });
    Json named = Json::List();
    for (const auto& [time, pack] : packs) named.Add(ToJson(pack));
    return Json::Members{{"packs", std::move(named)}};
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
