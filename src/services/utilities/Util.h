// The services' functions for files, folders, packed texts, conversions and dates. They never fail for the caller: on
// errors, they return an absent, empty or default value, and write a line to the developers' log. At rest: the
// functions that are listed last, since nothing calls them yet.
#pragma once

#include "engine/base/program/Log.h"
#include "engine/data/DateTime.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/bytes/Compression.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Routine;
class Texture;
enum class TextureFormat : int;

namespace Util {

using Bytes = std::string;

// --- Paths, folders and search

void CreateAllDirectoriesInPath(const std::string& dirPath);
/// Returns whether the file exists and isn't empty.
bool IsFileExist(const std::string& path);
bool IsDirectoryExist(const std::string& dirPath);
int64_t GetFileSize(const std::string& filePath);
std::string GetFileName(const std::string& filePath, bool withExtension);

enum class SearchOption
{
    TopDirectoryOnly,
    AllDirectories
};
/// Returns the paths of all files that match, in order. Patterns may contain "*" and "?".
std::vector<std::string> SearchFilesAtPath(const std::string& path, std::string_view pattern, SearchOption option);
std::vector<std::string> SearchDirectoriesAtPath(const std::string& path, std::string_view pattern,
                                                 SearchOption option);

// --- Reading and writing files

std::optional<Bytes> ReadAllBytes(const std::string& filePath);
std::optional<std::string> ReadFile(const std::string& filePath, std::string_view logPrefix = {});
std::optional<Bytes> ReadFile_Bytes(const std::string& filePath, std::string_view logPrefix = {});
std::optional<std::vector<std::string>> ReadLines(const std::string& filePath, std::string_view logPrefix = {});
bool ValidateJsonData(std::string_view text);

/// Writes a file, unless there are no bytes.
bool WriteFile(const std::string& filePath, std::string_view bytes, std::string_view logPrefix = {});
bool WriteFile(const std::string& filePath, std::string_view dataToWrite, bool append, std::string_view logPrefix);

/// Writes an object to a file: any record, list or map that Fields can describe.
template <class T> bool WriteObjectToStorage(const T& object, const std::string& fileName)
{
    return WriteFile(fileName, ToJson(object).Write());
}
template <class T> std::optional<T> ReadObject(std::string_view bytes);
/// Reads an object from a file. Absent if there is no file, which isn't logged.
template <class T> std::optional<T> ReadObjectFromStorage(const std::string& fileName);

// --- Deleting and copying

bool DeleteFile(const std::string& filePath);
void DeleteFileRegex(const std::string& parentDir, std::string_view pattern, SearchOption option);
/// Deletes files directly in the folder whose path contains the whole text: "folder/Inbox_" matches
/// "folder/Inbox_1.txt".
bool DeleteFileRegex(const std::string& fileRegex);
/// Deletes a folder with its content; `recursive` has no effect.
bool DeleteDirectory(const std::string& directoryPath, bool recursive);
/// Deletes the files in a folder and all its subfolders; the folders stay.
void DeleteDirectory(const std::string& path);
/// Copies a folder. Two filters apply to files directly in it, but not to those in subfolders: a file extension, and
/// texts that the paths of excluded files contain.
void CopyDirectory(const std::string& source, const std::string& destination, bool copySubDirs,
                   std::string_view ignoreExtension = {}, const std::vector<std::string>& foldersToIgnore = {});

// --- What ships with the game

/// Reads a packaged file, given by its path without the extension. White space at both ends of the text is removed.
std::optional<std::string> ReadFileFromResourceFolder(const std::string& filePath);
std::optional<Bytes> ReadFileFromResourceFolder_Bytes(const std::string& filePath);
std::optional<Bytes> ReadFileFromStreamingAssets(const std::string& path);

// --- The services' data folder, and the one that the player may look into

/// Returns the path of a file in the data folder; empty for a name that would lead out of it.
std::string CombinePersistancePath(const std::string& fileName);
std::string GetExternalStoragePath();

// --- Pictures

std::shared_ptr<Texture> LoadTextureFromFile(const std::string& filePath, bool highQuality, bool shouldCompress);
std::shared_ptr<Texture> GetTexture(const Bytes& bytes, bool highQuality, bool shouldCompress);
/// Reads a picture in the background, and rejects it if it is too large. For pictures from the web.
void GetTexture_Asynchronous(Bytes bytes, std::function<void(std::shared_ptr<Texture>)> callback);
void DestroyTexture(std::shared_ptr<Texture>& texture);
bool CanCompress(const Texture& texture);

// --- Packed texts: a zlib stream, as text in base64

std::optional<Bytes> CompressToBytes(std::string_view data);
std::optional<std::string> CompressToString(std::string_view data);
/// Unpacks the bytes; absent if that fails, or if the result would be larger than `mostBytes`.
std::optional<Bytes> DecompressBytes(std::string_view compressedBytes, size_t mostBytes = Compression::usualLimit);
std::optional<std::string> DecompressToString(std::string_view compressedBase64String,
                                              size_t mostBytes = Compression::usualLimit);

/// Returns the text's MD5 hash as 32 hexadecimal digits in lower case. Characters outside ASCII are replaced by
/// question marks first.
std::string GenerateMD5FromString(std::string_view text);

// --- Values of a JSON object, converted to what the caller wants

std::string GetStringFromJson(const Json& jsonData, std::string_view key, std::string_view defValue);

int ConvertStringToInt(std::string_view value, int defaultValue);
int64_t ConvertStringToLong(std::string_view value, int64_t defaultValue);
/// Reads a number. Commas between its digits are ignored.
double ConvertStringToDouble(std::string_view value, double defaultValue);

// --- Dates and times

/// Returns the time in milliseconds since 1970, in the time zone of the given value.
int64_t GetMilliSeconds(const DateTime& dateTime);
/// Returns whether that many milliseconds have passed since the given time. If the clock was set back, the result is
/// true.
bool HasPassed(int64_t milliseconds, int64_t sinceMilliseconds);
DateTime GetDateFromMillis(double milliseconds);
DateTime GetDateFromMillis(std::string_view milliseconds);
/// Returns the date in a web server's answer in milliseconds since 1970; 0 if it isn't valid.
int64_t GetMillisFromServerTime(std::string_view time);
std::string GetTimeStampWithDate(); // returns the current time in the form day_hour_minute_second

// --- The device

bool IsNetworkAvailable();
const std::string& GetEngineDeviceID();

// --- Functions at rest

/// Creates the folder for the file, including all missing parent folders.
void CreateDirectory(const std::string& filePath);
bool IsFileNotExist(const std::string& path);
/// Returns the path of the first file that matches; empty if there is none.
std::string SearchFileAtPath(const std::string& path, std::string_view pattern, SearchOption option);
std::string SearchDirectoryAtPath(const std::string& path, std::string_view pattern, SearchOption option);
bool IsJsonFile(const std::string& filePath);
bool DeleteLongNameDirectory(const std::string& directoryPath);
void DeleteDirectoriesRegex(const std::string& parentDir, std::string_view pattern, SearchOption option);
/// Deletes what the folder contains. Returns false if a folder inside couldn't be emptied.
bool DeleteFolderContent(const std::string& dirPath);

using OnBytes = std::function<void(const std::optional<Bytes>&)>;
Routine ReadFileFromStreamingAssets(std::string fileName, OnBytes callback);
bool IsFileExistInStreamingAssets(const std::string& relativePath);
/// Reads a file on another thread. If it doesn't exist, the callback is called at once.
void ReadFile_Asynchronous(const std::string& filePath, OnBytes callback, std::string_view logPrefix = {});
std::optional<std::string> ReadFromExternalStorage_Android(const std::string& fileName);
bool WriteFileInExternal_Android(const std::string& fileName, const std::string& data);
void SaveTextureInLocalStorage(const Texture& texture, const std::string& filePath);
TextureFormat GetTextureFormat();
std::optional<std::string> GenerateMD5(const std::string& filePath);

Json GetObjectFromJson(const Json& jsonData, std::string_view key, const Json& defValue);
float GetFloatFromJson(const Json& jsonData, std::string_view key, float defValue);
int GetIntFromJson(const Json& jsonData, std::string_view key, int defValue);
int64_t GetLongFromJson(const Json& jsonData, std::string_view key, int64_t defValue);
bool GetBoolFromJson(const Json& jsonData, std::string_view key, bool defValue);
std::optional<std::string> GetValueFromDictonary(const Json& dict, std::string_view key);

std::string GetTimestamp(); // returns the current time as 18 digits, with a precision of a tenth of a millisecond
void StartProcessWatchTimer();
void StopProcessWatchTimer(std::string_view logMsg);
/// Always false: only some phones aren't supported, or are too slow.
inline bool isDeviceUnsupported() { return false; }
inline bool isLowEndDevice() { return false; }

/// Returns the description of an enumerator, if its enumeration has a table of them: `const EnumTable&
/// DescriptionsOf(MyEnum);`
template <class E> std::optional<std::string> GetDescription(E value)
{
    for (const auto& [text, number] : DescriptionsOf(value).All())
        if (number == static_cast<int>(value)) return std::string(text);
    return std::nullopt;
}

template <class T> std::optional<T> ReadObject(std::string_view bytes)
{
    Result<T> read = ParseRecord<T>(bytes);
    if (read) return std::move(*read);
    Log::Error("Failed to read object from disk: " + read.Error());
    return std::nullopt;
}

template <class T> std::optional<T> ReadObjectFromStorage(const std::string& fileName)
{
    if (!IsFileExist(fileName)) return std::nullopt;
    std::optional<Bytes> bytes = ReadAllBytes(fileName);
    return bytes ? ReadObject<T>(*bytes) : std::nullopt;
}

}
