// A table with a row for each kind of ability, or for several kinds that share it.
#pragma once

#include "roster/kinds/eCharacterAbility.h"

#include <initializer_list>
#include <string>
#include <unordered_map>

class AbilityTable
{
public:
    struct Row
    {
        const char* value;
        const char* kinds; // separated by spaces; "KIND=OTHER" if its texts have the name of another kind
    };
    struct Entry
    {
        std::string value;
        std::string name; // key of the texts; empty: that of the ability's kind
    };

    AbilityTable(std::initializer_list<Row> rows);
    const Entry* Find(eCharacterAbility kind) const; // null if there is no row

private:
    std::unordered_map<eCharacterAbility, Entry> m_entries;
};
