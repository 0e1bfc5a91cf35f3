// Reads records from the packaged tables: a list takes every row, a map takes the rows by their column "key", a record
// takes the first row. Columns fill the members of the same names; a cell that refers to another table fills its member
// from there.
// At rest: a layout that names it; code reads tables with iCDNEngineJSON.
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
