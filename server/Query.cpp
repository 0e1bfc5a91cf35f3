/*
 * Splits a search text at its first comparison sign and makes a condition of it, with lowercased
 * text for "~" and "=", and a number otherwise.
 */
#include "server/Query.h"

#include "engine/data/Text.h"

#include <algorithm>

namespace Servers {

Query Query::Of(const std::string& text)
{
    const size_t sign = std::min(text.find_first_of("<>=~"), text.size());
    // "level>=10" gives "level", ">=" and "10"; without a sign, everything is the name.
    const size_t length = sign + 1 < text.size() && text[sign + 1] == '=' && text[sign] != '=' ? 2 : 1;
    return {text.substr(0, sign), text.substr(sign, length), text.substr(std::min(sign + length, text.size()))};
}

Documents::Condition Query::AsCondition() const
{
    if (sign.starts_with('~')) return {name, "~", Text::ToLower(value)};
    if (sign == "=") return {name, sign, Text::ToLower(value)};
    return {name, sign, Text::ToDouble(value).value_or(0.0)};
}

}
