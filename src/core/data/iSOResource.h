// Reads records from the packaged tables: a list gets every row, a map gets the rows by their column "key", and a
// record gets the first row. Each column fills the member with the same name. If a cell names another table, the member
// is filled from that table.
// At rest: a layout that reads tables with this class; code uses iCDNEngineJSON.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

class iSOResource : public ISynchronizeProtocol
{
public:
    using ISynchronizeProtocol::GetObject;
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;
    /// Changes the table in memory, which lasts until its last user releases it. Rows can be changed, but not added.
    [[nodiscard]] bool SetObject(const MemberPlace& object, const std::string& path) override;
};
