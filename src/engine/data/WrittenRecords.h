// Records from files that people write. They hear what is odd: members that nobody knows, and what was left out of
// lists whose items stand for themselves. Each remark names its place.
#pragma once

#include "engine/data/JsonRecords.h"

using Remarks = std::vector<std::string>;

/// All or nothing, as ReplaceFromJson.
Result<void> ReplaceFromWritten(const Json& json, const FieldType& type, void* value, Remarks& remarks);
Result<void> ReplaceFromWritten(const Json& json, Described& object, Remarks& remarks);
