#include "services/remotedata/JsonSchema.h"

#include "engine/data/Json.h"
#include "engine/data/ResourceCopies.h"
#include "engine/data/Text.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/CDNFileInfo.h"
#include "services/remotedata/NewsFeed.h"
#include "services/utilities/Convert.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/Util.h"

#include <algorithm>
#include <array>

static std::map<std::string, std::string, std::less<>> ReadVariables(const Json& values)
{
    std::map<std::string, std::string, std::less<>> variables;
    for (const auto& [name, value] : values.AllMembers())
        if (!value.IsNull()) variables[name] = Convert::ToText(value);
    return variables;
}

static std::vector<std::shared_ptr<CDNFileInfo>> ReadFiles(const Json& entries)
{
    std::vector<std::shared_ptr<CDNFileInfo>> files;
    for (const Json& entry : entries.AllItems()) {
        if (std::shared_ptr<CDNFileInfo> file = CDNFileInfo::Read(entry)) {
            file->UpdateFileInfo();
            files.push_back(std::move(file));
        } else {
            Debug::LogFormat("GameBalancing->ParseFilesDataFromJSON->>Exception: {0}",
                             "an entry is no file of the game");
        }
    }
    return files;
}

/// Reads the list of news; absent if two of them have the same position.
static std::optional<JsonSchema::NewsFeedList> ReadNewsFeeds(const Json& items)
{
    if (!items.IsList()) return std::nullopt;
    std::map<int, std::shared_ptr<NewsFeed>> byPosition;
    for (const Json& item : items.AllItems()) {
        auto newsFeed = std::make_shared<NewsFeed>(item);
        if (item.IsObject() && byPosition.emplace(newsFeed->position, newsFeed).second) continue;
        Debug::LogFormat("GameBalancing->ParseNewsFeedsFromJSON->>Exception: {0}",
                         "two items have one position, or one is none");
        return std::nullopt;
    }
    JsonSchema::NewsFeedList list;
    for (auto& [position, newsFeed] : byPosition) list.push_back(std::move(newsFeed));
    return list;
}

/// Returns a member as a number: -1 if it is missing; absent if it isn't a number.
static std::optional<double> NumberOf(const Json& reply, std::string_view key)
{
    const Json* value = reply.Find(key);
    return value ? Convert::ToDouble(*value) : -1.0;
}

std::unique_ptr<JsonSchema> JsonSchema::Read(const Json& reply)
{
    std::optional<double> version = NumberOf(reply, "gameVariableVersion");
    std::optional<double> cohort = NumberOf(reply, "cohortId");
    if (!version || !cohort) {
        Debug::LogFormat("GameBalancing->ParseJSONData->>Exception: {0}", "the version or the cohort is no number");
        return nullptr;
    }
    auto schema = std::make_unique<JsonSchema>();
    schema->gameVariableVersion = static_cast<float>(*version);
    schema->cohortId = Json(*cohort).Int();
    schema->gameVariables = ReadVariables(reply["gameVariables"]);
    schema->files = ReadFiles(reply["files"]);
    schema->newsFeedList = ReadNewsFeeds(reply["newsFeeds"]);
    return schema;
}

CDNFileInfo* JsonSchema::FindFile(std::string_view fileName) const
{
    auto found = std::find_if(files.begin(), files.end(), [&](const auto& file) { return file->name == fileName; });
    return found == files.end() ? nullptr : found->get();
}

bool JsonSchema::AreFilesDownloaded(bool onlyRequired) const
{
    return std::all_of(files.begin(), files.end(), [&](const auto& file) {
        return file->isFileDownloaded || (onlyRequired && !file->isRequiredOnLaunch);
    });
}

bool JsonSchema::IsDownloading() const
{
    return std::any_of(files.begin(), files.end(), [](const auto& file) { return file->isDownloading; });
}

void JsonSchema::DownloadFiles() const { StartFilesDownload(!AreFilesDownloaded(true)); }
void JsonSchema::DownloadNonRequiredFiles() const { StartFilesDownload(false); }

void JsonSchema::StartFilesDownload(bool areRequired) const
{
    for (const auto& file : files)
        if (file->isRequiredOnLaunch == areRequired && !file->isFileDownloaded) file->DownloadFile_Bytes();
}

static std::string PlatformFolder()
{
    switch (DeviceInfoManager::GetPlatform()) {
    case Plateform::IOS:
        return "cdn_files_ios/";
    case Plateform::Amazon:
        return "cdn_files_amazon/";
    default:
        return "cdn_files_android/";
    }
}

static constexpr const char* packagedTables = "QuovaneGamesData/game_variable_api_files/";

std::string JsonSchema::GetLocalFileData_Byte(const std::string& fileName)
{
    for (const std::string& folder : {PlatformFolder(), std::string("cdn_files/")}) {
        auto bytes = Util::ReadFileFromResourceFolder_Bytes(packagedTables + folder + fileName);
        if (bytes && !bytes->empty()) return std::move(*bytes);
        if (bytes) Debug::LogError(fileName + " is empty");
    }
    Debug::LogFormat("GameBalancing->GetLocalFileData->>Didn't Find File in any location: {0}", fileName);
    return {};
}

bool JsonSchema::AnyLocalCopy(const std::string& fileName, const std::function<bool(const std::string& text)>& serves)
{
    return std::ranges::any_of(std::array{PlatformFolder(), std::string("cdn_files/")}, [&](const auto& folder) {
        return Resources::AnyCopy(packagedTables + folder + fileName,
                                  [&](const std::string& bytes) { return serves(Text::Trim(Text::FromFile(bytes))); });
    });
}

std::string JsonSchema::GetLocalFileData(const std::string& fileName, bool isLocalFileEncrypted)
{
    std::string text = Text::Trim(Text::FromFile(GetLocalFileData_Byte(fileName)));
    return isLocalFileEncrypted ? CryptoUtil::DecryptData(text).value_or("") : text;
}
