#include "core/data/DataTable.h"

#include "engine/data/JsonRecords.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"

bool DataFile::ReadText(const std::string& json, const FieldType& type, void* value) const
{
    constexpr size_t mostBytes = 8 << 20; // it is read while a frame waits
    if (json.empty()) return false;
    Result<Json> data = Json::Parse(json, {.bytes = mostBytes});
    Remarks remarks;
    Result<void> read = data ? ReplaceFromJson(*m_key ? (*data)[m_key] : *data, type, value, &remarks) : data.Why();
    for (const std::string& remark : remarks) GameLog::Error(std::string(m_file) + ": " + remark);
    if (!read) GameLog::Error(std::string(m_file) + " can't be read: " + read.Error());
    const bool isEmpty = type.kind == FieldKind::List && type.count(value) == 0;
    if (read && isEmpty) GameLog::Error(std::string(m_file) + ": there is nothing in " + m_key);
    return read && !isEmpty;
}

bool DataFile::Read(const FieldType& type, void* value) const
{
    if (ReadText(PluginsManager::GetFileData(m_file), type, value) ||
        ReadText(GameBalancingPlugin::GetDefaultFileData(m_file), type, value))
        return true;
    GameLog::Debug(std::string("There is no table ") + m_file); // of modes that the game doesn't have yet
    return false;
}
