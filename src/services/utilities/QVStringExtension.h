// Short forms of Util's functions for texts and file names.
// At rest: code that prefers them; Text has most.
#pragma once

#include "engine/data/bytes/Encoding.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/Util.h"

namespace QVStringExtension {

inline std::optional<std::string> CompressToString(std::string_view data) { return Util::CompressToString(data); }
inline std::optional<std::string> DecompressToString(std::string_view compressedBase64String)
{
    return Util::DecompressToString(compressedBase64String);
}
inline std::string ToBase64String(std::string_view value) { return Encoding::ToBase64(value); }
template <class T> std::optional<T> DeserializeToJson(std::string_view text)
{
    return QVJsonHelper::Deserialize<T>(text);
}

inline int64_t GetFileSize(const std::string& filePath) { return Util::GetFileSize(filePath); }
inline std::optional<std::string> GetFileNameWithoutExtension(const std::string& filePath)
{
    return Files::Exists(filePath) ? std::optional(Util::GetFileName(filePath, false)) : std::nullopt;
}

}
