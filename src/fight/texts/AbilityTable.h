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
        // the row's kinds of abilities, separated by spaces; "KIND=OTHER" if the texts have the name of another kind
        const char* kinds;
    };
    struct Entry
    {
        std::string value;
        std::string name; // key of the texts; empty: that of the ability's kind
    };

    AbilityTable(std::initializer_list<Row> rows);
    const Entry* Find(eCharacterAbility kind) const; // returns the row for this kind of ability; null if there is none

private:
    std::unordered_map<eCharacterAbility, Entry> m_entries;
};
