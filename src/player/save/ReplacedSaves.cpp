#include "player/save/ReplacedSaves.h"

#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "player/save/SavedProgress.h"
#include "player/save/SyncInfo.h"
#include "services/platform/HomeServer.h"

#include <ranges>

static constexpr const char* askedKey = "ReplacedSavesAsked"; // until which one

static std::string Folder() { return HomeServer::PathOf("replaced"); }
static std::string NameNow() { return std::to_string(DateTime::UtcNow().UnixMilliseconds()) + ".json"; }

void ReplacedSaves::LeaveFew(const std::string& folder, const std::string& beginning)
{
    constexpr size_t few = 5;
    std::vector<std::string> names = Storage::List(folder);
    std::erase_if(names, [&](const std::string& name) { return !name.starts_with(beginning); });
    for (size_t i = 0; i + few < names.size(); ++i) Storage::Delete(folder + "/" + names[i]);
}

void ReplacedSaves::Keep()
{
    Preferences::SaveCopy(Folder() + "/" + NameNow());
    LeaveFew(Folder());
}

static SyncInfo AccountOf(const Json& save)
{
    SyncInfo account;
    (void)account.Load(save["syncInfo"].Text());
    return account;
}

Json ReplacedSaves::FindBetter(const Json& than, const std::vector<std::string>& sections)
{
    const SyncInfo account = AccountOf(than);
    for (const std::string& name : std::views::reverse(Storage::List(Folder()))) {
        if (name <= Preferences::GetText(askedKey)) break;
        const Json kept = Json::Parse(Storage::Read(Folder() + "/" + name).ValueOr(""), JsonLimits::Own()).ValueOr({});
        Json save = Json::Object();
        for (const std::string& key : sections)
            if (Result<Json> section = Json::Parse(kept[key].Text(), JsonLimits::Own())) save.Set(key, *section);
        const SyncInfo its = AccountOf(save);
        const bool isSame = account.IsOfAccount() ? account.IsMatched(its) : !its.IsOfAccount();
        if (isSame && SavedProgress::Of(than).IsMuchLessThan(SavedProgress::Of(save))) return save;
    }
    return {};
}

void ReplacedSaves::HasAsked() { Preferences::SetText(askedKey, NameNow()); }
