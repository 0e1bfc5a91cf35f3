// Packs of content: gzipped tar files in a folder. A file in a pack replaces the game's own file with the same name.
#include "engine/base/program/Guarded.h"
#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Pause.h"
#include "server/Rooms.h"
#include "server/boards/Leagues.h"
#include "server/data/WrittenFiles.h"
#include "services/assetpacks/AssetPackArchive.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

namespace Servers {

namespace {

constexpr std::string_view packEnding = ".tar.gz";

constexpr std::string_view textFolder = "texts/";

/// Whether the file has the form of earlier versions, which had a folder for each language: "texts/German/Menu.json".
bool IsOfOneLanguage(const std::string& path)
{
    return path.starts_with(textFolder) && path.find('/', textFolder.size()) != std::string::npos;
}

/// Checks that a table is valid JSON, also if its name ends with "txt", and that the game's texts are given by
/// language. Files with other contents aren't checked.
Result<void> CheckText(const std::string& path, std::string_view text)
{
    if (!path.ends_with(".json") && !(path.ends_with(".txt") && text.starts_with('{'))) return {};
    const Result<Json> read = Json::Parse(Text::FromFile(text));
    if (!read) return Failure{path + " can't be read: " + read.Error()};
    if (path.starts_with(textFolder) && !IsOfOneLanguage(path))
        for (const auto& [key, texts] : (*read)["texts"].AllMembers())
            if (!texts.IsObject()) return Failure{path + " doesn't say in which language " + key + " is"};
    return {};
}

struct Verdict
{
    bool isTaken = false; // whether games can use the pack
    std::string problem = {};
    std::string calendar = {}; // calendar of leagues, if the pack has one
};

/// Checks whether games can use the pack. Otherwise they would try to load it at each start, without a message here.
Verdict Judge(const QVAssetPack& pack, const std::string& path, const std::stop_token& stop)
{
    if (pack.digest.empty()) return {false, "can't be read"};
    if (!pack.IsSound())
        return {false,
                "reaches nobody: games want a name of letters, digits, \"-\" and \"_\", and no more than 256 MB"};
    bool fits = false;
    Result<void> texts;
    std::string calendar;
    const Result<void> read = AssetPackArchive::Read(path, [&](const std::string& file, std::string_view text) {
        if (stop.stop_requested()) return Result<void>(Failure{"the servers end"});
        fits |=
            !Resources::ListFiles(std::filesystem::path(file).parent_path().string()).empty() || IsOfOneLanguage(file);
        if (texts) texts = CheckText(file, text);
        if (file.ends_with(LeagueCalendar::file)) calendar = Text::FromFile(text);
        return Result<void>();
    });
    if (!read) return {false, "is of no use to games: " + read.Error()};
    if (!fits) return {true, "changes nothing: paths in it begin below \"content\", such as texts/Menu.json"};
    return {true, texts ? "" : "has a slip, and games go on with their own file: " + texts.Error(), calendar};
}

/// The packs in a folder. They may be large, so a thread of their own reads them: each once, when nobody writes it any
/// more.
class Packs
{
public:
    struct Pack
    {
        QVAssetPack named; // the description that games get
        FileVersion file;  // version of the file from which the pack was read
        std::string calendar;
    };

    explicit Packs(std::string folder) : m_folder(std::move(folder))
    {
        m_reader = std::jthread([this](const std::stop_token& stop) { Watch(stop); });
    }
    /// Returns the packs, the newest one last; if several contain the same file, the newest one counts. Absent while
    /// the first packs are still being read, so that none of them seems to be withdrawn.
    std::optional<std::vector<Pack>> Offered() const
    {
        std::lock_guard guard(m_lock);
        return m_offered;
    }
    std::string PathOf(const std::string& name) const { return m_folder + "/" + name + std::string(packEnding); }

private:
    struct File
    {
        FileVersion seen, read;
        std::optional<Pack> pack = {}; // the last complete pack, which games keep while a newer one is being written
    };

