#include "services/remotedata/CDNFileInfo.h"

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Compression.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/ThreadPool.h"
#include "engine/net/WebRequest.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"
#include "services/remotedata/GameVariableAPI.h"
#include "services/remotedata/JsonSchema.h"
#include "services/remotedata/QVPluginsManager.h"
#include "services/utilities/Convert.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

constexpr size_t mostBytes = size_t{32} << 20; // limit for the size of a file, before and after unpacking
constexpr const char* KEY_LOCAL_MD5 = "_local_md5";

static bool HasText(const Json& entry, std::string_view key, std::string_view yes)
{
    return Text::ToLower(Text::Trim(Convert::ToText(entry[key]))) == yes;
}

std::shared_ptr<CDNFileInfo> CDNFileInfo::Read(const Json& entry)
{
    auto file = std::make_shared<CDNFileInfo>();
    file->name = Convert::ToText(entry["name"]);
    if (file->name.empty() || !Files::IsInside(file->name)) return nullptr;
    file->cdnUrl = Convert::ToText(entry["cdnUrl"]);
    file->md5 = Convert::ToText(entry["md5"]);
    file->isEncrypted = HasText(entry, "isEncrypted", "yes");
    file->isCompressed = HasText(entry, "isCompressed", "yes");
    file->isRequiredOnLaunch = HasText(entry, "isRequiredOnLaunch", "1");
    file->isContentInBytes = Convert::ToBool(entry["isContentInBytes"]).value_or(false);
    return file;
}

std::string CDNFileInfo::GetLocalMD5() const { return QVPlayerPref::GetString(name + KEY_LOCAL_MD5, ""); }
void CDNFileInfo::UpdateLocalMD5(const std::string& localMD5) const
{
    QVPlayerPref::SetString(name + KEY_LOCAL_MD5, localMD5);
}

std::string CDNFileInfo::GenerateLocalPath() const
{
    return QVEngineManager::GetQVPluginsDataFolderPath() + "/CDN_Files/" + name;
}
bool CDNFileInfo::IsFileExist() const { return Util::IsFileExist(GenerateLocalPath()); }

void CDNFileInfo::UpdateFileInfo()
{
    bool isCurrent = md5 == GetLocalMD5() && (GameVariableAPI::IsMD5SameAsDefaultBuildData(*this) || IsFileExist());
    isFileDownloaded = isCurrent;
    isFileChangedOnServer = !isCurrent;
    if (!isCurrent) Debug::LogFormat("GameBalancing->UpdateFileInfo->>Md5 changed, Will download file: {0}", name);
}

namespace {

/// What the background thread needs to know about a file to store it.
struct Arrival
{
    // the finished download, which contains the file's bytes, so that they needn't be copied
    std::shared_ptr<WebTransfer> transfer;
    std::string name, path;
    bool isCompressed, isEncrypted, isContentInBytes;
};

Result<std::string> Inflate(std::string_view packed)
{
    return Compression::Inflate(packed, Compression::Wrapper::Zlib, mostBytes);
}

Result<std::string> Unpack(const Arrival& file)
{
    const std::string& body = file.transfer->Response().body;
    if (!file.isEncrypted && !file.isCompressed) return body;
    std::optional<std::string> bytes = file.isContentInBytes ? body : Encoding::FromBase64(body);
    if (!bytes) return Failure{"it is no base64"};
    if (!file.isEncrypted) {
        Result<std::string> plain = Inflate(*bytes);
        if (plain || !file.isContentInBytes) return plain;
        // if the server has announced bytes but sent a text, that text is base64
        return Inflate(Encoding::FromBase64(body).value_or(""));
    }
    bytes = CryptoUtil::DecryptBytes(*bytes);
    if (!bytes) return Failure{"it can't be decrypted"};
    return file.isCompressed ? Inflate(*bytes) : std::move(*bytes);
}

/// Unpacks a file that has arrived, and stores it. Runs in the background.
Result<void> UnpackAndStore(const Arrival& file)
{
    Result<std::string> content = Unpack(file);
    if (!content) return content.Why();
    if (content->empty()) return Failure{"it is empty"};
    // Rejects the file if it isn't valid JSON but the packaged one is, since a login page or an error page also arrives
    // as a success.
    if (!Util::ValidateJsonData(*content) && Util::ValidateJsonData(JsonSchema::GetLocalFileData_Byte(file.name)))
        return Failure{"it is no JSON, as the packaged copy is"};
    if (!Files::Write(file.path, *content)) return Failure{"it can't be written"};
    return {};
}

Routine Download(std::shared_ptr<CDNFileInfo> file, std::function<void(const Result<void>& outcome)> done)
{
    Debug::LogFormat("GameBalancing->DownloadFile_Bytes->>Downloading file: {0}", file->name);
    WebRequest request = WebRequest::Get(file->cdnUrl);
    request.mostBytes = mostBytes;
    // 0 means no time limit: slow connections may take as long as they need; those that transfer nothing are still
    // given up
    request.timeoutSeconds = 0.0f;
    request.canWait = true; // requests for prices and logins are sent before this one
    std::shared_ptr<WebTransfer> transfer = request.Send();
    co_await transfer->Finished();
    if (!transfer->Response().IsSuccess()) {
        done(Failure{transfer->Response().message});
        co_return;
    }
    Arrival arrival{transfer,           file->name,        file->GenerateLocalPath(),
                    file->isCompressed, file->isEncrypted, file->isContentInBytes};
    ThreadPool::Run({}, [arrival] { return UnpackAndStore(arrival); }, done);
}

}

void CDNFileInfo::DownloadFile_Bytes()
{
    isDownloading = true;
    auto done = [file = shared_from_this()](const Result<void>& outcome) { file->Finish(outcome); };
    QVPluginsManager::GetQVPluginManager()->StartRoutine(Download(shared_from_this(), done));
}

void CDNFileInfo::Finish(const Result<void>& outcome)
{
    isDownloading = false;
    isFileDownloaded = static_cast<bool>(outcome);
    if (!isFileDownloaded)
        return Debug::LogFormat("GameBalancing->DownloadFile_Bytes->>Error: {0}, fileName: {1}", outcome.Error(), name);
    UpdateLocalMD5(md5); // stores the file's version last, so that an incomplete file is downloaded again
    Debug::LogFormat("GameBalancing->DownloadFile_Bytes->>File Downloaded Successfully, fileName: {0}", name);
    GameVariableAPI::OnFileDownloaded(*this);
}
