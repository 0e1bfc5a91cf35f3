/*
 * Keeps a table of scores, either refilled from JSON or adjusted by textual updates.
 */
#include "backend/client/ScoreValues.h"

#include "engine/data/Json.h"
#include "engine/data/Text.h"

void ScoreValues::set(const Json& data)
{
    scores.clear();
    for (const auto& [name, value] : data.AllMembers())
        if (!value.IsNull()) scores[name] = value.Double(Text::ToDouble(value.Text()).value_or(0.0));
}

void ScoreValues::Apply(const OrderedMap<std::string, std::string>& updates)
{
    // With 10 stored, "-4" gives 6, but "4" gives 4.
    for (const auto& [name, update] : updates)
        scores[name] = Text::ToDouble(update).value_or(0.0) + (IsChange(update) ? scores[name] : 0.0);
}
