#include "player/save/ReplacedSaves.h"

#include "engine/data/DateTime.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "player/save/SectionKeys.h"
#include "player/save/SyncInfo.h"
#include "services/platform/HomeServer.h"

#include <algorithm>
#include <filesystem>
#include <ranges>

// preference with the name of the newest replaced save about which the player was asked
static constexpr const char* askedKey = "ReplacedSavesAsked";

static std::string Folder() { return HomeServer::PathOf("replaced"); }
static std::string NameNow() { return std::to_string(DateTime::UtcNow().UnixMilliseconds()) + ".json"; }

static std::vector<std::string> CopiesIn(const std::string& folder, const std::string& beginning)
{
    std::vector<std::string> names = Storage::List(folder);
    std::erase_if(names,
                  [&](const std::string& name) { return !name.starts_with(beginning) || !name.ends_with(".json"); });
    return names;
}

void ReplacedSaves::DeleteOldCopies(const std::string& folder, const std::string& beginning)
{
    constexpr size_t few = 5;
    const std::vector<std::string> names = CopiesIn(folder, beginning);
    if (names.size() <= few) return;
    const auto sizeOf = [&](const std::string& name) {
        std::error_code ignored;
        return std::filesystem::file_size(Storage::PathOf(folder + "/" + name), ignored);
    };
    const std::string largest = *std::ranges::max_element(names, {}, sizeOf);
    for (const std::string& name : names | std::views::take(names.size() - few))
        if (name != largest) KeptFiles::Delete(Storage::PathOf(folder + "/" + name));
}

/// Keeps a copy of the current save. It is on the disk before another save replaces the current one.
void ReplacedSaves::StoreCopy()
{
    Preferences::SaveCopy(Folder() + "/" + NameNow());
    (void)KeptFiles::Finish(); // if the copy can't be written, that is logged, and the player is told
    DeleteOldCopies(Folder());
}

void ReplacedSaves::StoreCopy(const Json& save)
{
    Json texts = Json::Object(); // the save's sections, each as a text, as the preferences contain them
    for (const auto& [key, section] : save.AllMembers()) texts.Set(key, section.Write());
    SectionKeys::StoreIn(texts, save);
    KeptFiles::Write(Storage::PathOf(Folder() + "/" + NameNow()), texts.Write());
    DeleteOldCopies(Folder());
}

Json ReplacedSaves::FindBetter(const Json& than, const std::vector<std::string>& sections,
                               const std::function<SavedProgress(const Json& save)>& progressOf)
{
    const SyncInfo account = SyncInfo::In(than);
    DeleteOldCopies(Folder()); // deletes old copies, of which earlier versions may have left thousands
    for (const std::string& name : std::views::reverse(CopiesIn(Folder(), {}))) {
        if (name <= Preferences::GetText(askedKey)) break;
        const Json kept = Json::Parse(Storage::Read(Folder() + "/" + name).ValueOr(""), JsonLimits::Own()).ValueOr({});
        Json save = Json::Object();
        for (const std::string& key : SectionKeys::In(kept, sections))
            if (Result<Json> section = Json::Parse(kept[key].Text(), JsonLimits::Own())) save.Set(key, *section);
        const SyncInfo its = SyncInfo::In(save);
        const bool isSame = account.IsOfAccount() ? account.IsMatched(its) : !its.IsOfAccount();
        if (isSame && progressOf(than).IsMuchLessThan(progressOf(save))) return save;
    }
    return {};
}

void ReplacedSaves::MarkAsAsked() { Preferences::SetText(askedKey, NameNow()); }