    void Watch(const std::stop_token& stop);
    void Read(File& file, const std::string& name, const std::stop_token& stop) const;
    void Offer(const std::map<std::string, File>& files);

    const std::string m_folder;
    mutable std::mutex m_lock;
    std::optional<std::vector<Pack>> m_offered; // the packs that games can get; only used under the lock
    std::jthread m_reader;
};

void Packs::Watch(const std::stop_token& stop)
{
    constexpr auto aMoment = std::chrono::milliseconds(250);
    std::map<std::string, File> files; // the pack files of the folder, by the names of their packs
    do {
        std::map<std::string, File> before = std::exchange(files, {});
        bool areRead = true;
        for (const std::string& file : Files::List(m_folder)) {
            if (!file.ends_with(packEnding)) continue;
            const std::string name = file.substr(0, file.size() - packEnding.size());
            files[name] = std::move(before[name]);
            Read(files[name], name, stop);
            areRead &= files[name].read == files[name].seen;
        }
        if (areRead || Offered()) Offer(files);
    } while (Pause(stop, aMoment));
}

void Packs::Read(File& file, const std::string& name, const std::stop_token& stop) const
{
    const std::string path = PathOf(name);
    const FileVersion now = FileVersion::Of(path);
    const bool isWritten = std::exchange(file.seen, now) != now;
    if (isWritten || file.read == now) return;
    QVAssetPack pack{name, static_cast<int64_t>(now.size), {}};
    Verdict verdict;
    const auto judge = [&] {
        pack.digest = Encoding::ToHex(Digest::Sha256OfFile(path).ValueOr(""));
        verdict = Judge(pack, path, stop);
    };
    // catches exceptions of the check, which may fail, for example because the memory is full
    Guarded(judge, [&] { return path; });
    if (stop.stop_requested() || FileVersion::Of(path) != now) return;
    file.read = now;
    if (!verdict.problem.empty()) TellAuthor(path, verdict.problem);
    if (verdict.isTaken) file.pack = {pack, now, verdict.calendar};
}

void Packs::Offer(const std::map<std::string, File>& files)
{
    std::vector<Pack> packs;
    for (const auto& [name, file] : files)
        if (file.pack) packs.push_back(*file.pack);
    std::ranges::stable_sort(packs, {}, [](const Pack& pack) { return pack.file.time; });
    std::lock_guard guard(m_lock);
    m_offered = std::move(packs);
}

}

void ServePacks(Operations& on, const std::string& folder)
{
    const auto packs = std::make_shared<Packs>(folder);
    on.On("GET /content/packs/*", [packs](Call&) -> HttpReply {
        const auto offered = packs->Offered();
        if (!offered) return {.status = 503};
        Json named = Json::List();
        for (const Packs::Pack& pack : *offered) named.Add(ToJson(pack.named));
        return HttpReply::Json(Json(Json::Members{{"packs", std::move(named)}}).Write());
    });
    // Takes the calendar of leagues from the packs, since the servers need the leagues' times as games know them.
    on.OnTime([packs, last = std::optional<std::string>()](Documents& documents) mutable {
        std::string calendar;
        const auto offered = packs->Offered();
        for (const Packs::Pack& pack : offered.value_or(std::vector<Packs::Pack>()))
            if (!pack.calendar.empty()) calendar = pack.calendar;
        if (offered && calendar != last) Leagues::SetCalendar(documents, last.emplace(calendar));
        return offered ? std::numeric_limits<int64_t>::max() : Now() + 1;
    });
    on.On("GET /content/packs/*/*", [packs](Call& call) -> HttpReply {
        for (const Packs::Pack& pack : packs->Offered().value_or(std::vector<Packs::Pack>()))
            if (pack.named.name == call.parts[0] && pack.named.digest == call.parts[1])
                if (const std::string path = packs->PathOf(pack.named.name); FileVersion::Of(path) == pack.file)
                    return {.file = path};
        return {.status = 404};
    });
}

}
