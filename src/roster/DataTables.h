// Reads the roster's tables from a data file of the server, or from the packaged copy. A table without either is empty.
#pragma once

#include "core/data/iCDNEngineJSON.h"
#include "services/logging/GameLog.h"

namespace DataTables {

template <class Table> Table Read(const std::string& file)
{
    std::optional<Table> table = iCDNEngineJSON().GetObject<Table>(file);
    if (!table) GameLog::Warn("There is no table " + file);
    return table ? std::move(*table) : Table();
}

}
