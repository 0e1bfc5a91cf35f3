#include "core/data/iCDNEngineJSON.h"

#include "engine/data/JsonRecords.h"
#include "engine/data/bytes/Digest.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"

bool iCDNEngineJSON::GetObject(const std::string& path, const MemberPlace& object)
{
    const std::string served = PluginsManager::GetFileData(path);
    if (Read(served, object, path)) return true;
    const std::string packaged = GameBalancingPlugin::GetDefaultFileData(path);
    return packaged != served && Read(packaged, object, path);
}

bool iCDNEngineJSON::Read(std::string_view json, const MemberPlace& object, const std::string& path)
{
    if (json.empty()) return false;
    if (calcHash) hash = static_cast<int>(Digest::Crc32(json));
    constexpr size_t mostBytes = 8 << 20; // it is read while a frame waits
    Result<Json> data = Json::Parse(json, {.bytes = mostBytes});
    Remarks remarks;
    Result<void> read = !data            ? data.Why()
                        : data->IsNull() ? Failure{"there is nothing in it"}
                        : object.type    ? ReplaceFromJson(*data, *object.type, object.value, &remarks)
                                         : ReplaceFromJson(*data, *object.Object(), &remarks);
    for (const std::string& remark : remarks) GameLog::Error(path + ": " + remark);
    if (!read) GameLog::Error(path + " can't be read: " + read.Error());
    return static_cast<bool>(read);
}
