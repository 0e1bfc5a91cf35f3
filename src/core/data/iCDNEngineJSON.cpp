#include "core/data/iCDNEngineJSON.h"

#include "engine/data/Json.h"
#include "engine/data/bytes/Digest.h"
#include "services/remotedata/PluginsManager.h"

bool iCDNEngineJSON::GetObject(const std::string& path, const MemberPlace& object)
{
    return Read(PluginsManager::GetFileData(path), object) ||
           Read(GameBalancingPlugin::GetDefaultFileData(path), object);
}

bool iCDNEngineJSON::Read(std::string_view json, const MemberPlace& object)
{
    if (json.empty()) return false;
    if (calcHash) hash = static_cast<int>(Digest::Crc32(json));
    constexpr size_t mostBytes = 8 << 20; // it is read while a frame waits
    Result<Json> data = Json::Parse(json, {.bytes = mostBytes});
    return data && object.FillFrom(*data);
}
