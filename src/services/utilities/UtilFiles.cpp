// The part of Util for whole files that are written by the game or shipped with it.
#include "services/utilities/Util.h"

#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/data/TextAsset.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"
#include "services/logging/Debug.h"

#include <filesystem>

static void LogTime(std::string_view logPrefix, double start, const std::string& path)
{
    Debug::LogFormat("{0}TimeTaken Seconds: {1}, File: {2}", logPrefix, Time::RealSinceStart() - start, path);
}

int64_t Util::GetFileSize(const std::string& filePath)
{
    std::error_code error;
    uintmax_t size =
        std::filesystem::is_regular_file(filePath, error) ? std::filesystem::file_size(filePath, error) : 0;
    return error ? 0 : static_cast<int64_t>(size);
}

bool Util::IsFileExist(const std::string& path) { return GetFileSize(path) > 0; }
bool Util::IsFileNotExist(const std::string& path) { return !IsFileExist(path); }

std::string Util::GetFileName(const std::string& filePath, bool withExtension)
{
    std::filesystem::path path(filePath);
    return (withExtension ? path.filename() : path.stem()).string();
}

std::optional<Util::Bytes> Util::ReadAllBytes(const std::string& filePath)
{
    if (!IsFileExist(filePath)) {
        Debug::Log("QV_Util->>ReadAllBytes->>File Not Exist, File:" + filePath);
        return std::nullopt;
    }
    Result<Bytes> bytes = Files::Read(filePath);
    if (bytes) return std::move(*bytes);
    Debug::LogImportant(" {0}", bytes.Error());
    return std::nullopt;
}

std::optional<Util::Bytes> Util::ReadFile_Bytes(const std::string& filePath, std::string_view logPrefix)
{
    Debug::LogFormat("{0}File path : {1}", logPrefix, filePath);
    double start = Time::RealSinceStart();
    std::optional<Bytes> bytes = ReadAllBytes(filePath);
    LogTime(logPrefix, start, filePath);
    return bytes;
}

std::optional<std::string> Util::ReadFile(const std::string& filePath, std::string_view logPrefix)
{
    return ReadFile_Bytes(filePath, logPrefix);
}

std::optional<std::vector<std::string>> Util::ReadLines(const std::string& filePath, std::string_view logPrefix)
{
    double start = Time::RealSinceStart();
    std::optional<Bytes> bytes = IsFileExist(filePath) ? ReadAllBytes(filePath) : std::nullopt;
    if (!bytes) {
        Debug::LogFormat("{0}ReadLines->>filePath: {1}, IsFileExist: {2}, returning", logPrefix, filePath, false);
        return std::nullopt;
    }
    std::string text = Text::Replace(Text::FromFile(*bytes), "\r\n", "\n");
    std::vector<std::string> lines = Text::Lines(Text::Replace(text, "\r", "\n"));
    Debug::LogFormat("{0}ReadLines->>TimeTaken Seconds: {1}, File: {2}", logPrefix, Time::RealSinceStart() - start,
                     filePath);
    return lines;
}

bool Util::ValidateJsonData(std::string_view text) { return static_cast<bool>(Json::Parse(text)); }

bool Util::IsJsonFile(const std::string& filePath)
{
    return IsFileExist(filePath) && ValidateJsonData(ReadAllBytes(filePath).value_or(""));
}

bool Util::WriteFile(const std::string& filePath, std::string_view bytes, std::string_view logPrefix)
{
    if (bytes.empty()) {
        Debug::LogFormat("{0}bytes are null or empty not writing file, path={1}", logPrefix, filePath);
        return false;
    }
    double start = Time::RealSinceStart();
    bool isWritten = Files::Write(filePath, bytes);
    if (isWritten)
        LogTime(logPrefix, start, filePath);
    else
        Debug::LogFormat("{0}Write file to {1} \nSucceed : False", logPrefix, filePath);
    return isWritten;
}

bool Util::WriteFile(const std::string& filePath, std::string_view dataToWrite, bool append, std::string_view logPrefix)
{
    double start = Time::RealSinceStart();
    bool isWritten = append ? Files::Append(filePath, dataToWrite) : Files::Write(filePath, dataToWrite);
    LogTime(logPrefix, start, filePath);
    Debug::LogFormat("QVUtils.WriteFile->>Write file to {0} Succeed : {1}", filePath, isWritten);
    return isWritten;
}

std::optional<Util::Bytes> Util::ReadFileFromResourceFolder_Bytes(const std::string& filePath)
{
    size_t dot = filePath.rfind('.');
    std::string path = dot == std::string::npos || dot == 0 ? filePath : filePath.substr(0, dot);
    Debug::Log("Resource Path: " + path);
    auto asset = Resources::Load<TextAsset>(path);
    return asset ? std::optional(asset->Text()) : std::nullopt;
}

std::optional<std::string> Util::ReadFileFromResourceFolder(const std::string& filePath)
{
    std::optional<Bytes> bytes = ReadFileFromResourceFolder_Bytes(filePath);
    return bytes ? std::optional(Text::Trim(Text::FromFile(*bytes))) : std::nullopt;
}

Routine Util::ReadFileFromStreamingAssets(std::string fileName, OnBytes callback)
{
    std::optional<Bytes> bytes = Resources::ReadFile("StreamingAssets/QuovaneGamesPlugins/" + fileName);
    // waits for a frame, so that the callback is never called before this function has returned to the caller
    co_await NextFrame();
    if (bytes)
        Debug::LogImportant("Read Image Successfully: {0}", fileName);
    else
        Debug::LogImportant("Error in reading image: there is no {0}", fileName);
    if (callback) callback(bytes);
}
