// The base class of records in the player's save that PackedText writes and that always have the same fields. A later
// version of the game may have added some at the end: the record keeps them, and they are written again.
#pragma once

#include <string>

class PackedRecord
{
    friend class PackedText;
    std::string m_laterFields;
};
