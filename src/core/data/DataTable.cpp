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
    // written for developers only: it is no error if a table is absent because this version of the game lacks the mode
    // to which it belongs
    GameLog::Debug(std::string("There is no table ") + m_file);
    return false;
}
