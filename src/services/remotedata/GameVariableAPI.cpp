#include "services/remotedata/GameVariableAPI.h"

#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/ThreadPool.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineManager.h"
#include "services/remotedata/CDNFileInfo.h"
#include "services/utilities/Convert.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

constexpr int timeOutJSONReq = 10; // longest time that the request for the variables may take, in seconds
constexpr const char* KEY_LOCAL_GAME_VARIABLES_VERSION = "local_game_variable_version";
constexpr const char* KEY_LOCAL_COHORT_ID = "local_cohort_id";
constexpr const char* pathDefaultData = "QuovaneGamesData/game_variable_api_files/game_variable_";

namespace {

using Reply = std::optional<Json>; // the service's answer, a JSON object; absent if there is none

struct State
{
    std::unique_ptr<JsonSchema> jsonSchema;
    Reply localJsonData;        // the last answer, as it is stored on the device; absent until it is read
    Reply defaultLocalJsonData; // the answer that is shipped with the game
    std::map<std::string, std::string, std::less<>> packagedMD5;
    bool isAllRequiredFilesDownload = false;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

Reply Parse(std::string_view text)
{
    constexpr size_t mostBytes = 2 << 20; // limit for the size of an answer, since it is read again at each start
    Result<Json> json = Json::Parse(text, {.bytes = mostBytes});
    return json && json->Count() > 0 && json->IsObject() ? Reply(std::move(*json)) : std::nullopt;
}

Reply Decrypt(std::string_view text) { return Parse(CryptoUtil::DecryptData(text).value_or("")); }

std::string PathOfLocalData() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/GameVariable_JSON.bin"; }

std::string PlatformName()
{
    switch (DeviceInfoManager::GetPlatform()) {
    case Plateform::Android:
    case Plateform::WebGL:
        return "android";
    case Plateform::IOS:
        return "ios";
    case Plateform::Amazon:
        return "amazon";
    default:
        return {}; // no answer is shipped with the game for this platform
    }
}

const Reply& GetLocalUpdatedData()
{
    Reply& data = Get().localJsonData;
    if (!data) data = Decrypt(Util::ReadFile(PathOfLocalData()).value_or(""));
    return data;
}

/// Returns the packaged answer, which may be encrypted or not, depending on the build.
const Reply& GetLocalDefaultData()
{
    Reply& data = Get().defaultLocalJsonData;
    if (data) return data;
    std::string text = Util::ReadFileFromResourceFolder(pathDefaultData + PlatformName()).value_or("");
    data = text.starts_with('{') ? Parse(text) : Decrypt(text);
    return data;
}

const Reply& GetLocalJsonData()
{
    const Reply& updated = GetLocalUpdatedData();
    return updated ? updated : GetLocalDefaultData();
}

/// Reads the versions of the packaged files. After an update of the game, stores them as the current ones.
void InitializeMD5ForFile()
{
    Get().packagedMD5.clear();
    const Reply& packaged = GetLocalDefaultData();
    if (!packaged)
        return Debug::LogFormat(
            "GameBalancing->InitializeMD5ForFile->>Error in getting Default QV Game Balancing Data");
    bool isNewBuild = GameBalancingPlugin::IsBuildVersionChanged();
    for (const Json& entry : (*packaged)["files"].AllItems()) {
        std::shared_ptr<CDNFileInfo> file = CDNFileInfo::Read(entry);
        if (!file) continue;
        Get().packagedMD5[file->name] = file->md5;
        if (isNewBuild) file->UpdateLocalMD5(file->md5);
    }
}

/// Stores an answer on the device, and its version only if that has succeeded.
void UpdateLocalUpdatedJson(const Json& reply, float version)
{
    bool isKnown = version == QVPlayerPref::GetFloat(KEY_LOCAL_GAME_VARIABLES_VERSION, 0.0f);
    if (isKnown && GetLocalUpdatedData()) return;
    std::optional<std::string> encrypted = CryptoUtil::EncryptData(reply.Write());
    if (!encrypted || !Util::WriteFile(PathOfLocalData(), *encrypted))
        return Debug::LogFormat("GameBalancing->UpdateLocalUpdatedJson->>Unable To save Updated Server Json");
    Get().localJsonData = reply;
    QVPlayerPref::SetFloat(KEY_LOCAL_GAME_VARIABLES_VERSION, version);
}

std::unique_ptr<JsonSchema> ReadServerData(Reply reply)
{
    if (!reply) return nullptr;
    // without variables in the answer, nothing has changed at the server, so the last ones stay
    if ((*reply)["gameVariables"].AllMembers().empty())
        if (const Reply& last = GetLocalJsonData()) reply->Set("gameVariables", (*last)["gameVariables"]);
    std::unique_ptr<JsonSchema> schema = JsonSchema::Read(*reply);
    if (schema) UpdateLocalUpdatedJson(*reply, schema->gameVariableVersion);
    return schema;
}

std::unique_ptr<JsonSchema> ReadLocalData()
{
    Debug::LogFormat("GameBalancing->Initialize->>Unable To get data from server, Trying Local data");
    const Reply& local = GetLocalJsonData();
    return local ? JsonSchema::Read(*local) : nullptr;
}

/// Reads the server's answer, or else the one stored on the device, or else the packaged one. The result is empty, but
/// never null, if there is none.
std::unique_ptr<JsonSchema> ReadBestData(Reply reply)
{
    std::unique_ptr<JsonSchema> schema = ReadServerData(std::move(reply));
    if (!schema) schema = ReadLocalData();
    if (schema) return schema;
    Debug::LogFormat("GameBalancing->Initialize->>Unable to load Game Variable Data");
    return std::make_unique<JsonSchema>();
}

void UseReply(Reply reply, bool shouldDownloadNewsFeedImages)
{
    std::unique_ptr<JsonSchema> schema = ReadBestData(std::move(reply));
    if (schema->cohortId != QVPlayerPref::GetInt(KEY_LOCAL_COHORT_ID, 0))
        QVPlayerPref::SetInt(KEY_LOCAL_COHORT_ID, schema->cohortId);

    State& state = Get();
    state.jsonSchema = std::move(schema);
    state.isAllRequiredFilesDownload = state.jsonSchema->AreFilesDownloaded(true);
    state.jsonSchema->DownloadFiles();
    if (!state.jsonSchema->newsFeedList) return;
    GameVariableAPI::UpdateLocalNewsFeedData(*state.jsonSchema->newsFeedList);
    if (shouldDownloadNewsFeedImages) GameVariableAPI::DownloadNewsFeedImages(false);
}

/// Requests the variables; absent if the service can't be reached, or its answer is invalid.
void GetJSONFromServer(bool isNewsFeedsEnabled, std::function<void(Reply)> done)
{
    auto take = [done](Reply reply) {
        if (!reply)
            Debug::LogFormat("GameBalancing->GetJSONFromServer->>Exception: {0}", "the server sent something else");
        done(std::move(reply));
    };
    auto read = [done, take](const NetworkUtil::Answer& body, const ResponseHeader&) {
        if (!body) return done(std::nullopt);
        ThreadPool::Run({}, [text = *body] { return Decrypt(text); }, take);
    };
    NetworkUtil::WebRequest(ProjectManager::GetInstance().gameVariableApiUrl,
                            GameVariableAPI::GetDataToSendToServer(isNewsFeedsEnabled), timeOutJSONReq, read,
                            HTTPMethod::GET, "GameBalancing.GetJSONFromServer->>");
}

bool IsOk(const Json& status) { return Text::ToLower(Convert::ToText(status)) == "ok"; }

}

std::string GameVariableAPI::GetDataToSendToServer(bool isNewsFeedsEnabled)
{
    auto field = [](std::string_view name, std::string_view value) {
        return "&" + std::string(name) + "=" + Encoding::ToUrl(value);
    };
    // Version of the last answer. If the stored answer is damaged, version 0 makes the service send everything again.
    float version = GetLocalUpdatedData() ? QVPlayerPref::GetFloat(KEY_LOCAL_GAME_VARIABLES_VERSION, 0.0f) : 0.0f;
    int cohort = std::max(0, QVPlayerPref::GetInt(KEY_LOCAL_COHORT_ID, 0));
    return "?gameId=" + Encoding::ToUrl(ProjectManager::GetInstance().GameId()) +
           field("uniqueId", DeviceInfoManager::GetDeviceUniqueIdentifier()) +
           field("gameVariableVersion", Text::Exact(version)) + field("cohortId", std::to_string(cohort)) +
           field("buildVersion", DeviceInfoManager::GetBuildVersion()) +
           field("isNewsFeedRequired", isNewsFeedsEnabled ? "true" : "false") +
           field("language", DeviceInfoManager::GetLanguage());
}

void GameVariableAPI::Initialize(bool shouldDownloadNewsFeedImages, std::function<void()> callback,
                                 bool isNewsFeedsEnabled)
{
    if (Schema() && Schema()->IsDownloading()) {
        Debug::LogFormat("GameBalancing->Initialize->>Initialization/File Downloading already in progress");
        return callback();
    }
    InitializeMD5ForFile();
    GetJSONFromServer(isNewsFeedsEnabled, [=](Reply reply) {
        bool isRefused = reply && reply->Has("status") && !IsOk((*reply)["status"]);
        UseReply(isRefused ? std::nullopt : std::move(reply), shouldDownloadNewsFeedImages);
        callback();
    });
}

const JsonSchema* GameVariableAPI::Schema() { return Get().jsonSchema.get(); }
bool GameVariableAPI::IsAllRequiredFilesDownload() { return Get().isAllRequiredFilesDownload; }

bool GameVariableAPI::IsMD5SameAsDefaultBuildData(const CDNFileInfo& file)
{
    auto packaged = Get().packagedMD5.find(file.name);
    return packaged != Get().packagedMD5.end() && packaged->second == file.md5;
}

void GameVariableAPI::OnFileDownloaded(const CDNFileInfo& file)
{
    GameBalancingPlugin::OnFileDownloadComplete.Raise(file.name);
    if (!file.isRequiredOnLaunch || !Schema()->AreFilesDownloaded(true)) return;
    Get().isAllRequiredFilesDownload = true;
    Schema()->DownloadNonRequiredFiles();
    GameBalancingPlugin::OnAllRequiredFilesDownloadComplete.Raise();
}

void GameVariableAPI::ForgetLastAnswer()
{
    QVPlayerPref::SetFloat(KEY_LOCAL_GAME_VARIABLES_VERSION, 0.0f);
    Util::DeleteFile(PathOfLocalData());
    Get().localJsonData.reset();
}

void GameVariableAPI::IsAnyRequiredFileChangeOnServer(GameBalancingPlugin::OnGameBalancingFilesQueryComplete callback)
{
    GetJSONFromServer(false, [callback](const Reply& reply) {
        std::unique_ptr<JsonSchema> offered = reply && IsOk((*reply)["status"]) ? JsonSchema::Read(*reply) : nullptr;
        callback(offered && !offered->AreFilesDownloaded(true));
    });
}
