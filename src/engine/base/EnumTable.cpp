/*
 * Builds tables of enumerator names and values and searches them from the front, so the first of
 * several equal entries wins.
 */
#include "engine/base/EnumTable.h"

#include "engine/base/NamedEnum.h"

#include <algorithm>
#include <cstdlib>

EnumTable& EnumTable::AddNumbered(std::string_view prefix, int count, int firstValue, int digits)
{
    for (int i = 0; i < count; ++i) {
        std::string number = std::to_string(i + 1);
        // Pads with zeros up to `digits`: with 2 digits, 1 becomes "01" and 100 stays "100". The
        // min keeps the unsigned subtraction from wrapping round.
        number.insert(0, static_cast<size_t>(digits) - std::min(number.size(), static_cast<size_t>(digits)), '0');
        m_names.emplace_back(std::string(prefix) + number, firstValue + i);
    }
    return *this;
}

std::string EnumTable::Text(int value) const
{
    for (const auto& [name, number] : m_names)
        if (number == value) return name;
    return std::to_string(value);
}

std::optional<int> EnumTable::Value(std::string_view name) const
{
    for (const auto& [known, number] : m_names)
        if (known == name) return number;
    return std::nullopt;
}

static std::string_view Trimmed(std::string_view text)
{
    constexpr std::string_view blank = " \n\t";
    const size_t first = text.find_first_not_of(blank);
    return first == std::string_view::npos ? "" : text.substr(first, text.find_last_not_of(blank) - first + 1);
}

const EnumTable& TableOfEnumerators(std::string_view enumerators)
{
    // Never freed, so the reference stays valid even while static objects are being destroyed.
    auto& table = *new EnumTable({});
    for (int value = 0; !enumerators.empty(); ++value) {
        const std::string_view one = enumerators.substr(0, enumerators.find(','));
        // The last enumerator has no comma after it; the min then removes just what is left.
        enumerators.remove_prefix(std::min(one.size() + 1, enumerators.size()));
        const size_t equals = one.find('=');
        // An explicit value moves the count: "A, B = 5, C" gives 0, 5 and 6. Only decimal numbers
        // are understood.
        if (equals != std::string_view::npos) value = std::atoi(std::string(one.substr(equals + 1)).c_str());
        std::string_view name = Trimmed(one.substr(0, equals));
        if (name.ends_with('_')) name.remove_suffix(1);
        table.Add(name, value);
    }
    return table;
}

std::string NameIn(const EnumTable& names, int value) { return names.Text(value); }
std::optional<int> ValueIn(const EnumTable& names, std::string_view name) { return names.Value(name); }
