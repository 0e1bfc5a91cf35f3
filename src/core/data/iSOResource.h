// Reads records from the packaged tables: a list takes every row, a map the rows by their column "key", a record the
// first row. Columns fill the members of their names; where a cell refers to another table, the member is filled from
// there.
// At rest: a layout that names it; code reads tables with iCDNEngineJSON.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

class iSOResource : public ISynchronizeProtocol
{
public:
    using ISynchronizeProtocol::GetObject;
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;
    /// Changes the table in memory, for as long as somebody holds it. Rows aren't added.
    [[nodiscard]] bool SetObject(const MemberPlace& object, const std::string& path) override;
};
