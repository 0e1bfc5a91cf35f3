#include "core/data/DataTable.h"

#include "core/data/iCDNEngineJSON.h"
#include "services/logging/GameLog.h"

bool DataFile::ReadText(const std::string& json, const FieldType& type, void* value) const
{
    iCDNEngineJSON reader;
    reader.key = m_key;
    return reader.Read(json, {&type, value, {}}, m_file);
}

bool DataFile::Read(const FieldType& type, void* value) const
{
    iCDNEngineJSON reader;
    reader.key = m_key;
    if (reader.GetObject(m_file, {&type, value, {}})) return true;
    // only developers need this message: it is no error if the table of a missing mode doesn't exist
    GameLog::Debug(std::string("There is no table ") + m_file);
    return false;
}
