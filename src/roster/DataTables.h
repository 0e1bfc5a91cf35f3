// How the roster reads its tables: from a data file of the server, or its packaged copy. A table without one is empty.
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
