/*
 * Cuts a text at its equals sign and keeps both halves trimmed, so white space around them is
 * lost.
 */
#include "core/helpers/Meta.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"

Meta::Meta(std::string_view expression)
{
    std::vector<std::string> parts = Text::Split(expression, "=");
    if (parts.size() != 2) return;
    name = Text::Trim(parts[0]);
    value = Text::Trim(parts[1]);
}

void Meta::Describe(Fields& f) { MEMBERS(f, name, value); }
