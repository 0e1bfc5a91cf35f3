// Packs of content: gzipped tar files in a folder. Games load them before their own.
#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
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

/// Tables are JSON, whatever their names end with; some lists aren't.
static Result<void> CheckText(const std::string& path, std::string_view text)
{
    if (!path.ends_with(".json") && !(path.ends_with(".txt") && text.starts_with('{'))) return {};
    const Result<Json> read = Json::Parse(Text::FromFile(text));
    if (!read) return Failure{path + " can't be read: " + read.Error()};
    return {};
}

struct Verdict
{
    bool isTaken = false; // by games
    std::string problem = {};
};

/// Games would load what they can't take at each start anew, and say nothing of it here.
static Verdict Judge(const QVAssetPack& pack, const std::string& path)
{
    if (pack.digest.empty()) return {false, "can't be read"};
    if (!pack.IsSound())
        return {false,
                "reaches nobody: games want a name of letters, digits, \"-\" and \"_\", and no more than 256 MB"};
    bool fits = false;
    Result<void> texts;
    const Result<void> read = AssetPackArchive::Read(pack, path, [&](const std::string& file, std::string_view text) {
        fits |= !Resources::ListFiles(std::filesystem::path(file).parent_path().string()).empty();
        if (texts) texts = CheckText(file, text);
        return Result<void>();
    });
    if (!read) return {false, "is of no use to games: " + read.Error()};
    if (!fits) return {true, "changes nothing: paths in it begin below \"content\", such as texts/English.json"};
    return {true, texts ? "" : "has a slip, and games go on with their own file: " + texts.Error()};
}

/// Empty where it can't be read.
static std::string DigestOf(const std::string& path)
{
    const Result<std::string> bytes = Files::Read(path);
    return bytes ? Encoding::ToHex(Digest::Sha256(*bytes)) : "";
}

struct Pack
{
    std::filesystem::file_time_type time;
    QVAssetPack read;  // as the file is now
    QVAssetPack named; // as games are told of it: while a newer one isn't whole yet, they keep what they have
};

/// Read once while it stays as it is.
static const Pack& PackIn(const std::string& path)
{
    static std::map<std::string, Pack> known; // one question is answered at a time
    std::error_code ignored;
    const std::filesystem::directory_entry file(path, ignored);
    const auto time = file.last_write_time(ignored);
    const auto size = static_cast<int64_t>(file.file_size(ignored));
    Pack& pack = known[path];
    if (!pack.read.digest.empty() && pack.time == time && pack.read.size == size) return pack;
    const std::string name = file.path().filename().string();
    pack.time = time;
    pack.read = {.name = name.substr(0, name.size() - packEnding.size()), .size = size, .digest = DigestOf(path)};
    const Verdict verdict = Judge(pack.read, path);
    if (!verdict.problem.empty()) TellWhoeverWrote(path, verdict.problem);
    if (verdict.isTaken) pack.named = pack.read;
    return pack;
}

/// The newest one comes last, and counts where several have the same file.
static Json Named(const std::string& folder)
{
    std::vector<Pack> packs;
    for (const std::string& file : Files::List(folder))
        if (file.ends_with(packEnding))
            if (const Pack& pack = PackIn(folder + "/" + file); !pack.named.name.empty()) packs.push_back(pack);
    std::ranges::stable_sort(packs, {}, &Pack::time);
    Json named = Json::List();
    for (const Pack& pack : packs) named.Add(ToJson(pack.named));
    return Json::Members{{"packs", std::move(named)}};
}

void ServePacks(Operations& on, const std::string& folder)
{
    on.On("GET /content/packs/*", [folder](Call&) { return HttpReply::Json(Named(folder).Write()); });
    on.On("GET /content/packs/*/*", [folder](Call& call) -> HttpReply {
        const std::string& name = call.parts[0];
        const bool isName = !folder.empty() && name.find_first_of("/\\") == name.npos;
        const std::string pack = folder + "/" + name + std::string(packEnding);
        const bool isThere = isName && Files::Exists(pack) && PackIn(pack).read.digest == call.parts[1];
        return isThere ? HttpReply{.file = pack} : HttpReply{.status = 404};
    });
}

}
