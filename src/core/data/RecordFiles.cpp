/*
 * Moves records between objects and JSON text. RecordFiles does the conversion, and the derived
 * classes supply ReadText and WriteText for their location. Those that don't override WriteText
 * fail on each SetObject.
 */
#include "core/data/RecordFiles.h"

#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/data/TextAsset.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"

bool RecordFiles::GetObject(const std::string& path, const MemberPlace& object)
{
    std::optional<std::string> text = ReadText(path);
    Result<Json> data = Json::Parse(text.value_or(""));
    // The object is filled only after the whole text was parsed, so malformed JSON leaves it as it
    // was.
    return data && object.FillFrom(*data);
}
bool RecordFiles::SetObject(const MemberPlace& object, const std::string& path)
{
    return WriteText(path, object.ToJson().Write());
}

std::optional<std::string> iCDNJSON::ReadText(const std::string& path) { return PluginsManager::GetFileData(path); }

bool iCDN::GetObject(const std::string& path, const MemberPlace& object)
{
    bool isRead = RecordFiles::GetObject(path, object);
    // Logged for a missing file as well as for one whose content couldn't be used, since both
    // return false.
    if (!isRead) GameLog::Error("There is no record in " + path);
    return isRead;
}
std::optional<std::string> iCDN::ReadText(const std::string& path) { return Resources::ReadFile(path); }

std::optional<std::string> iDocument::ReadText(const std::string& path)
{
    if (!Files::IsInside(path) || !Storage::Exists(path)) return std::nullopt;
    Result<std::string> text = Storage::Read(path);
    return text ? std::optional(std::move(*text)) : std::nullopt;
}
bool iDocument::WriteText(const std::string& path, const std::string& text)
{
    return Files::IsInside(path) && Storage::Write(path, text);
}

// The folder is added before iDocument checks the path, so the check sees the complete one.
// WriteText must use the same folder, or written records wouldn't be found.
std::optional<std::string> iCache::ReadText(const std::string& path) { return iDocument::ReadText("cache/" + path); }
bool iCache::WriteText(const std::string& path, const std::string& text)
{
    return iDocument::WriteText("cache/" + path, text);
}

std::string iResource::WithoutEnding(const std::string& path)
{
    // Only a point after the last slash begins an ending: "ui/pin.png" becomes "ui/pin", but
    // "v1.2/pin" stays. Without a slash, rfind gives npos, and adding 1 makes it 0, so the whole
    // path is the name.
    std::string name = path.substr(path.rfind('/') + 1);
    size_t point = name.rfind('.');
    return point == std::string::npos ? path : Text::Replace(path, name.substr(point), "");
}

bool iResource::GetObject(const std::string& path, const MemberPlace& object)
{
    // A shared pointer is filled from the path itself, not from JSON; other members take the usual
    // way through ReadText.
    bool isPointer = object.type && object.type->kind == FieldKind::Shared;
    return isPointer ? static_cast<bool>(object.FillFrom(WithoutEnding(path))) : RecordFiles::GetObject(path, object);
}
std::optional<std::string> iResource::ReadText(const std::string& path)
{
    auto asset = Resources::Load<TextAsset>(WithoutEnding(path));
    return asset ? std::optional(asset->Text()) : std::nullopt;
}
