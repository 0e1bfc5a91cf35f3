#include "core/data/iCDNEngineJSON.h"

#include "engine/data/JsonRecords.h"
#include "engine/data/bytes/Digest.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/JsonSchema.h"
#include "services/remotedata/PluginsManager.h"

bool iCDNEngineJSON::ReadAnyCopy(const std::string& path, const std::function<bool(const std::string& json)>& serves)
{
    const std::string served = PluginsManager::GetFileData(path);
    return serves(served) || JsonSchema::AnyLocalCopy(path, [&](const std::string& packaged) {
               return packaged != served && serves(packaged);
           });
}

bool iCDNEngineJSON::GetObject(const std::string& path, const MemberPlace& object)
{
    return ReadAnyCopy(path, [&](const std::string& json) { return Read(json, object, path); });
}

static Result<void> Fill(const MemberPlace& object, std::string_view json, const std::string& key, Remarks& remarks)
{
    constexpr size_t mostBytes = 8 << 20; // larger files are refused, since the game stands still while it reads one
    const Result<Json> data = Json::Parse(json, {.bytes = mostBytes});
    if (!data) return data.Why();
    const Json& table = key.empty() ? *data : (*data)[key];
    const Failure nothing{"there is nothing in it"};
    if (table.IsNull()) return nothing;
    if (!object.type) return ReplaceFromJson(table, *object.Object(), &remarks);
    const Result<void> read = ReplaceFromJson(table, *object.type, object.value, &remarks);
    const bool isEmpty = object.type->kind == FieldKind::List && object.type->count(object.value) == 0;
    return read && isEmpty ? nothing : read;
}

bool iCDNEngineJSON::Read(std::string_view json, const MemberPlace& object, const std::string& path)
{
    if (json.empty()) return false;
    if (calcHash) hash = static_cast<int>(Digest::Crc32(json));
    Remarks remarks;
    const Result<void> read = Fill(object, json, key, remarks);
    for (const std::string& remark : remarks) GameLog::Error(path + ": " + remark);
    if (!read) GameLog::Error(path + " can't be read: " + read.Error());
    return static_cast<bool>(read);
}
