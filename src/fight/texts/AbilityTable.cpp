/*
 * Expands rows that list several kinds in one string into a map with one entry per kind, so that
 * Find needs a single lookup.
 */
#include "fight/texts/AbilityTable.h"

#include "engine/data/Text.h"
#include "services/logging/GameLog.h"

AbilityTable::AbilityTable(std::initializer_list<Row> rows)
{
    for (const Row& row : rows)
        for (const std::string& entry : Text::Split(row.kinds, " ")) {
            std::vector<std::string> parts = Text::Split(entry, "=");
            std::optional<eCharacterAbility> kind = EnumFrom<eCharacterAbility>(parts[0]);
            // An unknown kind is logged and skipped; for a duplicate, try_emplace keeps the first
            // entry.
            if (!kind || !m_entries.try_emplace(*kind, Entry{row.value, parts.size() > 1 ? parts[1] : ""}).second)
                GameLog::Error("A table of abilities has twice, or doesn't know: " + parts[0]);
        }
}

const AbilityTable::Entry* AbilityTable::Find(eCharacterAbility kind) const
{
    auto entry = m_entries.find(kind);
    return entry == m_entries.end() ? nullptr : &entry->second;
}
