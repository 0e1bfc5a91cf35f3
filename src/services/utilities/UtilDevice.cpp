// The functions of Util for the device's folders.
#include "services/utilities/Util.h"

#include "engine/data/Files.h"
#include "engine/net/ThreadPool.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"
#include "services/platform/android/AndroidNativeManager.h"
#include "services/platform/android/AndroidPermissionUtil.h"
#include "services/platform/android/AndroidUtil.h"

static std::string PathInside(const std::string& folder, const std::string& fileName)
{
    if (!fileName.empty() && Files::IsInside(fileName)) return folder + "/" + fileName;
    Log::Warning("no file of that name can lie in " + folder + ": " + fileName);
    return {};
}

std::string Util::CombinePersistancePath(const std::string& fileName)
{
    return PathInside(QVEngineManager::GetQVPluginsDataFolderPath(), fileName);
}

std::optional<Util::Bytes> Util::ReadFileFromStreamingAssets(const std::string& path)
{
    return AndroidUtil::ReadFileBytesFromAndroidAssetFolder(path);
}
bool Util::IsFileExistInStreamingAssets(const std::string& relativePath)
{
    return AndroidUtil::IsFileExistInAssetFolder(relativePath);
}

void Util::ReadFile_Asynchronous(const std::string& filePath, OnBytes callback, std::string_view logPrefix)
{
    if (!callback) return Debug::LogFormat("{0}callback is null, returning", logPrefix);
    if (!IsFileExist(filePath)) {
        Debug::LogFormat("{0}filePath: {1}, IsFileExist: False, returning", logPrefix, filePath);
        return callback(std::nullopt);
    }
    ThreadPool::Run({}, [filePath] { return ReadAllBytes(filePath); }, std::move(callback));
}

std::string Util::GetExternalStoragePath()
{
    std::string path = AndroidNativeManager::GetExternalStoragePath();
    return path.empty() ? QVEngineManager::GetQVPluginsDataFolderPath() : path;
}

std::optional<std::string> Util::ReadFromExternalStorage_Android(const std::string& fileName)
{
    if (!AndroidPermissionUtil::IsPermissionGranted(AndroidPermissionUtil::PERMISSION_WRITE_EXTERNAL_STORAGE))
        return std::nullopt;
    std::string path = PathInside(GetExternalStoragePath(), fileName);
    return Files::Exists(path) ? ReadAllBytes(path) : std::nullopt;
}

bool Util::WriteFileInExternal_Android(const std::string& fileName, const std::string& data)
{
    std::string path = PathInside(GetExternalStoragePath(), fileName);
    return !path.empty() && WriteFile(path, data);
}
