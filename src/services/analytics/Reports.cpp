/*
 * Converts a reported value to a text, a number or a condition, depending on the type that the
 * variant holds. Text has a case for every type, while Number and IsTrue try the types they can
 * use and fall back to 0 or false. None of them changes the value.
 */
#include "services/analytics/Reports.h"

#include "engine/data/Text.h"

std::string Reports::Value::Text() const
{
    struct Writer
    {
        std::string operator()(bool value) const { return value ? "1" : "0"; }
        std::string operator()(int64_t value) const { return std::to_string(value); }
        std::string operator()(float value) const { return Text::Exact(value); }
        std::string operator()(double value) const { return Text::Exact(value); }
        std::string operator()(std::string_view value) const { return WithoutSemicolons(value); }
        std::string operator()(const Enumerator& value) const { return NameIn(*value.names, value.value); }
        std::string operator()(const Thing&) const { return {}; }
    };
    return std::visit(Writer{}, m_value);
}

int64_t Reports::Value::Number() const
{
    if (const auto* enumerator = std::get_if<Enumerator>(&m_value)) return enumerator->value;
    // Fractions are cut off towards zero: 2.9 gives 2, and -2.9 gives -2.
    if (const auto* number = std::get_if<double>(&m_value)) return static_cast<int64_t>(*number);
    if (const auto* number = std::get_if<float>(&m_value)) return static_cast<int64_t>(*number);
    const auto* number = std::get_if<int64_t>(&m_value);
    return number ? *number : 0;
}

bool Reports::Value::IsTrue() const
{
    const bool* value = std::get_if<bool>(&m_value);
    // A bool is looked for first because Number has no case for it and returns 0 even for true.
    return value ? *value : Number() != 0;
}

std::string Reports::WithoutSemicolons(std::string_view text) { return Text::Replace(text, ";", " "); }
